#include "engine/layout/LayoutLoader.h"

#include <map>

#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/layout/Layout_generated.h"
#include "engine/scene/Component.h"
#include "engine/ui/ScrollView.h"

namespace engine::layout {

namespace {

using format::Record;

// What no real screen reaches. Damaged files end here, and so do layouts that name each other.
constexpr int kMaxFiles = 8;
constexpr int kMaxDepth = 64;
constexpr int kMaxRecords = 5000;
constexpr size_t kMaxBytes = 1 << 20;

std::map<std::string, Maker, std::less<>>& makers() {
    static auto* makers = new std::map<std::string, Maker, std::less<>>{
        {"node", [] { return Node::create(); }},
        {"sprite", [] { return Sprite::create(); }},
        {"panel", [] { return Panel::create(); }},
        {"button", [] { return Button::create(); }},
        {"image", [] { return ImageView::create(); }},
        {"text", [] { return Text::create(); }},
        {"textfield", [] { return TextField::create(); }},
        {"checkbox", [] { return CheckBox::create(); }},
        {"loadingbar", [] { return LoadingBar::create(); }},
        {"scrollview", [] { return ScrollView::create(); }},
        {"listview", [] { return ListView::create(); }},
        {"pageview", [] { return PageView::create(); }},
        // Plain stand-ins: no screen has one of these.
        {"slider", [] { return LoadingBar::create(); }},
        {"tabs", [] { return Panel::create(); }},
        {"textatlas", [] { return Text::create(); }},
        {"bitmaptext", [] { return Text::create(); }},
    };
    return *makers;
}

std::string textOf(const flatbuffers::String* text) {
    return text ? text->str() : std::string();
}

// Keeps a record's own text with its node.
class Data : public Component {
public:
    static constexpr char kName[] = "ComExtensionData";
    static Data* create(std::string text) {
        auto* data = engine::create<Data>();
        data->text_ = std::move(text);
        data->setName(kName);
        return data;
    }
    const std::string& text() const { return text_; }

private:
    std::string text_;
};

// Damaged files may hold any bits.
float number(float value) {
    return std::isfinite(value) ? std::clamp(value, -100000.f, 100000.f) : 0;
}

Color3 colorOf(uint32_t rgb) {
    return {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8),
            static_cast<uint8_t>(rgb)};
}

// One of the first `count` values; damaged files may hold others.
template <class T, class U>
T choice(U value, int count) {
    return static_cast<T>(std::min(static_cast<int>(value), count - 1));
}

// A text, a text field and a button's title have their letters in common.
template <class T>
void applyLetters(T* widget, const Record& r, const std::string& font) {
    widget->setFont(font);
    widget->setFontSize(std::clamp(number(r.fontSize()), 1.f, 300.f));
    widget->setTextColor(colorOf(r.textColor()));
    widget->setAlignment(choice<AlignX>(r.alignX(), 3), choice<AlignY>(r.alignY(), 3));
}

template <class T>
void applySlices(T* widget, const Record& r) {
    if (!r.insets()) return;
    widget->setSliced(true);
    widget->setCapInsets({number(r.insets()->x()), number(r.insets()->y()),
                          number(r.insets()->width()), number(r.insets()->height())});
}

void applyKind(Node* node, const Record& r, std::string_view usualFont) {
    const std::string picture = textOf(r.picture());
    const std::string font = r.font() ? r.font()->str() : std::string(usualFont);
    if (auto* sprite = dynamic_cast<Sprite*>(node)) {
        sprite->setFrame(picture);
        sprite->setFlippedX(r.flipX());
        sprite->setFlippedY(r.flipY());
    } else if (auto* button = dynamic_cast<Button*>(node)) {
        applySlices(button, r);
        if (!picture.empty()) button->loadNormal(picture, PictureKind::Frame);
        if (r.pressed()) button->loadPressed(r.pressed()->str(), PictureKind::Frame);
        if (r.disabled()) button->loadDisabled(r.disabled()->str(), PictureKind::Frame);
        button->setZoomsWhenPressed(r.zoom() != 0);
        if (r.zoom() != 0) button->setZoomScale(std::clamp(number(r.zoom()), -1.f, 1.f));
        if (r.text()) {
            button->setTitleText(r.text()->str());
            button->setTitleFont(font);
            button->setTitleFontSize(std::clamp(number(r.fontSize()), 1.f, 300.f));
            button->setTitleColor(colorOf(r.textColor()));
            button->title()->setAlignment(choice<AlignX>(r.alignX(), 3),
                                          choice<AlignY>(r.alignY(), 3));
            button->title()->setLimits({number(r.maxWidth()), number(r.maxHeight())});
        }
    } else if (auto* image = dynamic_cast<ImageView*>(node)) {
        applySlices(image, r);
        if (!picture.empty()) image->load(picture, PictureKind::Frame);
    } else if (auto* text = dynamic_cast<Text*>(node)) {
        applyLetters(text, r, font);
        if (r.outline())
            text->setOutline(colorOf(r.outlineColor()), std::min<int>(r.outline(), 10));
        text->setLimits({number(r.maxWidth()), number(r.maxHeight())});
        text->setText(textOf(r.text()));
    } else if (auto* field = dynamic_cast<TextField*>(node)) {
        applyLetters(field, r, font);
        field->setPlaceholder(textOf(r.placeholder()));
        field->setMaxLength(std::max(0, r.maxLength()));
        field->setText(textOf(r.text()));
    } else if (auto* box = dynamic_cast<CheckBox*>(node)) {
        if (!picture.empty()) box->loadBox(picture, PictureKind::Frame);
        if (r.tick()) box->loadTick(r.tick()->str(), PictureKind::Frame);
    } else if (auto* bar = dynamic_cast<LoadingBar*>(node)) {
        applySlices(bar, r);
        if (!picture.empty()) bar->load(picture, PictureKind::Frame);
        bar->setDirection(r.fromRight() ? LoadingBar::Direction::Right
                                        : LoadingBar::Direction::Left);
        bar->setPercent(number(r.percent()));
    } else if (auto* panel = dynamic_cast<Panel*>(node)) {
        if (r.background()) {
            panel->setBackgroundColor(colorOf(*r.background()));
            panel->setBackgroundOpacity(r.backgroundOpacity());
        }
        if (r.clips()) panel->setClips(*r.clips());
        if (auto* view = dynamic_cast<ScrollView*>(panel)) {
            view->setDirection(choice<ScrollView::Direction>(r.direction(), 4));
            view->setBounces(r.bounces());
            view->setShowsBar(r.bar());
        }
        if (auto* list = dynamic_cast<ListView*>(panel)) list->setMargin(number(r.margin()));
    }
}

// The first node of a kind in a branch, its root included.
template <class T>
T* firstOf(Node* node) {
    if (auto* found = dynamic_cast<T*>(node)) return found;
    for (const Ref<Node>& child : node->children())
        if (T* found = firstOf<T>(child.get())) return found;
    return nullptr;
}

// Whoever nests a piece may say its text: that of its first text, else of its first button.
void setNestedText(Node* piece, const std::string& said) {
    if (auto* text = firstOf<Text>(piece))
        text->setText(said);
    else if (auto* button = firstOf<Button>(piece))
        button->setTitleText(said);
}

// What the record says, on top of what the node's kind brings along. Of a nested layout only what
// differs from the defaults is changed.
void apply(Node* node, const Record& r) {
    if (r.name()) node->setName(r.name()->str());
    if (r.tag() != -1) node->setTag(r.tag());
    if (r.data()) node->addComponent(Data::create(r.data()->str()));
    node->setCascadesOpacity(true);
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && (r.flipX() || r.flipY())) {
        widget->setFlippedX(r.flipX());
        widget->setFlippedY(r.flipY());
    }

