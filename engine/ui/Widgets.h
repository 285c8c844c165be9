#pragma once

#include <vector>

#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widget.h"

namespace engine {

// A box that holds others. It can have a solid colour with an opacity of its own, and clip to its
// box. Its anchor is the lower left corner; it passes its opacity on.
class Panel : public Widget {
public:
    static Panel* create() { return engine::create<Panel>(); }
    bool init() override;
    void setBackgroundColor(Color3 color);
    void setBackgroundOpacity(uint8_t opacity);
    uint8_t backgroundOpacity() const { return backgroundOpacity_; }
    void removeBackground();
    void setClips(bool clips) { clips_ = clips; }
    bool clipsChildren() const override { return clips_; }
    void draw(Canvas& canvas, const Transform& toWorld) override;
    void visit(Canvas& canvas, const Transform& parentToWorld) override;

private:
    Color3 backgroundColor_;
    uint8_t backgroundOpacity_ = 0;
    bool hasBackground_ = false, clips_ = false;
};

// Something to press: three pictures, a title, and a little zoom while held.
class Button : public Widget {
public:
    static Button* create() { return engine::create<Button>(); }
    static Button* create(const std::string& normal, const std::string& pressed = "",
                          const std::string& disabled = "", PictureKind kind = PictureKind::File);
    bool init() override;

    void loadNormal(const std::string& picture, PictureKind kind = PictureKind::File);
    void loadPressed(const std::string& picture, PictureKind kind = PictureKind::File);
    void loadDisabled(const std::string& picture, PictureKind kind = PictureKind::File);
    const std::string& normalPicture() const;
    const std::string& pressedPicture() const;
    const std::string& disabledPicture() const;

    void setSliced(bool sliced);
    bool isSliced() const;
    void setCapInsets(const Rect& insets);

    Label* title() const;  // made when first asked for, and anew when it was removed
    std::string titleText() const;
    void setTitleText(std::string_view text);
    void setTitleColor(Color3 color);
    void setTitleFontSize(float size);
    void setTitleFont(std::string_view fontFile);

    void setZoomsWhenPressed(bool zooms) { zooms_ = zooms; }
    bool zoomsWhenPressed() const { return zooms_; }
    void setZoomScale(float scale) { zoomScale_ = scale; }
    float zoomScale() const { return zoomScale_; }

    void setShader(ShaderProgram* program) override;  // of the pictures, not of the title
    void setSize(Size size) override;
    void removeChild(Node* child) override;
    void visit(Canvas& canvas, const Transform& parentToWorld) override;
    std::string describe() const override;

protected:
    void onPressStateChangedToNormal() override;
    void onPressStateChangedToPressed() override;
    void onPressStateChangedToDisabled() override;
    // The normal picture in its grey state, for a button without a disabled picture.
    void setGreyFace(bool grey);

