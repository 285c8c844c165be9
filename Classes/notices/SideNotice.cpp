#include "notices/SideNotice.h"

#include <algorithm>

#include "app/AtlasComponent.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "engine/actions/Action.h"
#include "notices/ContentPopups.h"
#include "tables/GameContentData.h"
#include "tables/SceneCartoonData.h"
#include "ui/Labels.h"
#include "ui/StillCutLayer.h"

namespace actions = engine::actions;

namespace {

constexpr char kGround[] = "res/local/sprite/side_notice/img/img_bg_nextreward_01.png";
constexpr char kNew[] = "res/local/sprite/side_notice/img/icon_new.png";
constexpr float kSlide = 0.35f;
constexpr float kIconScale = 0.62f, kBadgeScale = 0.7f;
constexpr float kFromTip = 8;  // the plate's left end is a point

constexpr int kMenusAndModes[] = {10000, 11000, 12000, 13000, 20000, 21000, 22000,  23000, 30000,
                                  31000, 32000, 33000, 40000, 50000, 51000, 52000,  60000, 61000,
                                  62000, 70000, 80000, 90000, 91000, 92000, 110000, 120000};

}  // namespace

SideNoticeBase* SideNoticeFactory::create(int contentId) {
    if (contentId == content_id::kCartoonNotice) return SideNoticeCartoon::create();
    if (contentId == content_id::kReviewNotice) return SideNoticeReview::create();
    const bool isKnown = std::find(std::begin(kMenusAndModes), std::end(kMenusAndModes),
                                   contentId) != std::end(kMenusAndModes);
    return isKnown ? SideNoticeContent::create() : nullptr;
}

// --- what all have in common ---

bool SideNoticeBase::init() {
    if (!Node::init()) return false;
    AtlasComponent::of(this)->addSpriteCache(kGround);
    return true;
}

void SideNoticeBase::onEnter() {
    Node::onEnter();
    if (!background_) createUI();
}

void SideNoticeBase::createUI() {
    background_ = engine::Sprite::createWithFrame(kGround);
    background_->setAnchor({1, 0.5f});
    addChild(background_);
    icon_ = engine::Sprite::create();
    icon_->setScale(kIconScale);
    icon_->setPosition(middleOf(background_) + engine::Vec2{kFromTip, 0});
    background_->addChild(icon_);
    auto* button = engine::Button::create(kBlankFrame, "", "", engine::PictureKind::Frame);
    button->setName("btn_side_notice");
    button->setSliced(true);
    button->setSize(background_->size());
    button->setPosition(middleOf(background_));
    button->setTouchHandler(onEnded([this] { tap(); }));
    background_->addChild(button);
    slideIn();
}

void SideNoticeBase::slideIn() {
    background_->setPositionX(background_->size().width);
    background_->runAction(actions::easeSineOut(actions::moveTo(kSlide, {0, 0})));
}

void SideNoticeBase::setData(const DB::TGameContentData& content) {
    content_ = content;
    AtlasComponent::of(this)->addSpriteCache(content.Icon);
    icon_->setFrame(content.Icon);
    icon_->setPosition(middleOf(background_) + engine::Vec2{kFromTip, 0});
}

float SideNoticeBase::getContainerHeight() const {
    return background_ ? background_->size().height : 0;
}

void SideNoticeBase::tap() {
    if (isLeaving_) return;
    open();
    if (delegate_) delegate_->removeSideNotice(this);
}

// --- the three kinds ---

void SideNoticeContent::open() {
    openPopup<PopupContentNotice>(content_);
}

void SideNoticeContent::onExit() {
    if (!GameController::getInstance()->isClosing()) unlock();
    Node::onExit();
}

// Unless the player has been there meanwhile.
void SideNoticeContent::unlock() {
    GameContentStateController* const contents = GameContentStateController::getInstance();
    if (contents->getState(content_.ContentId) == GameContentStateController::Locked)
        contents->setState(content_.ContentId, GameContentStateController::New);
}

void SideNoticeReview::open() {
    openPopup<PopupContentReview>(content_);
}

void SideNoticeCartoon::setData(const DB::TGameContentData& content) {
    SideNoticeBase::setData(content);
    AtlasComponent::of(this)->addSpriteCache(kNew);
    auto* badge = engine::Sprite::createWithFrame(kNew);
    badge->setAnchor({0.5f, 0});
    badge->setScale(kBadgeScale);
    badge->setPosition(icon()->size().width * 0.5f, 0);
    icon()->addChild(badge);
}

void SideNoticeCartoon::open() {
    const auto& all = DB::SceneCartoonData::get()->cartoons();
    const auto tale =
        std::find_if(all.begin(), all.end(), [this](const DB::TSceneCartoonData* row) {
            return row->Zone == content_.Zone && row->Stage == content_.Stage;
        });
    if (tale == all.end()) return;
    StillCutLayer* const player = StillCutLayer::create(**tale);
    if (!player) return;
    GameController::getInstance()->pause();
    player->setCallbackHandler([] { GameController::getInstance()->resume(); });
    player->openOnHud();
}
