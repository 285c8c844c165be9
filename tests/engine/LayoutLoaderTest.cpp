/*
 * Builds layouts in memory, writes them as .csb files and loads them with layout::createNode to
 * check which nodes come out. record(), with() and pack() make the files: records are nested into
 * a tree, and the tree is turned into FlatBuffers bytes. The fixture gives each test an empty
 * asset root and a log capture, so a test can also count the lines that a load has logged. The
 * last two tests use the real content instead, once damaged at random and once whole, against a
 * list of expected nodes.
 */
#include "engine/layout/LayoutLoader.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <random>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/layout/Layout_generated.h"
#include "engine/ui/ScrollView.h"
#include "support/Folder.h"

using namespace engine;
using layout::format::LayoutT;
using layout::format::RecordT;

namespace {

std::unique_ptr<RecordT> record(const std::string& kind, const std::string& name = "") {
    auto r = std::make_unique<RecordT>();
    r->kind = kind;
    r->name = name;
    return r;
}

// Takes over the whole tree and gives back the bytes of a finished file. They are copied out with
// their length, because the builder's memory goes with it at the end and the bytes may contain
// zeros.
std::string pack(std::unique_ptr<RecordT> root) {
    LayoutT layout;
    layout.root = std::move(root);
    flatbuffers::FlatBufferBuilder builder;
    layout::format::FinishLayoutBuffer(builder, layout::format::Layout::Pack(builder, &layout));
    return {reinterpret_cast<const char*>(builder.GetBufferPointer()), builder.GetSize()};
}

// Children are added from left to right, so the order of the arguments is the order in the file.
// The records are moved in and the parent is handed back, which lets calls be nested to build
// deeper trees.
template <class... Records>
std::unique_ptr<RecordT> with(std::unique_ptr<RecordT> parent, Records... children) {
    (parent->children.push_back(std::move(children)), ...);
    return parent;
}

// Counts the node itself and everything below it, so a leaf gives 1.
int countNodes(const Node* node) {
    int count = 1;
    for (const Ref<Node>& child : node->children()) count += countNodes(child);
    return count;
}

struct LayoutLoader : testing::Test {
    Folder folder;
    log::Capture captured;
    void SetUp() override { files::setAssetRoot(folder.path()); }
};

}  // namespace

TEST_F(LayoutLoader, TakesOnlyCsbFiles) {
    // The same good bytes go under all the names, so only the name can decide.
    const std::string bytes = pack(record("node"));
    for (const char* name : {"a.csb", "csb", "a.CSB", "a.json", "a.csb.bak", "a"})
        folder.put(name, bytes);
    EXPECT_TRUE(layout::createNode("a.csb"));
    // What counts is the text after the last dot, or the whole name if it has none. That is why
    // "csb" passes and "a.csb.bak" does not.
    EXPECT_TRUE(layout::createNode("csb"));
    for (const char* name : {"a.CSB", "a.json", "a.csb.bak", "a", ""})
        EXPECT_FALSE(layout::createNode(name)) << name;
    // A name of another kind is refused in silence; only a .csb that can't be found is worth a
    // line.
    EXPECT_TRUE(captured.lines().empty());
    EXPECT_FALSE(layout::createNode("missing.csb"));
    EXPECT_EQ(captured.lines().size(), 1u);
    EXPECT_TRUE(captured.contains("missing.csb"));
}

TEST_F(LayoutLoader, AnUnknownKindIsMissingWithItsBranchAndItsSiblingsStay) {
    folder.put("a.csb", pack(with(record("panel"), record("text", "before"),
                                  with(record("spaceship", "odd"), record("text", "in odd")),
                                  record("button", "after"))));
    Ref<Node> root = layout::createNode("a.csb");
    ASSERT_TRUE(root);
    EXPECT_TRUE(root->find<Text>("before"));
    EXPECT_TRUE(root->find<Button>("after"));
    EXPECT_FALSE(root->find("odd"));
    // Its own kind is known, but it goes with the parent that could not be built.
    EXPECT_FALSE(root->find("in odd"));
}

