#include "HudScene.h"

#include <string>
#include <utility>

#include "app/AtlasComponent.h"
#include "data/VisibleRect.h"
#include "engine/ui/Widgets.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace host {

bool HudScene::init(const char* name, engine::Size size,
                    std::initializer_list<const char*> sheets) {
    if (!Scene::init()) return false;
    setName(name);
    for (const char* sheet : sheets)
        AtlasComponent::of(this)->addAtlas(std::string("res/dev/ui/") + sheet + ".plist");
    screen_ = engine::Layer::create();
    anchorInMiddle(screen_);
    screen_->setSize(size);
    screen_->setPosition(VisibleRect::center());
    addChild(screen_);
    return true;
}

void HudScene::onEnter() {
    Scene::onEnter();
    if (std::exchange(isBuilt_, true)) return;
    SceneHudManager::getInstance()->initalize();
    SceneHudManager::getInstance()->setupHud(screen_);
    build();
}

}  // namespace host
