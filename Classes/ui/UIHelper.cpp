#include "ui/UIHelper.h"

#include "data/NameHash.h"
#include "engine/app/Director.h"
#include "engine/draw/Textures.h"
#include "ui/ColorHelper.h"

namespace UIHelper {

engine::Size getPivotSize(const engine::Node* reference) {
    return reference ? reference->size() : engine::Director::instance().windowSize();
}

float getPercentXPos(const engine::Node* reference, float fraction, int pivot) {
    const float width = getPivotSize(reference).width;
    return pivot & Right ? width - fraction * width : fraction * width;
}

float getPercentYPos(const engine::Node* reference, float fraction, int pivot) {
    const float height = getPivotSize(reference).height;
    return pivot & Top ? height - fraction * height : fraction * height;
}

engine::Vec2 getPercentPos(const engine::Node* reference, engine::Vec2 fraction, int pivot) {
    return {getPercentXPos(reference, fraction.x, pivot),
            getPercentYPos(reference, fraction.y, pivot)};
}

void setPercentPosition(engine::Node* node, const engine::Node* reference, engine::Vec2 fraction,
                        int pivot) {
    node->setPosition(getPercentPos(reference, fraction, pivot));
}

engine::Size getPercentSize(const engine::Node* reference, engine::Vec2 fraction) {
    const engine::Size size = getPivotSize(reference);
    return {size.width * fraction.x, size.height * fraction.y};
}

void setPercentSize(engine::Node* node, const engine::Node* reference, engine::Vec2 fraction) {
    const engine::Size share = getPercentSize(reference, fraction);
    engine::Size size = node->size();
    if (fraction.x > 0) size.width = share.width;
    if (fraction.y > 0) size.height = share.height;
    node->setSize(size);
}

float getPosXAwayFrom(const engine::Node* node, float distance, int pivot) {
    const float width = getPivotSize(node).width;
    const float anchor = node ? node->anchor().x : 0, x = node ? node->position().x : 0;
    if (pivot & Left) return x - width * anchor - distance;
    if (pivot & Right) return x + width * (1 - anchor) + distance;
    return 0;
}

float getPosYAwayFrom(const engine::Node* node, float distance, int pivot) {
    const float height = getPivotSize(node).height;
    const float anchor = node ? node->anchor().y : 0, y = node ? node->position().y : 0;
    if (pivot & Top) return y + height * (1 - anchor) + distance;
    if (pivot & Bottom) return y - height * anchor - distance;
    return 0;
}

engine::Vec2 getPosAwayFrom(const engine::Node* node, engine::Vec2 distance, int pivot) {
    return {getPosXAwayFrom(node, distance.x, pivot), getPosYAwayFrom(node, distance.y, pivot)};
}

void setScrollViewInnerSize(engine::ScrollView* view, int items, int columns, engine::Size item,
                            engine::Size spacing) {
    if (!view) return;
    if (items <= 0 || columns <= 0) return view->setInnerSize(engine::Size::ZERO);
    const int rows = (items + columns - 1) / columns;
    const auto length = [](float each, float gap, int count) {
        return each * static_cast<float>(count) + gap * static_cast<float>(count - 1);
    };
    view->setInnerSize(
        {length(item.width, spacing.width, columns), length(item.height, spacing.height, rows)});
}

void changeButtonState(engine::Button* button, bool enabled, bool grey) {
    button->setTakesTouches(enabled);
    button->setEnabled(enabled);
    button->setBright(enabled);
    if (!grey) return;
    if (enabled)
        Color::ColorHelper::releaseShaderProgram(button);
    else
        Color::ColorHelper::setGrayScaleShaderProgram(button);
}

// --- SmartSpriteFrameCache ---

std::map<int, int> SmartSpriteFrameCache::refCounter;

SmartSpriteFrameCache::SmartSpriteFrameCache(const std::vector<std::string>& sheets,
                                             bool releaseOnDestroy)
    : sheets_(sheets) {
    initialize(sheets, releaseOnDestroy);
}

SmartSpriteFrameCache::~SmartSpriteFrameCache() {
    if (releaseOnDestroy_) releaseAll();
}

void SmartSpriteFrameCache::initialize(const std::vector<std::string>& sheets,
                                       bool releaseOnDestroy) {
    releaseOnDestroy_ = releaseOnDestroy;
    for (const std::string& sheet : sheets) {
        int& holders = refCounter[static_cast<int>(nameHash(sheet))];
        if (holders < 1) {
            holders = 0;
            engine::FrameCache::instance().addSheet(sheet);
        }
        ++holders;
    }
}

void SmartSpriteFrameCache::release(const std::vector<std::string>& sheets) {
    for (const std::string& sheet : sheets) {
        const auto holders = refCounter.find(static_cast<int>(nameHash(sheet)));
        if (holders == refCounter.end() || --holders->second == 0)
            engine::FrameCache::instance().removeSheet(sheet);
    }
}

void SmartSpriteFrameCache::releaseAll() {
    release(sheets_);
    sheets_.clear();
}

}  // namespace UIHelper
