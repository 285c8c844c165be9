#pragma once

#include "engine/ui/Widgets.h"
#include "ui/PausingPopup.h"

namespace DB {
struct THeroData;
}

// A fanfare for one thing that the player has got: a title, the thing before turning rays, and one
// button. Also the ground of what says that a side mode was lost.
class RewardPopupBase : public PausingPopup {
protected:
    void fill() override;

    void setTitle(const std::string& text);
    engine::Node* content() const { return content_; }  // the middle, for the thing
    void celebrate();  // the rays and the star behind it, and their sound

    BasicButton* button_ = nullptr;

private:
    engine::Text* title_ = nullptr;
    engine::Node *light_ = nullptr, *content_ = nullptr;
};

// A new hero shows himself: openPopup<RewardPopupHero>(10100002). There is none for an id that the
// game doesn't know.
class RewardPopupHero : public RewardPopupBase {
public:
    static RewardPopupHero* create(int heroId) { return engine::create<RewardPopupHero>(heroId); }
    using PausingPopup::init;
    bool init(int heroId);

protected:
    void fill() override;
    void languageChanged() override;

private:
    const DB::THeroData* hero_ = nullptr;  // the table's
};

// An item with its name, by the id of its text: openPopup<RewardPopupItem>(item->Name, item->Icon).
// Its icon is a picture of the shop.
class RewardPopupItem : public RewardPopupBase {
public:
    static RewardPopupItem* create(const std::string& name, const std::string& icon) {
        return engine::create<RewardPopupItem>(name, icon);
    }
    using PausingPopup::init;
    bool init(const std::string& name, const std::string& icon);

protected:
    void fill() override;
    void languageChanged() override;

private:
    std::string name_, icon_;
};
