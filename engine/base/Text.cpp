/*
 * Builds text from patterns and reads numbers back out of text. One path is printf-style with C
 * arguments, the other fills a pattern from a list of typed values, where each directive is
 * parsed, checked against its argument and only then handed to snprintf. A directive that doesn't
 * parse or fit stays in the output as written, so a bad pattern can't make snprintf read an
 * argument that isn't there.
 */
#include "engine/base/Text.h"

#include <clocale>
#include <cstdio>
#include <cstdlib>

namespace engine {

std::string formatList(const char* pattern, va_list arguments) {
    char small[256];
    va_list again;
    // The first vsnprintf uses up the list, so a second pass needs its own copy.
    va_copy(again, arguments);
    const int length = std::vsnprintf(small, sizeof small, pattern, arguments);
    std::string text;
    // The length leaves out the closing null: 255 characters fit, 256 need the second pass.
    if (length >= static_cast<int>(sizeof small)) {
        text.resize(static_cast<std::size_t>(length));
        // The extra one lets the closing null fall on the string's own terminator.
        std::vsnprintf(text.data(), text.size() + 1, pattern, again);
    } else if (length > 0) {
        text.assign(small, static_cast<std::size_t>(length));
    }
    va_end(again);
    return text;
}

std::string format(const char* pattern, ...) {
    va_list arguments;
    va_start(arguments, pattern);
    std::string text = formatList(pattern, arguments);
    va_end(arguments);
    return text;
}

namespace {

// Keeps numbers within the buffer in `put`: the largest double under %f has 309 digits before the
// point, and with sign, point and 64 decimals makes 375 characters.
constexpr int kWidest = 64;  // of a width or a precision that a text may ask for

// A directive of a pattern: "%", flags, width, precision, length letters, conversion.
struct Directive {
    std::string flags;  // with width and precision, without length letters
    char conversion = 0;
    // Stays 0 until the whole directive is read, which is how an early return reports failure.
    std::size_t length = 0;  // in the pattern
};

Directive readDirective(std::string_view text) {
    Directive found;
    std::size_t at = 1;
    auto take = [&] { found.flags += text[at++]; };
    auto number = [&] {
        int value = 0;
        while (at < text.size() && text[at] >= '0' && text[at] <= '9') {
            value = value * 10 + (text[at] - '0');
            // Checked at each digit, so a long run of digits can't overflow the int.
            if (value > kWidest) return false;
            take();
        }
        return true;
    };
    while (at < text.size() && std::string_view("-+ #0").find(text[at]) != std::string_view::npos) {
        // Five flags pass, a sixth makes the directive invalid.
        if (found.flags.size() >= 5) return found;
        take();
    }
    if (!number()) return found;
    if (at < text.size() && text[at] == '.') {
        take();
        if (!number()) return found;
    }
    // Length letters are skipped, not kept: the argument's own type decides, and `put` adds "ll"
    // for integers itself.
    while (at < text.size() && std::string_view("hlLqjzt").find(text[at]) != std::string_view::npos)
        ++at;
    if (at >= text.size()) return found;
    found.conversion = text[at];
    found.length = at + 1;
    return found;
}

// The argument as the directive wants it, or false when the two don't fit.
bool put(std::string& out, const Directive& directive, const Argument& argument) {
    const char c = directive.conversion;
    char buffer[512];
    int length = -1;
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wformat-nonliteral"
    if (std::string_view("diuxX").find(c) != std::string_view::npos) {
        const auto* value = std::get_if<int64_t>(&argument);
        if (!value) return false;
        // "%05ld" has the flags "05" and becomes "%05lld", matching the long long passed.
        const std::string pattern = "%" + directive.flags + "ll" + c;
        length =
            std::snprintf(buffer, sizeof buffer, pattern.c_str(), static_cast<long long>(*value));
    } else if (std::string_view("fFgGeE").find(c) != std::string_view::npos) {
        double value;
        if (const auto* real = std::get_if<double>(&argument))
            value = *real;
        else if (const auto* whole = std::get_if<int64_t>(&argument))
            value = static_cast<double>(*whole);
        else
            return false;
        const std::string pattern = "%" + directive.flags + c;
        length = std::snprintf(buffer, sizeof buffer, pattern.c_str(), value);
    } else if (c == 's') {
        // %s accepts numbers too: 7 becomes "7", and 2.5 becomes "2.5" by way of %g.
        std::string value;
        if (const auto* text = std::get_if<std::string>(&argument))
            value = *text;
        else if (const auto* whole = std::get_if<int64_t>(&argument))
            value = std::to_string(*whole);
        else
            value = format("%g", std::get<double>(argument));
        if (directive.flags.empty()) {
            out += value;
            return true;
        }
        const std::string pattern = "%" + directive.flags + "s";
        // Text may be of any length, so it is measured first and written straight into `out`, past
        // the fixed buffer.
        const int needed = std::snprintf(nullptr, 0, pattern.c_str(), value.c_str());
        if (needed < 0) return false;
        const std::size_t start = out.size();
        out.resize(start + static_cast<std::size_t>(needed));
        std::snprintf(out.data() + start, static_cast<std::size_t>(needed) + 1, pattern.c_str(),
                      value.c_str());
        return true;
    }
#pragma GCC diagnostic pop
    // Conversions with no branch above, such as %n, %p or %*, arrive with -1 and are refused.
    if (length < 0 || length >= static_cast<int>(sizeof buffer)) return false;
    out.append(buffer, static_cast<std::size_t>(length));
    return true;
}

}  // namespace

std::string fill(std::string_view pattern, const std::vector<Argument>& arguments) {
    std::string out;
    out.reserve(pattern.size() + 16 * arguments.size());
    std::size_t next = 0;
    for (std::size_t at = 0; at < pattern.size();) {
        const std::size_t sign = pattern.find('%', at);
        // Without a further sign the count is huge, and substr cuts it to the rest of the pattern.
        out.append(pattern.substr(at, sign - at));
        if (sign == std::string_view::npos) break;
        at = sign;
        if (pattern.substr(at, 2) == "%%") {
            out += '%';
            at += 2;
            continue;
        }
        const Directive directive = readDirective(pattern.substr(at));
        // An argument is used up only when it fits. With "a" and 2.5, "%s: %d" gives "a: %d", and
        // 2.5 stays next in line.
        if (directive.length > 0 && next < arguments.size() &&
            put(out, directive, arguments[next])) {
            ++next;
            at += directive.length;
        } else {
            out += pattern[at++];
        }
    }
    return out;
}

double leadingNumber(const char* text, const char** end) {
    // A fixed C locale keeps the decimal point a point whatever locale the process has set; made
    // once and kept.
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    const char* first = text;
    while (*first == ' ' || (*first >= '\t' && *first <= '\r')) ++first;
    if (*first == '+' || *first == '-') ++first;
    // strtod would also read hexadecimal, "inf" and "nan"; this test and the digit test below turn
    // them away. Or-ing with a space folds X to x.
    const bool isHexadecimal = first[0] == '0' && (first[1] | ' ') == 'x';
    if (*first == '.') ++first;
    char* rest = nullptr;
    const bool isNumber = *first >= '0' && *first <= '9' && !isHexadecimal;
    const double value = isNumber ? strtod_l(text, &rest, plain) : 0;
    // "12px" gives 12 with `end` at "px"; with no number `end` is `text` itself, which tells that
    // case from a real 0.
    if (end) *end = rest ? rest : text;
    return value;
}

}  // namespace engine
