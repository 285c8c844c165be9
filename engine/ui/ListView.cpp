/*
 * Places widgets as rows, below each other or side by side, in the scrolling container and tells a
 * handler which one was tapped. Changes only mark the list dirty; one layOut follows through the
 * scheduler, on entering the scene, or at once when jumpToRow needs the places. A row is selected
 * when the finger goes down and reported when it lifts: by childTouched for rows that take
 * touches, by tapped for the others.
 */
#include "engine/app/Scheduler.h"
#include "engine/ui/ScrollView.h"

namespace engine {

struct ListView::Rows {
    std::vector<Ref<Widget>> rows;
    std::function<void(ListView*, int)> selected;
    float margin = 0;
    // An index that does not follow its row: it keeps its number when rows are inserted before it.
    int selection = -1;
    bool dirty = false;

    // A finger on a row that takes touches reaches the list through that row; on any other row it
    // is the list's own.
    int rowsFinger = -1;
    bool own = false, strayed = false;
};

ListView::ListView() : rows_(new Rows) {}

ListView::~ListView() {
    delete rows_;
}

bool ListView::init() {
    if (!ScrollView::init()) return false;
    rows_->selection = -1;
    return true;
}

// A row may also leave by itself, or with all children.
void ListView::keepOnlyLiving() const {
    // The list holds a reference, so a row that has left can still be asked for its parent.
    std::erase_if(rows_->rows,
                  [this](const Ref<Widget>& row) { return row->parent() != innerContainer(); });
}

void ListView::append(Widget* row) {
    insert(row, rowCount());
}

void ListView::insert(Widget* row, int index) {
    if (!row) return;
    keepOnlyLiving();
    // Counted among the living rows: -1 puts the row first, too large a number puts it last.
    index = std::clamp(index, 0, static_cast<int>(rows_->rows.size()));
    rows_->rows.insert(rows_->rows.begin() + index, row);
    innerContainer()->addChild(row);
    layOutSoon();
}

void ListView::removeRow(int index) {
    if (Widget* gone = row(index)) {
        // The list's reference keeps the row alive here; rowCount() then drops it, as its parent
        // is gone.
        gone->removeFromParent();
        if (rowCount() == 0) rows_->selection = -1;
        layOutSoon();
    }
}

void ListView::removeAllRows() {
    // The list is emptied first, so whatever runs as a row leaves cannot disturb this loop.
    for (const Ref<Widget>& row : std::exchange(rows_->rows, {})) row->removeFromParent();
    rows_->selection = -1;
    layOutSoon();
}

void ListView::removeAllChildren() {
    ScrollView::removeAllChildren();
    removeAllRows();
}

Widget* ListView::row(int index) const {
    keepOnlyLiving();
    if (index < 0 || index >= static_cast<int>(rows_->rows.size())) return nullptr;
    return rows_->rows[static_cast<size_t>(index)];
}

int ListView::rowCount() const {
    keepOnlyLiving();
    return static_cast<int>(rows_->rows.size());
}

std::vector<Widget*> ListView::rows() const {
    keepOnlyLiving();
    return {rows_->rows.begin(), rows_->rows.end()};
}

int ListView::indexOf(const Widget* row) const {
    keepOnlyLiving();
    for (size_t i = 0; i < rows_->rows.size(); ++i)
        if (rows_->rows[i] == row) return static_cast<int>(i);
    return -1;
}

void ListView::setMargin(float margin) {
    rows_->margin = margin;
    layOutSoon();
}

float ListView::margin() const {
    return rows_->margin;
}
int ListView::selection() const {
    return rows_->selection;
}

void ListView::setSelectionHandler(std::function<void(ListView*, int)> handler) {
    rows_->selected = std::move(handler);
}

// --- places ---

// A thousand rows added one by one are laid out once.
void ListView::layOutSoon() {
    // A list already marked needs no second task, and one outside the scene waits for onEnter.
    if (std::exchange(rows_->dirty, true) || !isRunning()) return;
    Scheduler::instance().post([weak = Weak<ListView>(this)] {
        if (weak && weak->rows_->dirty) weak->layOut();
    });
}

void ListView::onEnter() {
    ScrollView::onEnter();
    if (rows_->dirty) layOut();
}

void ListView::setSize(Size size) {
    ScrollView::setSize(size);
    if (rows_) layOutSoon();
}

void ListView::layOut() {
    keepOnlyLiving();
    rows_->dirty = false;
    const bool sideways = direction() == Direction::Horizontal;
    float length = 0;
    for (const Ref<Widget>& row : rows_->rows)
        length += (sideways ? row->size().width : row->size().height) + rows_->margin;
    // Three rows of 40 with a margin of 10 add up to 150; without the gap after the last, 140.
    if (length > 0) length -= rows_->margin;

    // The rows at the top of the view stay there.
    const Size view = size();
    // Taken before setInnerSize, which jumps to the top left. In a view of 100, content of 300 at
    // y -150 is scrolled down by 50; grown to 340, it goes to 50 + 100 - 340 = -190.
    const Vec2 fromTop{innerPosition().x, innerPosition().y + innerSize().height - view.height};
    setInnerSize(sideways ? Size(length, 0) : Size(0, length));
    const Size inner = innerSize();
    // Upright rows start at the container's upper edge and go down, since y grows upwards.
    float at = sideways ? 0 : inner.height;
    for (const Ref<Widget>& row : rows_->rows) {
        const Size box = row->size();
        const Vec2 corner = sideways ? Vec2(at, (inner.height - box.height) / 2)
                                     : Vec2((inner.width - box.width) / 2, at - box.height);
        row->setPosition(corner + Vec2(box.width * row->anchor().x, box.height * row->anchor().y));
        at += sideways ? box.width + rows_->margin : -box.height - rows_->margin;
    }
    setInnerPosition(sideways ? fromTop : Vec2(0, fromTop.y + view.height - inner.height));
}

void ListView::jumpToRow(int index, Vec2 inView, Vec2 inRow) {
    if (rows_->dirty) layOut();
    const Widget* target = row(index);
    if (!target) return;
    const Rect box = target->boundingBox();
    const Vec2 point{box.minX() + box.size.width * inRow.x, box.minY() + box.size.height * inRow.y};
    // In a view 200 high with inView.y 0.5, a point at 320 asks for 100 - 320 = -220;
    // setInnerPosition then holds that within the edges.
    setInnerPosition(Vec2(size().width * inView.x, size().height * inView.y) - point);
}

// --- selection ---

int ListView::rowAround(const Node* node) const {
    while (node && node->parent() != innerContainer()) node = node->parent();
    return indexOf(dynamic_cast<const Widget*>(node));
}

int ListView::rowAt(Vec2 world) const {
    const Vec2 place = innerContainer()->toNodeSpace(world);
    const auto all = rows();
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i]->isVisible() && all[i]->boundingBox().contains(place))
            return static_cast<int>(i);
    return -1;
}

