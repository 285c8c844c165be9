#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"

// What a popup, a page of the menus, a row of a list and a part of the HUD have in common: a layout
// file, texts by their ids, and things to tap. A screen writes `fill` and says the rest with the
// words below; ui/README.md shows a whole one.
//
// Parts are named as in the layout file, "btn_ok", or by a path when the name alone is not clear:
// "group_id>label_title". A missing part is logged and replaced by one that nobody sees, so a
// screen never asks whether it is there.
class Screen : public engine::Layer {
public:
    bool init() override;
    void onEnter() override;

protected:
    // Once, when the screen enters for the first time with its layout in place.
    virtual void fill() {}
    void fillOnce();

    // For everything but popups, which load theirs themselves: the screen takes the layout's size.
    // Null without a layout.
    engine::Node* load(const std::string& file);

    template <class T = engine::Node>
    T* part(std::string_view path) {
        engine::Node* found = findPart(path);
        if (T* right = dynamic_cast<T*>(found)) return right;
        T* standIn = engine::create<T>();
        replaceMissing(path, found != nullptr, standIn);
        return standIn;
    }

    // Fixed texts by their ids, in the language's font. They follow a change of language, as the
    // letters of all other parts do; a text made from numbers is the screen's own to renew, in
    // `languageChanged`.
    void setTexts(std::initializer_list<std::pair<std::string_view, std::string_view>> texts);
    virtual void languageChanged() {}

    // A tap is a touch that ends on the part. No sound: "".
    using Tap = std::function<void()>;
    void onTap(std::string_view path, Tap tap, const char* sound = kPush);
    static void onTap(engine::Widget* widget, Tap tap, const char* sound = kPush);
    static constexpr char kPush[] = "SE.UI.Button.Push";
    // A tap anywhere on the ground, also on a list there, which still scrolls under the finger.
    static void onTapAnywhere(engine::Widget* ground, engine::ScrollView* list, Tap tap);

    // Wraps what a screen does with an answer of a server or table. The loading indicator covers
    // the game until the answer comes, or until it is certain that none will. A screen that has
    // gone meanwhile is not called: what concerns the player's data belongs into the table.
    //
    //   table.redeem(code, whenAnswered([this](int result) { ... }));
    template <class Answered>
    auto whenAnswered(Answered answered) {
        return [wait = std::make_shared<Wait>(this),
                answered = std::move(answered)](auto&&... answer) mutable {
            if (wait->end()) answered(std::forward<decltype(answer)>(answer)...);
        };
    }

    // Makes a slot for each record and lays them out in the order that one reads, as many side by
    // side as the view has room for. Filled again, the view stays where the player had scrolled it.
    // A part "empty" beside the view shows when there is nothing to show. A record without a slot
    // (null) is left out.
    template <class Records, class MakeSlot>
    static void fillList(engine::ScrollView* view, const Records& records, MakeSlot makeSlot,
                         float gap = 8) {
        std::vector<engine::Node*> slots;
        for (const auto& record : records)
            if (engine::Node* slot = makeSlot(record)) slots.push_back(slot);
        showSlots(view, slots, gap);
    }

private:
    // The indicator's hold on the game while an answer is under way.
    class Wait {
    public:
        explicit Wait(Screen* screen);
        Wait(const Wait&) = delete;
        Wait& operator=(const Wait&) = delete;
        ~Wait() { end(); }
        bool end();  // whether the screen is still there to hear of it

    private:
        engine::Weak<Screen> screen_;
        bool waiting_ = true;
    };

    engine::Node* findPart(std::string_view path) const;
    void replaceMissing(std::string_view path, bool isOfAnotherKind, engine::Node* standIn);
    void followLanguage();
    static void showSlots(engine::ScrollView* view, const std::vector<engine::Node*>& slots,
                          float gap);

    struct FixedText {
        engine::Weak<engine::Node> node;
        std::string id;
    };
    std::vector<FixedText> texts_;
    engine::Node* standIns_ = nullptr;  // a hidden child
    int language_ = 0;                  // that the texts are written in
    bool filled_ = false;
};
