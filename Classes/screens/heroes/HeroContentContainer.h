#pragma once

#include "screens/menu/TabbedContent.h"
#include "ui/PowerLabel.h"

namespace DB {
struct THeroData;
}

// One hero of the player: how he looks, his strengths, and a tab each for his weapons, his skills
// and his clothes. The arrows lead to the next of his friends; the same tab stays open.
//
// A tab's content is a Screen that gets this page and asks it for the hero. What makes him stronger
// is told by an event, which the page hears; a tab may also say so itself.
class HeroContentContainer : public TabbedContent {
public:
    static HeroContentContainer* create(const DB::THeroData* hero) {
        return engine::create<HeroContentContainer>(hero);
    }
    using TabbedContent::init;
    bool init(const DB::THeroData* hero);

    const DB::THeroData* hero() const { return hero_; }  // the table's
    void updateUI();                                     // his strengths have changed
    void buildupEffect();  // he was built up: the number shows at once, before the server has heard

protected:
    void fill() override;
    void languageChanged() override { updateUI(); }
    int noticeKey(int id) const override;
    void leave() override;

private:
    void showHero();
    void turn(int step);
    void updateAvatarContainer();
    void updateHeroInfo();

    const DB::THeroData* hero_ = nullptr;
    PowerLabel battlePow_;  // each hero begins anew
};
