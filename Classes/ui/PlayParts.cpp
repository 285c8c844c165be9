/*
 * Two tables from names to makers, one for components and one for nodes; a name added again
 * replaces its earlier maker.
 */
#include "ui/PlayParts.h"

#include <map>

namespace play_parts {

namespace {

// The table is made at the first call, so a maker can be added before main() without depending on
// the order in which files start.
std::map<std::string, ComponentMaker>& components() {
    static std::map<std::string, ComponentMaker> all;
    return all;
}

std::map<std::string, NodeMaker>& nodes() {
    static std::map<std::string, NodeMaker> all;
    return all;
}

}  // namespace

void addComponent(const std::string& name, ComponentMaker maker) {
    components()[name] = std::move(maker);
}

engine::Component* attach(engine::Node* owner, const std::string& name) {
    const auto maker = components().find(name);
    engine::Component* const component = maker == components().end() ? nullptr : maker->second();
    if (!component) return nullptr;
    component->setName(name);
    owner->addComponent(component);
    return component;
}

void addNode(const std::string& name, NodeMaker maker) {
    nodes()[name] = std::move(maker);
}

engine::Node* make(const std::string& name, Done done) {
    const auto maker = nodes().find(name);
    // For an unknown name `done` is dropped uncalled, so the caller has to go on by itself when
    // this gives null.
    engine::Node* const node = maker == nodes().end() ? nullptr : maker->second(std::move(done));
    if (node) node->setName(name);
    return node;
}

}  // namespace play_parts
