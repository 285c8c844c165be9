#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widgets.h"

// The box that explains an icon: a title row over any number of lines, in the middle of a dimmed
// screen. The next touch anywhere closes it, once it has opened.
class TouchTooltip : public engine::Layer {
public:
    static TouchTooltip* create() { return engine::create<TouchTooltip>(); }
    // One with an icon, a title and a text, above the menus.
    static void open(const std::string& icon, const std::string& title, const std::string& text);
    bool init() override;
    void onEnter() override;

    void setTitle(const std::string& icon, const std::string& title, engine::PictureKind kind);
    void addText(const std::string& text, int size);
    void setPanelOpacity(float opacity);  // 0 to 1
    void setupEnd();                      // lays it out and opens it

protected:
    // A tooltip with other contents: its layout has the same "root", "bg" and "container_title".
    bool createUI(const std::string& layout);
    void show();
    void removePopup();
    engine::Panel* panel_ = nullptr;
    engine::ImageView* box_ = nullptr;
    engine::Widget* titleRow_ = nullptr;

private:
    void resetSizeTooltip();
    void addPopup();
    void setup() { setTouchEvent(); }
    void setTouchEvent();

    engine::Node* layout_ = nullptr;
    engine::ImageView* titleIcon_ = nullptr;
    engine::Text* titleLabel_ = nullptr;
    std::vector<engine::Label*> lines_;
    bool closed_ = false, shown_ = false;
};