    if (r.anchorX() || r.anchorY())
        node->setAnchor({number(r.anchorX().value_or(node->anchor().x)),
                         number(r.anchorY().value_or(node->anchor().y))});
    if (r.width() || r.height())
        node->setSize({number(r.width().value_or(node->size().width)),
                       number(r.height().value_or(node->size().height))});
    if (auto* view = dynamic_cast<ScrollView*>(node))
        view->setInnerSize({number(r.innerWidth()), number(r.innerHeight())});
    node->setPosition(number(r.x()), number(r.y()));
    if (widget && (r.sizeX() || r.sizeY()))
        widget->setSizeFraction({number(r.sizeX().value_or(0)), number(r.sizeY().value_or(0))});
    if (widget && (r.placeX() || r.placeY()))
        widget->setPlaceFraction({number(r.placeX().value_or(0)), number(r.placeY().value_or(0))});

    if (r.scaleX() != 1) node->setScaleX(number(r.scaleX()));
    if (r.scaleY() != 1) node->setScaleY(number(r.scaleY()));
    if (r.rotation() != 0) node->setRotation(number(r.rotation()));
    if (r.z() != 0) node->setZ(r.z());
    if (!r.visible()) node->setVisible(false);
    if (r.opacity() != 255) node->setOpacity(r.opacity());
    if (r.color() != 0xFFFFFF) node->setColor(colorOf(r.color()));
    if (widget && r.touch()) widget->setTakesTouches(*r.touch());
    if (widget && r.swallow()) widget->setSwallowsTouches(*r.swallow());
}

