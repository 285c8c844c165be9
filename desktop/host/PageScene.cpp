/*
 * Base for scenes that leaf through the content: init stacks a background, the empty page_ and a
 * covering panel. Entering has the subclass fill the first page, and each tap empties page_ and
 * asks for the next, so fillPage itself has to remember how far it got.
 */
#include "PageScene.h"

#include <algorithm>
#include <filesystem>

#include "engine/files/Files.h"
#include "engine/ui/Widgets.h"

namespace host {

using namespace engine;

bool PageScene::init(const char* name) {
    if (!Scene::init()) return false;
    setName(name);
    addChild(ColorLayer::create({92, 112, 140}), -1);
    addChild(page_ = Node::create());
    Panel* cover = Panel::create();
    cover->setSize(size());
    cover->setTakesTouches(true);
    cover->setClickHandler([this](Widget*) { turnPage(); });
    addChild(cover, 10);
    return true;
}

// Not earlier: the scene before takes its sheets along when it goes.
void PageScene::onEnter() {
    Scene::onEnter();
    // A scene that is entered again keeps the page it showed.
    if (page_->children().empty()) fillPage();
}

void PageScene::turnPage() {
    page_->removeAllChildren();
    fillPage();
}

// Names are relative to the asset root and so begin with "res/". The directory iterator promises
// no order, hence the sort.
std::vector<std::string> PageScene::contentFiles(std::string_view ending) {
    const std::filesystem::path root = files::assetRoot();
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root / "res"))
        if (std::string name = entry.path().lexically_relative(root); name.ends_with(ending))
            names.push_back(std::move(name));
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace host