TEST_F(LayoutLoader, ListsTakeWidgetsOnlyInFileOrder) {
    folder.put("a.csb", pack(with(record("listview"), record("panel", "1"), record("node", "2"),
                                  record("text", "3"))));
    Ref<Node> root = layout::createNode("a.csb");
    auto* list = dynamic_cast<ListView*>(root.get());
    ASSERT_TRUE(list);
    // The plain node is no widget and is left out without a gap, so "3" moves up to row 1.
    ASSERT_EQ(list->rowCount(), 2);
    EXPECT_EQ(list->row(0)->name(), "1");
    EXPECT_EQ(list->row(1)->name(), "3");

    folder.put("b.csb", pack(with(record("pageview"), record("panel", "1"), record("text", "2"))));
    root = layout::createNode("b.csb");
    list = dynamic_cast<ListView*>(root.get());
    ASSERT_TRUE(list);
    ASSERT_EQ(list->rowCount(), 1) << "only panels are pages";
    EXPECT_EQ(list->row(0)->name(), "1");
}

TEST_F(LayoutLoader, ACustomKindWinsAndARegisteredNameStays) {
    // Derived from Button so that it can stand in for the built-in button further down, and still
    // be told from one by a cast.
    struct Special : Button {
        static Special* create() { return engine::create<Special>(); }
    };
    // The record has a known kind as well, so the test shows which of the two names is asked
    // first.
    auto special = record("image");
    special->custom = "Special";
    folder.put("a.csb", pack(with(record("node"), std::move(special), record("button"))));
    layout::registerKind("Special", [] { return Special::create(); });
    // The second registration must change nothing. If it won, the first child would be a bare Node
    // and the cast below would fail.
    layout::registerKind("Special", [] { return Node::create(); });
    Ref<Node> root = layout::createNode("a.csb");
    EXPECT_TRUE(dynamic_cast<Special*>(root->children()[0].get()));
    EXPECT_FALSE(dynamic_cast<Special*>(root->children()[1].get()));
    // Unlike registerKind, this does take the place of a kind that is there. Nodes already built
    // keep their type, so the file is loaded again.
    layout::replaceKind("button", [] { return Special::create(); });
    root = layout::createNode("a.csb");
    EXPECT_TRUE(dynamic_cast<Special*>(root->children()[1].get()));
}

TEST_F(LayoutLoader, NestedFilesTakeTheOuterPlaceAndMissingOnesAreEmptyNodes) {
    auto inner = record("panel", "inner");
    // A place of its own that must not show: if it won, "one" would stand at 5, and if the two
    // were added up, at 105 instead of 100.
    inner->x = 5;
    inner->width = 10;
    inner->height = 20;
    folder.put("inner.csb", pack(with(std::move(inner), record("text", "label"))));
    auto nested = record("layout", "one");
    nested->layout = "inner.csb";
    nested->x = 100;
    auto missing = record("layout", "two");
    missing->layout = "nowhere.csb";
    missing->x = 200;
    folder.put("a.csb", pack(with(record("node"), std::move(nested), std::move(missing))));
    Ref<Node> root = layout::createNode("a.csb");
    const auto* one = root->childByName<Panel>("one");
    ASSERT_TRUE(one);
    EXPECT_EQ(one->position(), Vec2(100, 0));
    // The outer record gives no size, so the one from the nested file stays.
    EXPECT_EQ(one->size(), Size(10, 20));
    EXPECT_TRUE(one->find("label"));
    // A missing file still leaves a node with the name and place of its record, so code that looks
    // it up finds something.
    ASSERT_TRUE(root->childByName("two"));
    EXPECT_EQ(root->childByName("two")->position(), Vec2(200, 0));
}

