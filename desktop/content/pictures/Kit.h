#pragma once

#include <algorithm>
#include <filesystem>
#include <list>
#include <pugixml.hpp>
#include <set>

#include "Names.h"

// The kit: colours, definitions and shapes that all pictures share. It is a folder with a file for
// each theme, read as one. Whoever draws with it can tell which files it took something from, so
// that a changed shape redraws only what shows it.
class Kit {
public:
    explicit Kit(const std::filesystem::path& folder) {
        std::vector<std::filesystem::path> paths;
        if (std::filesystem::is_directory(folder))
            for (const auto& entry : std::filesystem::directory_iterator(folder))
                if (entry.path().extension() == ".xml") paths.push_back(entry.path());
        if (paths.empty()) fail(folder.string() + " holds no kit");
        std::sort(paths.begin(), paths.end());
        for (const auto& path : paths) add(path);
    }

    static void read(pugi::xml_document& document, const std::filesystem::path& path) {
        const pugi::xml_parse_result result =
            document.load_file(path.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
        if (!result)
            fail(path.string() + ", byte " + std::to_string(result.offset) + ": " +
                 result.description());
    }

    const Names& colors() const { return colors_; }
    const std::vector<pugi::xml_node>& definitions() const { return definitions_; }

    pugi::xml_node shape(const std::string& name) {
        const auto found = shapes_.find(name);
        if (found == shapes_.end()) fail("the kit has no shape " + name);
        used_.insert(found->second.file);
        return found->second.node;
    }

    // The files that gave colours, definitions, or a shape that was asked for.
    const std::set<std::string>& used() const { return used_; }

private:
    struct Shape {
        pugi::xml_node node;
        std::string file;
    };

    void add(const std::filesystem::path& path) {
        pugi::xml_document& document = files_.emplace_back();
        read(document, path);
        for (const pugi::xml_node& node : document.document_element().children()) {
            const std::string kind = node.name(), name = node.attribute("name").value();
            if (kind == "shape") {
                const auto [known, isNew] = shapes_.insert({name, {node, path.string()}});
                if (!isNew)
                    fail(path.string() + " repeats shape " + name + " of " + known->second.file);
            } else if (kind == "color") {
                colors_[name] = node.attribute("value").value();
                used_.insert(path.string());
            } else if (kind == "definitions") {
                definitions_.push_back(node);
                used_.insert(path.string());
            } else if (!kind.empty()) {
                fail(path.string() + ": <" + kind + "> is unknown in a kit");
            }
        }
    }

    std::list<pugi::xml_document> files_;
    Names colors_;
    std::vector<pugi::xml_node> definitions_;
    std::map<std::string, Shape> shapes_;
    std::set<std::string> used_;
};
