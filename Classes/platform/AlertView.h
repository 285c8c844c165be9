#pragma once

#include <string>

#include "engine/base/Object.h"

// The device's own alert with up to three buttons. The pressed one comes back as
// "AlertViewNotification".
class AlertView : public engine::Object {
public:
    enum Button { Positive = 2, Neutral = 4, Negative = 8 };

    static AlertView* create() { return engine::create<AlertView>(); }
    virtual std::string getTitle() const { return title_; }
    virtual void setTitle(std::string text) { title_ = std::move(text); }
    virtual std::string getMessage() const { return message_; }
    virtual void setMessage(std::string text) { message_ = std::move(text); }
    virtual std::string getNegative() const { return negative_; }
    virtual void setNegative(std::string text) { negative_ = std::move(text); }
    virtual std::string getPositive() const { return positive_; }
    virtual void setPositive(std::string text) { positive_ = std::move(text); }
    virtual std::string getNeutral() const { return neutral_; }
    virtual void setNeutral(std::string text) { neutral_ = std::move(text); }
    virtual bool init() { return true; }
    virtual void show();

    // The player pressed a button; main thread.
    static void onButton(Button button);

private:
    std::string title_, message_, negative_, positive_, neutral_;
};
