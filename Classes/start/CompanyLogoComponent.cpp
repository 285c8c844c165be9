#include "start/CompanyLogoComponent.h"

#include "app/AtlasComponent.h"
#include "engine/actions/Action.h"
#include "engine/draw/Sprite.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr char kLogo[] = "res/local/splash/img_logo_torvo.png";

}  // namespace

void CompanyLogoComponent::onAdd() {
    Component::onAdd();
    AtlasComponent::of(owner())->addSpriteCache(kLogo);

    engine::Node* scene = owner();
    auto* paper = engine::Panel::create();
    anchorInMiddle(paper);
    paper->setSize(scene->size());
    paper->setPosition(middleOf(scene));
    paper->setBackgroundColor({245, 245, 245});
    paper->setBackgroundOpacity(255);
    scene->addChild(paper);

    auto* logo = engine::Sprite::createWithFrame(kLogo);
    logo->setPosition(middleOf(scene));
    logo->setVisible(false);
    logo->setOpacity(0);
    scene->addChild(logo);
    logo->runAction(actions::sequence({
        actions::show(),
        actions::fadeIn(1),
        actions::delay(2),
        actions::fadeOut(1),
        actions::call([this, paper, logo] {
            delegate_->nextStep(ReadyDelegate::Splash);
            paper->setVisible(false);
            logo->setVisible(false);
        }),
    }));
}