TEST_F(LayoutLoader, ANestedFileSaysWhatItIsTold) {
    folder.put("text.csb", pack(with(record("button"), record("text", "label"))));
    folder.put("button.csb", pack(record("button")));
    // The path serves as the name too, so that each nested root can be looked up by its file
    // below.
    auto said = [](const std::string& path) {
        auto r = record("layout", path);
        r->layout = path;
        r->text = "Go";
        return r;
    };
    folder.put("a.csb", pack(with(record("node"), said("text.csb"), said("button.csb"))));
    Ref<Node> root = layout::createNode("a.csb");
    EXPECT_EQ(dynamic_cast<Text*>(root->find("label"))->text(), "Go");
    // The text went to the label inside, so the button's own title must stay empty. A button
    // without such a child takes it as its title, as the next line shows.
    EXPECT_EQ(root->childByName<Button>("text.csb")->titleText(), "");
    EXPECT_EQ(root->childByName<Button>("button.csb")->titleText(), "Go");
}

TEST_F(LayoutLoader, ALayoutThatNamesItselfEnds) {
    auto self = [](const std::string& path) {
        auto r = record("layout");
        r->layout = path;
        return r;
    };
    // The circle is closed both directly and by way of b.csb, which also spells the path as
    // "./a.csb".
    folder.put("a.csb", pack(with(record("node"), self("a.csb"), self("a.csb"), self("b.csb"))));
    folder.put("b.csb", pack(with(record("node"), self("a.csb"), self("./a.csb"))));
    Ref<Node> root = layout::createNode("a.csb");
    ASSERT_TRUE(root);
    // A limit on the depth alone would hardly do: each file names at least two others, so ten
    // levels would already give more than 2^10 = 1024 nodes.
    EXPECT_LT(countNodes(root), 1000);
    EXPECT_TRUE(captured.contains("names itself"));
}

TEST_F(LayoutLoader, DamagedFilesGiveNullAndOneLine) {
    const std::string good = pack(with(record("panel", "p"), record("text", "t")));
    // Too short for a layout, four letters with nothing behind them, offsets of all zeros and all
    // ones, a good file cut in half, and a good file without its first four bytes, where
    // FlatBuffers keeps the offset of the root.
    const std::string cases[] = {"x",
                                 "SCRN",
                                 std::string(64, '\0'),
                                 std::string(64, '\xff'),
                                 good.substr(0, good.size() / 2),
                                 good.substr(4)};
    int i = 0;
    for (const std::string& bytes : cases) {
        const std::string name = "bad" + std::to_string(i++) + ".csb";
        folder.put(name, bytes);
        EXPECT_FALSE(layout::createNode(name));
        // The counter has already moved on, so it equals the number of files tried so far: one
        // line for each.
        EXPECT_EQ(captured.lines().size(), static_cast<size_t>(i));
        EXPECT_TRUE(captured.contains(name));
    }
}

