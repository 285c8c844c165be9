/*
 * Answers questions about the running scene by walking its tree of nodes depth first. Searches
 * pass over an invisible node together with everything below it, while the printed tree keeps
 * hidden nodes too. A search by name takes the last match, but a search by text takes the first,
 * and looks through the node above the scene before the scene itself. Nothing is stored between
 * calls, so each answer holds only for the tree as it is at that moment.
 */
#include "Screen.h"

#include <sstream>
#include <vector>

#include "engine/app/Director.h"
#include "engine/app/Scenes.h"
#include "engine/draw/Label.h"
#include "engine/ui/Widgets.h"

namespace host::screen {

using engine::Node;
using engine::Ref;

namespace {

// `step` is the name being sought now. With "list>row", a child called "list" is searched for
// "row" at step 1, and its descendants are searched for another "list" at step 0 as well. A hit
// from that second search replaces the first, and later siblings replace earlier ones. The root's
// own name is never compared.
Node* findLast(const Node& root, const std::vector<std::string_view>& path, std::size_t step) {
    Node* last = nullptr;
    for (const Ref<Node>& child : root.children()) {
        if (!child->isVisible()) continue;
        Node* hit = nullptr;
        if (child->name() == path[step])
            hit = step + 1 == path.size() ? child.get() : findLast(*child, path, step + 1);
        if (Node* deeper = findLast(*child, path, step)) hit = deeper;
        if (hit) last = hit;
    }
    return last;
}

std::string ownText(const Node& node) {
    if (auto* label = dynamic_cast<const engine::Label*>(&node)) return label->text();
    if (auto* text = dynamic_cast<const engine::Text*>(&node)) return text->text();
    if (auto* field = dynamic_cast<const engine::TextField*>(&node)) return field->text();
    if (auto* button = dynamic_cast<const engine::Button*>(&node)) return button->titleText();
    return "";
}

Node* findTextBelow(const Node& root, std::string_view text) {
    for (const Ref<Node>& child : root.children()) {
        if (!child->isVisible()) continue;
        // Part of the text is enough: "Shop" finds "Shop closed". The parent is tested before its
        // children, so the outermost match wins.
        if (ownText(*child).find(text) != std::string::npos) return child.get();
        if (Node* deeper = findTextBelow(*child, text)) return deeper;
    }
    return nullptr;
}

// An id ("ui_0059_04"), or a gap for a value ("%d").
bool isRaw(std::string_view word) {
    // "ui_0059_04" is an id, but "Ui_0059" isn't, because of its capital. A gap counts anywhere in
    // the word, as in "%d/10".
    const bool isId = word.find('_') != std::string_view::npos &&
                      word.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") ==
                          std::string_view::npos;
    return isId || word.find("%d") != std::string_view::npos ||
           word.find("%s") != std::string_view::npos || word.find("{0}") != std::string_view::npos;
}

std::string findRawBelow(const Node& root) {
    for (const Ref<Node>& child : root.children()) {
        if (!child->isVisible()) continue;
        std::istringstream words(ownText(*child));
        for (std::string word; words >> word;)
            if (isRaw(word)) return word;
        if (std::string deeper = findRawBelow(*child); !deeper.empty()) return deeper;
    }
    return "";
}

void print(const Node& node, int depth, int& lines, std::string& out) {
    // `lines` is one budget for the whole walk, passed by reference. With 2, the scene and its
    // first child are printed and all later calls return here.
    if (lines <= 0) return;
    --lines;
    out.append(static_cast<std::size_t>(depth) * 2, ' ').append(node.describe()).append("\n");
    for (const Ref<Node>& child : node.children()) print(*child, depth + 1, lines, out);
}

}  // namespace

Node* find(std::string_view path) {
    const Node* scene = engine::Director::instance().runningScene();
    if (!scene) return nullptr;
    std::vector<std::string_view> names;
    while (true) {
        const std::size_t end = path.find('>');
        // Without a ">" left, `end` is npos and substr takes the whole rest as the last name.
        // Blanks around a ">" stay part of the names.
        names.push_back(path.substr(0, end));
        if (end == std::string_view::npos) break;
        path.remove_prefix(end + 1);
    }
    return findLast(*scene, names, 0);
}

std::string textOf(const Node& node) {
    std::string text = ownText(node);
    if (!text.empty()) return text;
    for (const Ref<Node>& child : node.children()) {
        if (!child->isVisible()) continue;
        text = textOf(*child);
        if (!text.empty()) return text;
    }
    return "";
}

Node* findText(std::string_view text) {
    // The cast gives both roots one type, which the braced list needs. Either may be null and is
    // then skipped.
    for (const Node* root : {engine::scenes::nodeAbove(),
                             static_cast<Node*>(engine::Director::instance().runningScene())})
        if (Node* found = root ? findTextBelow(*root, text) : nullptr) return found;
    return nullptr;
}

std::string findRawText() {
    const Node* const scene = engine::Director::instance().runningScene();
    return scene ? findRawBelow(*scene) : "";
}

engine::Vec2 middleOf(const Node& node) {
    const engine::Size size = node.size();
    return node.toWorldSpace({size.width / 2, size.height / 2});
}

std::string tree(int lines) {
    std::string out;
    if (const Node* scene = engine::Director::instance().runningScene())
        print(*scene, 0, lines, out);
    if (lines <= 0) out += "...\n";
    return out;
}

}  // namespace host::screen