float ListView::dragLimit(const Widget* child) const {
    const float limit = ScrollView::dragLimit(child);
    // The base takes the longer side, which is much for a wide row: 400 by 40 gives 100 there and
    // 10 here. The negative limit of a finger that caught moving content is passed on.
    return limit >= 0 && child->parent() == innerContainer() ? child->size().height / 4 : limit;
}

void ListView::tellSelection() {
    if (rows_->selection < 0) return;
    if (auto selected = rows_->selected) selected(this, rows_->selection);
}

void ListView::childTouched(Widget* child, TouchPhase phase, const Touch& touch) {
    if (phase == TouchPhase::Began) {
        rows_->rowsFinger = touch.id;
        if (const int index = rowAround(child); index >= 0) rows_->selection = index;
    }
    ScrollView::childTouched(child, phase, touch);
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) rows_->rowsFinger = -1;
    // A button on a row does its own work; only a tap on the row itself selects.
    if (phase == TouchPhase::Ended && child->parent() == innerContainer()) tellSelection();
}

bool ListView::touchBegan(const Touch& touch) {
    rows_->own = touch.id != rows_->rowsFinger;
    rows_->strayed = false;
    // Rows reach beyond the view, so the finger must also hit the list's own box.
    if (rows_->own)
        if (const int index = rowAt(touch.location); index >= 0 && isHit(touch.location))
            rows_->selection = index;
    return ScrollView::touchBegan(touch);
}

void ListView::touchMoved(const Touch& touch) {
    // Once strayed, a finger stays so until the next touch, even if it comes back.
    if (const Widget* pressed = row(rows_->selection))
        if (touch.location.distance(touch.start) > dragLimit(pressed)) rows_->strayed = true;
    ScrollView::touchMoved(touch);
}

void ListView::tapped() {
    // A finger that came through a row is reported by childTouched, and a tap between rows must
    // not report an earlier selection.
    if (!rows_->own || rows_->strayed || rowAt(touchBeganPosition()) != rows_->selection) return;
    const Widget* pressed = row(rows_->selection);
    if (pressed && dragLimit(pressed) >= 0) tellSelection();
}

}  // namespace engine
