/*
 * Replaces the marked places in a text with named values or the results of sums. filled cuts the
 * text at its marks and looks up what stands between them; only what is no name goes to Sum, which
 * descends from sums to products to single parts while one position moves through the text. Errors
 * found on the way end the program through fail, so callers have none to handle.
 */
#pragma once

#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <sstream>
#include <string>
#include <vector>

// What descriptions of pictures and figures share: names with values, and sums of them.

[[noreturn]] inline void fail(const std::string& message) {
    std::fprintf(stderr, "%s\n", message.c_str());
    std::exit(1);
}

using Names = std::map<std::string, std::string>;

inline std::vector<std::string> words(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> result;
    for (std::string word; stream >> word;) result.push_back(word);
    return result;
}

// A sum in braces: numbers, names, + - * / and parentheses.
class Sum {
public:
    // Both arguments are kept as references and must outlive the Sum. It can be read once, since
    // at_ is not set back.
    Sum(const std::string& text, const Names& names) : text_(text), names_(names) {}

    std::string result() {
        const double value = sum();
        // The loops in sum() and product() skip blanks at the end, so what is left is text that no
        // rule took, like the second 2 in "2 2".
        if (at_ < text_.size()) fail("\"" + text_ + "\" makes no sense");
        char number[32];
        std::snprintf(number, sizeof(number), "%.6g", value);
        return number;
    }

private:
    char next() {
        while (at_ < text_.size() && text_[at_] == ' ') ++at_;
        return at_ < text_.size() ? text_[at_] : '\0';
    }
    double sum() {
        double value = product();
        // next() has skipped the blanks, so at_ stands on the sign. Each product is taken in at
        // once, which counts from the left: 10-4-3 is 3.
        while (next() == '+' || next() == '-')
            value = text_[at_++] == '+' ? value + product() : value - product();
        return value;
    }
    double product() {
        double value = part();
        while (next() == '*' || next() == '/')
            value = text_[at_++] == '*' ? value * part() : value / part();
        return value;
    }
    double part() {
        if (next() == '-') return ++at_, -part();
        if (next() == '(') {
            ++at_;
            const double value = sum();
            if (next() == ')') ++at_;
            return value;
        }
        size_t end = at_;
        while (end < text_.size() && (std::isalnum(static_cast<unsigned char>(text_[end])) ||
                                      text_[end] == '.' || text_[end] == '_'))
            ++end;
        const std::string word = text_.substr(at_, end - at_);
        at_ = end;
        const auto found = names_.find(word);
        const std::string& number = found == names_.end() ? word : found->second;
        char* rest = nullptr;
        const double value = std::strtod(number.c_str(), &rest);
        if (number.empty() || *rest) fail("\"" + text_ + "\": " + word + " is no number");
        return value;
    }

    const std::string& text_;
    const Names& names_;
    size_t at_ = 0;
};

// Fills what stands in braces (or between other marks): a name with its value, anything else is a
// sum.
inline std::string filled(const std::string& text, const Names& names, char from = '{',
                          char to = '}') {
    std::string result;
    for (size_t at = 0; at < text.size();) {
        const size_t open = text.find(from, at);
        // Without another mark, open is npos and the count reaches past the end, so substr copies
        // the whole rest.
        result += text.substr(at, open - at);
        if (open == std::string::npos) break;
        const size_t close = text.find(to, open);
        if (close == std::string::npos) fail("something stands open in " + text);
        const std::string inner = text.substr(open + 1, close - open - 1);
        // Names come first, so a value may be text that is no number. With w as 64, {w/2} is no
        // name and gives 32.
        const auto found = names.find(inner);
        result += found != names.end() ? found->second : Sum(inner, names).result();
        at = close + 1;
    }
    return result;
}

// Takes "NAME=VALUE" from the command line; a value may hold other names.
inline void take(Names& names, const std::string& argument) {
    const size_t sign = argument.find('=');
    if (sign == std::string::npos) fail(argument + " is no NAME=VALUE");
    // Earlier arguments are known here: after A=1, B={A}2 sets B to 12.
    names[argument.substr(0, sign)] = filled(argument.substr(sign + 1), names);
}
