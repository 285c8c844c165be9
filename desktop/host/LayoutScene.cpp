#include "LayoutScene.h"

#include <algorithm>

#include "PageScene.h"
#include "engine/app/Scenes.h"
#include "engine/ui/ScrollView.h"
#include "ui/LightCSLoader.h"

namespace host {

using namespace engine;

namespace {

class LayoutScene : public PageScene {
public:
    static LayoutScene* create() { return engine::create<LayoutScene>(); }
    bool init() override {
        paths_ = contentFiles(".csb");
        return PageScene::init("layouts");
    }

private:
    void fillPage() override {
        if (paths_.empty()) return;
        const std::string path = paths_[next_++ % paths_.size()];
        Text* caption = Text::create(path, "", 20);
        caption->setOutline({0, 0, 0}, 2);
        caption->setPosition(Vec2(size().width / 2, 16));
        page_->addChild(caption, 5, "label_path");
        Node* layout = Torvo::LightCSLoader::getInstance()->createNode(path);
        if (!layout) return;
        nameTexts(layout);
        page_->addChild(layout, 0, "layout");
        // A piece of a screen has an origin of its own: it shows in the middle.
        Vec2 low(1e6f, 1e6f), high(-1e6f, -1e6f);
        findEdges(layout, low, high);
        if (high.x - low.x <= size().width)
            layout->setPosition(layout->position() + Vec2(size().width / 2, size().height / 2) -
                                (low + high) * 0.5f);
    }

    // The lower left and upper right of all that a node consists of.
    static void findEdges(const Node* node, Vec2& low, Vec2& high) {
        if (const Size box = node->size(); box.width > 0 && box.height > 0)
            for (const Vec2 corner : {Vec2(0, 0), Vec2(box.width, box.height)}) {
                const Vec2 place = node->toWorldSpace(corner);
                low = {std::min(low.x, place.x), std::min(low.y, place.y)};
                high = {std::max(high.x, place.x), std::max(high.y, place.y)};
            }
        for (const Ref<Node>& child : node->children()) findEdges(child, low, high);
    }

    static void nameTexts(Node* node) {
        if (auto* text = dynamic_cast<Text*>(node); text && text->text().empty())
            text->setText(text->name());
        if (auto* field = dynamic_cast<TextField*>(node); field && field->text().empty())
            field->setText(field->name());
        for (const Ref<Node>& child : node->children()) nameTexts(child);
    }

    std::vector<std::string> paths_;
    size_t next_ = 0;
};

}  // namespace

void registerLayoutScene() {
    scenes::add("layouts", [] { return LayoutScene::create(); });
}

}  // namespace host