// Screens with bytes changed, cut off or repeated: any result will do, as long as nothing outside
// the file is read. LAYOUT_FUZZ_SECONDS=300 looks longer, with another seed each time.
TEST(Layouts, SurviveAnyDamage) {
    files::setAssetRoot(CONTENT_DIR);
    std::vector<std::vector<uint8_t>> screens;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(CONTENT_DIR))
        if (entry.path().extension() == ".csb")
            screens.push_back(files::readBytes(entry.path().string()));
    // Without any screens the loop below would have nothing to pick from.
    ASSERT_FALSE(screens.empty());

    const char* seconds = std::getenv("LAYOUT_FUZZ_SECONDS");
    // A fixed seed makes the ordinary run the same each time, so a failure can be repeated.
    std::mt19937 chance(seconds ? std::random_device()() : 7);
    // Gives a number from 0 to limit - 1, and 0 for a limit of 0, where the remainder would be
    // undefined.
    const auto below = [&chance](size_t limit) { return limit ? chance() % limit : 0; };
    const auto end =
        std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 0);
    log::Capture quiet;
    int built = 0;
    // At least 2000 rounds. Without the variable the end is already past by then, so it stops
    // there; with it, rounds go on until the time is up.
    for (int i = 0; i < 2000 || std::chrono::steady_clock::now() < end; ++i) {
        // A copy, so that damage does not pile up in the screens from round to round.
        std::vector<uint8_t> bytes = screens[below(screens.size())];
        // One to six changes. Each picks its place by the current size, so one that follows a cut
        // stays inside what is left.
        for (size_t n = 1 + below(6); n > 0; --n) {
            const size_t at = below(bytes.size());
            switch (below(5)) {
                case 0:
                    bytes[at] = static_cast<uint8_t>(chance());
                    break;
                case 1:
                    bytes[at] ^= static_cast<uint8_t>(1 << below(8));
                    break;
                case 2:
                    bytes[at] = below(2) ? 0xff : 0;
                    break;
                case 3:
                    // Adds 4 or, with 4 - 8, takes 4 away, which nudges an offset to a
                    // neighbouring field. The byte wraps round: 2 - 4 becomes 254.
                    bytes[at] = static_cast<uint8_t>(bytes[at] + 4 - 8 * below(2));
                    break;
                default:
                    // Cuts the file in one of four such cases, about one change in twenty, and
                    // leaves more than 8 bytes; otherwise this change does nothing.
                    if (below(4) == 0 && at > 8) bytes.resize(at);
                    break;
            }
        }
        // Written before the load, and closed at the end of the statement, so that after a crash
        // last.csb holds the very bytes that caused it.
        if (seconds)
            std::ofstream("last.csb", std::ios::binary)
                .write(reinterpret_cast<const char*>(bytes.data()),
                       static_cast<std::streamsize>(bytes.size()));
        if (layout::createNode(bytes)) ++built;
        // Frees the nodes of this round; over many thousand rounds they would otherwise pile up.
        pool::drain();
    }
    // Some damaged screens must still build. If all were turned away at the door, the code that
    // makes the nodes would never have been tried.
    EXPECT_GT(built, 0);
}

