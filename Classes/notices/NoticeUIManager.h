#pragma once

#include <string>
#include <vector>

#include "app/InitCompleteDelegate.h"
#include "data/Singleton.h"
#include "engine/scene/Events.h"
#include "engine/scene/Node.h"

namespace Notice {
enum class State { Confirmed = -1, None = 0, New = 1, Counted = 2 };
inline bool isNews(State state) {
    return state == State::New || state == State::Counted;
}
}  // namespace Notice

// A button with a red dot. Its tag is the key that it shows; both tag and name must be its own.
class NoticeDelegate : public engine::Node {
public:
    virtual void onNotice(Notice::State state) = 0;
};

// The red dots: for each key whether something new waits there, and how much of it has arrived
// since the player last looked. Keys are the numbers of `content_id` and the ids of content rows.
// Kept in the device's settings.
class NoticeUIManager : public Singleton<NoticeUIManager> {
public:
    virtual ~NoticeUIManager();

    static constexpr int kState = 1, kCounter = 2;
    int getNotice(int type, int key) const;
    int setNotice(int type, int key, int value);
    int confirmNotice(int key);
    int confirmNotice(const std::string& name);
    int confirmNotice(NoticeDelegate* button);
    void onMenuNotice(int key);
    void saveNoticeData();

    void addNoticeUI(NoticeDelegate* button);
    void removeNoticeUI(NoticeDelegate* button);
    NoticeDelegate* getNoticeUI(int tag) const;
    NoticeDelegate* getNoticeUI(const std::string& name) const;
    void setNoticeUI(int tag, int state);
    void setNoticeUI(const std::string& name, int state);

    // The first time, what the player has already counts as seen; then the start goes on.
    void init(InitCompleteDelegate* delegate);
    void addEventListener();
    void setBossState();
    void setHeroSkillState(int heroId, int level, int build);

private:
    void initNoticeData();
    void initBossMode();
    void initPost();
    void finish();
    void raise(int key) { setNotice(kState, key, 1); }

    InitCompleteDelegate* delegate_ = nullptr;
    engine::Weak<engine::Scene> scene_;  // the same, when it is one
    bool isScene_ = false;
    std::vector<NoticeDelegate*> buttons_;
    std::vector<engine::Ref<engine::EventListener>> listeners_;
    bool isFirstRun_ = false;
};
