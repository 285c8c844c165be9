#pragma once

// Told by the workers of the data scene, which fills the game before the stage begins, which step
// may begin.
class InitCompleteDelegate {
public:
    enum InitStep { GameData = 0, UserData = 1, Notices = 2, Finish = 3 };
    virtual ~InitCompleteDelegate() = default;
    virtual void complete(InitStep step) = 0;
};