// Every screen of the content set, with the nodes that the game's code looks for.
TEST(Layouts, HoldWhatTheGameLooksFor) {
    struct Case {
        std::string path;
        std::vector<std::string> nodes;  // name, or parent>child; a kind after ":"
    };
    const Case cases[] = {
        {"login/layer_login",
         {"root", "btn_platform:button", "btn_facebook:button", "btn_guest:button", "line:image",
          "lb_title:text"}},
        {"csb/popup/layer_popup",
         {"root:panel", "area>bg:image", "bg>bg_3:image", "bg>title", "bg>label_title:text",
          "bg>txtfield_body:textfield", "bg>label_value_2:text", "bg>btn_close:button",
          "bg>btn_ok:panel", "bg>btn_cancel:panel"}},
        {"csb/popup/simple_layer_popup",
         {"root:panel",
          "area>bg:image",
          "area>main",
          "area>icon_main:sprite",
          "area>label_title:text",
          "area>bg_content",
          "bg_content>label_title:text",
          "bg_content>line",
          "bg_content>label_tip:text",
          "bg_content>content",
          "bg_content>scrollview:scrollview",
          "btn_left:button",
          "btn_left>label_value:text",
          "btn_left>img:image",
          "btn_middle:button",
          "btn_middle>label_value:text",
          "btn_middle>img:image",
          "btn_right:button",
          "btn_right>label_value:text",
          "btn_right>img:image"}},
        {"csb/popup/service/popup_service",
         {"root:panel", "area>bg:image", "area>bg_popup", "label_title:text", "label_value:text",
          "scrollview:scrollview", "btn_ok", "btn_cancel"}},
        {"csb/popup/network/network_error",
         {"root:panel", "area>bg:image", "area>bg_noti:panel", "bg_noti>label_value:text",
          "area>label_connecting:text", "area>btn_retry:button", "btn_retry>lb_text:text"}},
        {"csb/popup/network/server_error",
         {"root:panel", "area>bg:image", "area>bg_noti:panel", "bg_noti>label_value:text",
          "area>btn_close:button", "btn_close>lb_text:text"}},
        {"csb/popup/network/maintenance",
         {"root", "root>icon_maintenance", "root>bg_noti", "label_value:text", "label_timer:text",
          "label_timer>icon_time", "root>label_sub_value:text", "root>btn_ok:button",
          "btn_ok>lb_text:text", "root>btn_link:button", "btn_link>lb_text:text"}},
        {"csb/menu/option/content/language/popup_language",
         {"root:panel", "area>bg:image", "area>label_title:text", "area>btn_ok:button",
          "btn_ok>lb_text:text", "check_0>button_check:button", "check_0>check:checkbox",
          "check_0>txt_language:text", "check_1", "check_6", "check_7", "check_8"}},
        {"csb/notice/layer_noti", {"root:panel", "root>label_value:text"}},
        {"csb/notice/container_icon_tip",
         {"root:panel", "root>bg:image", "bg>container_title:panel",
          "container_title>img_icon:image", "container_title>label_value:text"}},
        {"csb/notice/node_tip_viewer",
         {"bg_panel:panel", "bg_panel>cliping:panel", "cliping>label:text"}},
    };
    // The casts also accept derived classes, so an entry asks for what the game can do with the
    // node and not for its exact type.
    const std::map<std::string, std::function<bool(Node*)>> kinds = {
        {"panel", [](Node* n) { return dynamic_cast<Panel*>(n) != nullptr; }},
        {"button", [](Node* n) { return dynamic_cast<Button*>(n) != nullptr; }},
        {"image", [](Node* n) { return dynamic_cast<ImageView*>(n) != nullptr; }},
        {"text", [](Node* n) { return dynamic_cast<Text*>(n) != nullptr; }},
        {"textfield", [](Node* n) { return dynamic_cast<TextField*>(n) != nullptr; }},
        {"checkbox", [](Node* n) { return dynamic_cast<CheckBox*>(n) != nullptr; }},
        {"scrollview", [](Node* n) { return dynamic_cast<ScrollView*>(n) != nullptr; }},
        {"sprite", [](Node* n) { return dynamic_cast<Sprite*>(n) != nullptr; }},
    };
    files::setAssetRoot(CONTENT_DIR);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.path);
        // For example, "login/layer_login" becomes "res/dev/login/layer_login.csb" under the
        // content folder.
        Ref<Node> root = layout::createNode("res/dev/" + c.path + ".csb");
        ASSERT_TRUE(root);
        for (const std::string& entry : c.nodes) {
            // "bg>bg_3:image" is split into the kind "image" and the path "bg>bg_3". Without a
            // colon the kind is empty and any node will do.
            const std::string kind =
                entry.find(':') == std::string::npos ? "" : entry.substr(entry.find(':') + 1);
            std::string path = entry.substr(0, entry.find(':'));
            Node* node = root;
            // Goes down one name at a time. For "bg>bg_3" it finds "bg" under the root, cuts the
            // path to "bg_3", then searches below "bg" and stops, as no ">" is left. A name that
            // isn't found ends the loop with null. Searching from the parent keeps apart names
            // that occur twice, such as the two label_title in simple_layer_popup.
            for (size_t cut = 0; node && cut != std::string::npos;) {
                cut = path.find('>');
                node = node->find(path.substr(0, cut));
                if (cut != std::string::npos) path = path.substr(cut + 1);
            }
            ASSERT_TRUE(node) << entry;
            // A kind that is not in the map makes at() throw, so a slip in the list above fails
            // the test and does not pass unseen.
            EXPECT_TRUE(kind.empty() || kinds.at(kind)(node)) << entry;
        }
    }
}
