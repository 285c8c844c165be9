#pragma once

#include <functional>
#include <string>

#include "engine/ui/Widgets.h"

// A plain message box built in code, for the developer menus. Nothing below it can be touched.
class ModalAlert : public engine::Node {
public:
    // Type 0 closes after any answer; any other stays and shows an "X".
    using ModalType = int;
    using Callback = std::function<void()>;

    static ModalAlert* ask(const std::string& text, engine::Node* parent, Callback onYes,
                           Callback onNo);
    static ModalAlert* confirm(const std::string& text, engine::Node* parent, Callback onOk,
                               Callback onCancel);
    static ModalAlert* alert(const std::string& text, engine::Node* parent, Callback onOk);
    // An empty second label gives one button.
    static ModalAlert* custom(ModalType type, const std::string& text, engine::Node* parent,
                              const std::string& firstLabel, Callback onFirst,
                              const std::string& secondLabel, Callback onSecond);

    static ModalAlert* create() { return engine::create<ModalAlert>(); }
    bool init() override;
    virtual ModalType getModalType() const { return type_; }
    virtual void setModalType(ModalType type) { type_ = type; }
    engine::Vec2 PerPoint(float x, float y) const;

private:
    void makeNode(const std::string& text, engine::Node* parent, const std::string& firstLabel,
                  Callback onFirst, const std::string& secondLabel, Callback onSecond);
    void closeAlert(const Callback& answer);

    engine::Size size_;
    engine::Vec2 origin_;
    int fontSize_ = 20;
    ModalType type_ = 0;
};
