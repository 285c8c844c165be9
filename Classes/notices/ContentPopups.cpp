#include "notices/ContentPopups.h"

#include "BuildSettings.h"
#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "engine/app/Application.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"

namespace {

constexpr engine::Vec2 kTopEdge{0.5f, 1}, kBottomEdge{0.5f, 0};
constexpr engine::Vec2 kIconPlace{0.5f, 0.6f};
constexpr int kGreen = 401, kBrown = 402;

}  // namespace

bool PopupContent::init(const DB::TGameContentData& content) {
    content_ = content;
    return PausingPopup::init();
}

void PopupContent::fill() {
    addFigure(area_, "res/local/spine/reward/backlight/", "effect_backlight",
              {area_->size().width * kIconPlace.x, area_->size().height * kIconPlace.y}, "create");
    atlas()->addSpriteCache(content_.Icon);
    icon_ = engine::Sprite::createWithFrame(content_.Icon);
    icon_->setName("content_icon");
    icon_->setScale(1.5f);
    area_->addChild(icon_);
    icon_->setPositionFraction(kIconPlace);
    title_ = addText("label_title", 40, {0.5f, 0.85f}, kTopEdge);
    title_->setShadow(OUTLINE_COLOR, {2, -2});
    text_ = addText("label_content", 30, {0.5f, 0.5f}, kTopEdge);
    languageChanged();
    show(InOut);
}

void PopupContent::languageChanged() {
    title_->setText(nameText(content_.ContentName));
    text_->setText(detailsText(content_.DetailsText));
}

// --- PopupContentNotice ---

void PopupContentNotice::fill() {
    PopupContent::fill();
    BasicButton* const button = addButton("btn_ok", kGreen, {0.5f, 0.2f}, kBottomEdge, "ui_0036");
    addShine(button);
    onTap(button, [this] { closePopup(); });

    constexpr char kBreaks[] = "unlock_content";
    engine::Skeleton* const lock = addFigure(icon(), "res/local/spine/ui/content_locked/",
                                             "effect_locked", middleOf(icon()), kBreaks);
    if (!lock) return;
    AudioManager::getInstance()->playSe("SE.UI.Slot.Content.Unlock");
    button->setVisible(false);
    lock->setCompleteListener([button](int, const std::string&) { button->setVisible(true); });
}

// --- PopupContentReview ---

void PopupContentReview::fill() {
    PopupContent::fill();
    onTap(addButton("btn_cancel", kBrown, {0.25f, 0.2f}, kBottomEdge, "ui_0037"),
          [this] { closePopup(); });
    BasicButton* const button =
        addButton("btn_ok", kGreen, {0.75f, 0.2f}, kBottomEdge, "ui_0119_03");
    addShine(button);
    onTap(button, [this] { showReview(); });
    events::hear(events::onEnterForeground, this, [this] {
        if (wasShown_) closePopup();
    });
}

void PopupContentReview::showReview() {
    wasShown_ = true;
    engine::device::openAddress(build_settings::kStorePage);
}
