#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

// Screens from layout files (".csb"): a list of sheets and a tree of records, packed from readable
// sources by the build (layout/Layout.fbs is the format). Each call reads the file again.
namespace engine::layout {

// Null when the name does not end in exactly "csb" after its last dot, and, with a log line, when
// the file is missing or damaged. Texts without a font of their own get `font`.
Node* createNode(std::string_view path, std::string_view font = "");
// The same from a file's bytes.
Node* createNode(const std::vector<uint8_t>& bytes, std::string_view font = "");

// The text that a node carries along from its record; "" without one.
std::string dataOf(const Node* node);

// Makes an empty node of one kind; the loader then sets what the record says. A custom type wins
// over the type. Registering a present name changes nothing; replacing is an operation of its own.
using Maker = std::function<Node*()>;
void registerKind(const std::string& name, Maker maker);
void replaceKind(const std::string& name, Maker maker);
Node* make(std::string_view kind);  // null when nobody registered it

}  // namespace engine::layout
