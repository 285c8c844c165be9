#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"

// The running scene as someone in front of the device sees it. What is hidden, or below something
// hidden, does not count.
namespace host::screen {

// `path` is a name, or several with ">" between them, each somewhere below the one before. Among
// equals the one drawn last counts. Null when there is none.
engine::Node* find(std::string_view path);

// What a node says to the reader: its own text or title, or that of the first text below it.
std::string textOf(const engine::Node& node);
// A node that shows the text, perhaps among others.
engine::Node* findText(std::string_view text);

// What no player should read: a text's id, or a gap that nobody has filled. Empty when all is well.
std::string findRawText();

engine::Vec2 middleOf(const engine::Node& node);  // in the world

// The tree of nodes, one a line; at most so many lines.
std::string tree(int lines = 100000);

}  // namespace host::screen
