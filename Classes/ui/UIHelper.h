#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <vector>

#include "engine/ui/ScrollView.h"

// Places and sizes for screens, measured against a reference node or, without one, the window.
namespace UIHelper {

// The side that a measure is taken from.
enum Pivot { Left = 1, Right = 2, Top = 4, Bottom = 8 };

engine::Size getPivotSize(const engine::Node* reference);
void setPercentPosition(engine::Node* node, const engine::Node* reference, engine::Vec2 fraction,
                        int pivot);
// A fraction of 0 or below keeps that side of the node.
void setPercentSize(engine::Node* node, const engine::Node* reference, engine::Vec2 fraction);
engine::Size getPercentSize(const engine::Node* reference, engine::Vec2 fraction);
float getPercentXPos(const engine::Node* reference, float fraction, int pivot);
float getPercentYPos(const engine::Node* reference, float fraction, int pivot);
engine::Vec2 getPercentPos(const engine::Node* reference, engine::Vec2 fraction, int pivot);
// Just outside a node, at a distance from its edge.
float getPosXAwayFrom(const engine::Node* node, float distance, int pivot);
float getPosYAwayFrom(const engine::Node* node, float distance, int pivot);
engine::Vec2 getPosAwayFrom(const engine::Node* node, engine::Vec2 distance, int pivot);

// Room for a grid of equal items. An empty grid leaves the view's own size.
void setScrollViewInnerSize(engine::ScrollView* view, int items, int columns, engine::Size item,
                            engine::Size spacing);
inline void showDebugArea(engine::Node*) {}
void changeButtonState(engine::Button* button, bool enabled, bool grey);

// Holds sheets as long as it lives; a sheet goes with its last holder.
class SmartSpriteFrameCache {
public:
    static std::map<int, int> refCounter;  // holders by the hash of the sheet's path

    SmartSpriteFrameCache() = default;
    SmartSpriteFrameCache(const std::vector<std::string>& sheets, bool releaseOnDestroy);
    SmartSpriteFrameCache(const SmartSpriteFrameCache&) = delete;
    SmartSpriteFrameCache& operator=(const SmartSpriteFrameCache&) = delete;
    ~SmartSpriteFrameCache();

    void initialize(const std::vector<std::string>& sheets, bool releaseOnDestroy);
    void release(const std::vector<std::string>& sheets);
    void release(std::initializer_list<std::string> sheets) {
        release(std::vector<std::string>(sheets));
    }
    void releaseAll();

private:
    bool releaseOnDestroy_ = true;
    std::vector<std::string> sheets_;
};

}  // namespace UIHelper
