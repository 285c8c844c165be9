#include "ui/SimpleLayerPopup.h"

#include "app/Events.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"

bool SimpleLayerPopup::init() {
    if (!TorvoPopup::init()) return false;
    createPopup("res/dev/csb/popup/simple_layer_popup.csb", this, 0);
    return true;
}

void SimpleLayerPopup::onEnter() {
    TorvoPopup::onEnter();
    setup();
}

void SimpleLayerPopup::setup() {
    events::post(events::showIndicator);
    setupUI();
}

void SimpleLayerPopup::setupUI() {
    if (!area_) return;
    main_ = area_->find("main");
    mainIcon_ = area_->find<engine::Sprite>("icon_main");
    mainTitle_ = area_->find<engine::Text>("label_title");
    line_ = area_->find("line");
    contentBackground_ = area_->find("bg_content");
    if (contentBackground_) {
        contentTitle_ = contentBackground_->find<engine::Text>("label_title");
        tip_ = contentBackground_->find<engine::Text>("label_tip");
        content_ = contentBackground_->find("content");
        scrollView_ = contentBackground_->find<engine::ScrollView>("scrollview");
    }
    const char* names[] = {"btn_left", "btn_middle", "btn_right"};
    for (int i = 0; i < 3; ++i) {
        buttons_[i] = area_->find<BasicButton>(names[i]);
        if (buttons_[i]) buttons_[i]->setVisible(false);
    }
    for (engine::Text* text : {mainTitle_, contentTitle_, tip_}) {
        if (!text) continue;
        text->setFont(languageFont());
        text->setText("");
    }
}

void SimpleLayerPopup::showPopup() {
    enabledScreenClose(true);
    show(InOut);
    events::post(events::closeIndicator);
}

void SimpleLayerPopup::setMainTitle(const std::string& text, int point) {
    if (!mainTitle_) return;
    mainTitle_->setText(text);
    setUIPoint(mainTitle_, point);
}
void SimpleLayerPopup::setMainIcon(const std::string& frame) {
    if (mainIcon_) mainIcon_->setFrame(frame);
}
void SimpleLayerPopup::setContentTitle(const std::string& text) {
    if (contentTitle_) contentTitle_->setText(text);
}
void SimpleLayerPopup::setContentTip(const std::string& text) {
    if (tip_) tip_->setText(text);
}

void SimpleLayerPopup::setScrollInnerSize(engine::Size size) {
    if (scrollView_) scrollView_->setInnerSize(size);
}
void SimpleLayerPopup::addScrollItem(engine::Node* node, engine::Vec2 anchor,
                                     engine::Vec2 position) {
    if (!scrollView_ || !node) return;
    scrollView_->addChild(node);
    items_.push_back(node);
    node->setAnchor(anchor);
    node->setPosition(position);
}
void SimpleLayerPopup::removeScrollItems() {
    items_.clear();
    if (scrollView_) scrollView_->removeAllChildren();
}

BasicButton* SimpleLayerPopup::getBtn(int button) const {
    return button >= Left && button <= Right ? buttons_[button] : nullptr;
}
void SimpleLayerPopup::addButtonEvent(int button, engine::Widget::TouchHandler handler) {
    if (BasicButton* found = getBtn(button)) found->setTouchHandler(std::move(handler));
}
void SimpleLayerPopup::setButtonTexture(int button, const std::string& frame, int state) {
    BasicButton* found = getBtn(button);
    if (!found) return;
    if (state == Normal || state == All) found->loadNormal(frame, engine::PictureKind::Frame);
    if (state == Pressed || state == All) found->loadPressed(frame, engine::PictureKind::Frame);
    if (state == Disabled || state == All) found->loadDisabled(frame, engine::PictureKind::Frame);
}
void SimpleLayerPopup::setButtonTextFont(int button, const std::string& font) {
    BasicButton* found = getBtn(button);
    if (auto* label = found ? found->find<engine::Text>("label_value") : nullptr)
        label->setFont(font);
}
void SimpleLayerPopup::setButtonString(int button, const std::string& text, int point) {
    BasicButton* found = getBtn(button);
    auto* label = found ? found->find<engine::Text>("label_value") : nullptr;
    if (!label) return;
    label->setText(text);
    setUIPoint(label, point);
}

void SimpleLayerPopup::setUIPoint(engine::Node* node, int point) {
    struct Place {
        engine::Vec2 anchor, fraction;
    };
    static constexpr Place kPlaces[] = {
        {{0.5f, 0.5f}, {0.5f, 0.54f}}, {{0.5f, 1}, {0.5f, 0.95f}},  {{0.5f, 0}, {0.5f, 0.05f}},
        {{0, 0.5f}, {0.05f, 0.54f}},   {{1, 0.5f}, {0.95f, 0.54f}},
    };
    if (!node || !node->parent() || point < AtMiddle || point > AtRight) return;
    const Place& place = kPlaces[point - AtMiddle];
    const engine::Size box = node->parent()->size();
    node->setAnchor(place.anchor);
    node->setPosition({box.width * place.fraction.x, box.height * place.fraction.y});
}
