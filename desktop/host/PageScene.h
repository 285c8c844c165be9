#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace host {

// Shows what the content set holds, page after page; a tap turns the page.
class PageScene : public engine::Scene {
public:
    void onEnter() override;

protected:
    using Scene::init;
    bool init(const char* name);
    // Fills the empty page with what comes next.
    virtual void fillPage() = 0;

    // The content's files with this ending, sorted, by the names that the game calls them.
    static std::vector<std::string> contentFiles(std::string_view ending);

    engine::Node* page_ = nullptr;

private:
    void turnPage();
};

}  // namespace host