struct Loading {
    std::string_view font;          // of texts that name none
    std::vector<std::string> open;  // the files under way, outermost first
};
Node* read(const std::vector<uint8_t>& bytes, const std::string& path, Loading& loading);

// A file that others nest. The rows of a list and the parts of a page share theirs, so each is read
// once a frame.
struct Piece {
    std::string path;  // "" without a file
    std::vector<uint8_t> bytes;
};
const Piece& pieceOf(const std::string& name) {
    static auto& pieces = *new std::map<std::string, Piece>;
    const auto [place, isNew] = pieces.try_emplace(name);
    if (!isNew) return place->second;
    if (pieces.size() == 1) Scheduler::instance().post([] { pieces.clear(); });
    place->second.path = files::fullPath(name);
    if (!place->second.path.empty()) place->second.bytes = files::readBytes(place->second.path);
    return place->second;
}

Node* build(const Record& r, Loading& loading) {
    Node* node = nullptr;
    if (r.kind()->string_view() == "layout") {
        const std::string file = textOf(r.layout());
        const Piece& piece = pieceOf(file);
        if (!piece.path.empty()) node = read(piece.bytes, piece.path, loading);
        if (!node) node = Node::create();
        if (r.text()) setNestedText(node, r.text()->str());
    } else {
        const bool special = r.custom() && r.custom()->size() > 0;
        node = make((special ? r.custom() : r.kind())->string_view());
        // Of an unknown kind the whole branch is missing.
        if (!node) return nullptr;
        applyKind(node, r, loading.font);
    }
    apply(node, r);

    if (!r.children()) return node;
    auto* list = dynamic_cast<ListView*>(node);
    const bool hasPages = dynamic_cast<PageView*>(node) != nullptr;
    for (const Record* record : *r.children()) {
        Node* child = build(*record, loading);
        if (!child) continue;
        if (list) {
            auto* row = hasPages ? dynamic_cast<Panel*>(child) : dynamic_cast<Widget*>(child);
            if (row) list->append(row);
            continue;
        }
        node->addChild(child);
        if ((record->placeX() || record->placeY()) && !dynamic_cast<Widget*>(child))
            child->setPositionFraction(
                {number(record->placeX().value_or(0)), number(record->placeY().value_or(0))});
    }
    return node;
}

Node* read(const std::vector<uint8_t>& bytes, const std::string& path, Loading& loading) {
    auto& open = loading.open;
    if (open.size() >= kMaxFiles || std::find(open.begin(), open.end(), path) != open.end()) {
        log::error("layout %s names itself, or lies too deep in others", path.c_str());
        return nullptr;
    }
    flatbuffers::Verifier verifier(bytes.data(), bytes.size(), kMaxDepth, kMaxRecords);
    if (bytes.empty() || bytes.size() > kMaxBytes || !format::VerifyLayoutBuffer(verifier)) {
        log::error("layout %s is damaged", path.c_str());
        return nullptr;
    }
    const format::Layout* layout = format::GetLayout(bytes.data());
    if (layout->sheets())
        for (const flatbuffers::String* sheet : *layout->sheets())
            FrameCache::instance().addSheet(sheet->string_view());

    open.push_back(path);
    Node* root = build(*layout->root(), loading);
    open.pop_back();
    return root;
}

}  // namespace

Node* createNode(std::string_view path, std::string_view font) {
    if (path.substr(path.rfind('.') + 1) != "csb") return nullptr;
    const std::vector<uint8_t> bytes = files::readBytes(path);
    if (bytes.empty()) {
        log::error("layout %s is missing or empty", std::string(path).c_str());
        return nullptr;
    }
    Loading loading{font, {}};
    return read(bytes, files::fullPath(path), loading);
}

Node* createNode(const std::vector<uint8_t>& bytes, std::string_view font) {
    Loading loading{font, {}};
    return bytes.empty() ? nullptr : read(bytes, "in memory", loading);
}

std::string dataOf(const Node* node) {
    const auto* data = node->component<Data>(Data::kName);
    return data ? data->text() : "";
}

void registerKind(const std::string& name, Maker maker) {
    makers().emplace(name, std::move(maker));
}

void replaceKind(const std::string& name, Maker maker) {
    makers()[name] = std::move(maker);
}

Node* make(std::string_view kind) {
    const auto maker = makers().find(kind);
    return maker == makers().end() ? nullptr : maker->second();
}

}  // namespace engine::layout