    Sprite* normalRenderer_ = nullptr;
    Sprite* pressedRenderer_ = nullptr;
    Sprite* disabledRenderer_ = nullptr;
    bool normalLoaded_ = false, pressedLoaded_ = false, disabledLoaded_ = false;
    float zoomScale_ = 0.1f;
    bool zooms_ = false;

private:
    void load(Sprite* renderer, bool& loaded, const std::string& picture, PictureKind kind);
    void layOut();
    Label* title_ = nullptr;
    Ref<ShaderProgram> shader_;
    bool greyFace_ = false, zoomed_ = false;
};

class ImageView : public Widget {
public:
    static ImageView* create() { return engine::create<ImageView>(); }
    static ImageView* create(const std::string& picture, PictureKind kind = PictureKind::File);
    bool init() override;
    void load(const std::string& picture, PictureKind kind = PictureKind::File);
    const std::string& picture() const;
    void setSliced(bool sliced);
    void setCapInsets(const Rect& insets);
    void setShader(ShaderProgram* program) override;
    Sprite* renderer() const { return renderer_; }
    void setSize(Size size) override;
    std::string describe() const override;

private:
    void layOut();
    Sprite* renderer_ = nullptr;
};

// A text that is a widget: it may be pressed and follow its parent.
class Text : public Widget {
public:
    static Text* create(std::string_view text = "", std::string_view fontFile = "",
                        float fontSize = 24);
    bool init() override;
    std::string text() const;
    void setText(std::string_view text);
    Label* label() const { return label_; }
    void setFont(std::string_view fontFile);
    void setFontSize(float size);
    float fontSize() const;
    void setTextColor(Color4 color);
    void setOutline(Color4 color, int width);
    void setShadow(Color4 color, Vec2 offset);
    void setAlignment(AlignX x, AlignY y = AlignY::Top);
    void setArea(Size size);  // fixed dimensions; 0 = free
    void setLimits(Size limits);  // as a label's
    Size textSize() const;    // of the laid-out text, apart from a fixed area
    Size size() const override;
    void setSize(Size size) override;
    std::string describe() const override;

private:
    Label* label_ = nullptr;
};

// A text that the player can change.
class TextField : public Widget {
public:
    enum class Event { Attached = 0, Detached = 1, Insert = 2, Delete = 3 };
    static TextField* create(std::string_view placeholder = "", std::string_view fontFile = "",
                             float fontSize = 24);
    bool init() override;
    std::string text() const;
    void setText(std::string_view text);
    void setPlaceholder(std::string_view text);
    std::string placeholder() const;
    void setFont(std::string_view fontFile);
    void setFontSize(float size);
    void setTextColor(Color4 color);
    void setAlignment(AlignX x, AlignY y = AlignY::Top);
    void setMaxLength(int characters);  // 0 = any
    void setCursorVisible(bool visible);
    void setCursorSign(std::string_view sign);  // "|" at first
    int letterCount() const;
    void setCursor(int letter);  // before that letter; where typing goes on
    Size textSize() const;       // of the laid-out text, wrapped at the field's width
    void openKeyboard();
    void closeKeyboard();
    bool hasKeyboard() const;
    void setEventHandler(std::function<void(TextField*, Event)> handler);
    void setSize(Size size) override;
    std::string describe() const override;
    void onExit() override;
    void visit(Canvas& canvas, const Transform& parentToWorld) override;

    static TextField* withKeyboard();  // or null
    // What the keyboard did.
    void insert(const std::string& characters);
    void deleteBackward();

protected:
    void tapped() override;

private:
    void refresh();
    void placeText(const std::string& text, size_t cursorEnd);
    void tell(Event event);
    Label* label_ = nullptr;
    std::string text_, placeholder_, cursorSign_;
    std::function<void(TextField*, Event)> handler_;
    Color4 color_;
    AlignY alignY_ = AlignY::Top;
    int maxLength_ = 0, letter_ = 0;
    float hidden_ = 0;  // how much of a text that is too long lies before the part that shows
    bool keyboard_ = false, cursor_ = false, clips_ = false;
};

class CheckBox : public Widget {
public:
    enum class Event { Selected = 0, Unselected = 1 };
    static CheckBox* create() { return engine::create<CheckBox>(); }
    bool init() override;
    void loadBox(const std::string& picture, PictureKind kind = PictureKind::File);
    void loadTick(const std::string& picture, PictureKind kind = PictureKind::File);
    bool isSelected() const { return selected_; }
    void setSelected(bool selected);
    void setEventHandler(std::function<void(CheckBox*, Event)> handler);
    void setSize(Size size) override;
    std::string describe() const override;

protected:
    void tapped() override;

private:
    void load(Sprite* part, const std::string& picture, PictureKind kind);
    void layOut();
    Sprite* box_ = nullptr;
    Sprite* tick_ = nullptr;
    std::function<void(CheckBox*, Event)> handler_;
    bool selected_ = false;
};

class LoadingBar : public Widget {
public:
    enum class Direction { Left = 0, Right = 1 };  // the end that it grows from
    static LoadingBar* create() { return engine::create<LoadingBar>(); }
    bool init() override;
    void load(const std::string& picture, PictureKind kind = PictureKind::File);
    float percent() const { return percent_; }
    void setPercent(float percent);  // held within 0 to 100
    void setDirection(Direction direction);
    void setSliced(bool sliced);
    void setCapInsets(const Rect& insets);
    void setSize(Size size) override;
    std::string describe() const override;

private:
    void layOut();
    ProgressNode* bar_ = nullptr;
    Direction direction_ = Direction::Left;
    float percent_ = 100;
};

}  // namespace engine
