#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/JsonReader.h"
#include "engine/base/Text.h"
#include "engine/net/HttpClient.h"
#include "ui/Screen.h"

// A row of a tool's list. Its number of buttons decides how it looks.
struct ToolRow {
    struct Button {
        std::string title;
        std::function<void()> tap = {};  // none: it looks disabled
    };
    std::string name = {};  // a play finds the row by it
    std::string text = {};
    std::string icon = {};
    std::vector<Button> buttons = {};
    engine::Color3 color = {255, 255, 255};  // of the text
    std::function<void()> chosen = {};       // a tap on the row itself
};

// The base of our own tools: pages over the running game, which only a desk opens. A tool is a
// title, a layout file in "res/a_debug/", and rows that tell what there is and what can be done
// with it.
//
//   void DebugArtifact::fill() {
//       rows("data_list", artifacts->items(), [this](const DB::TItemData* item) {
//           return ToolRow{std::to_string(item->Id), describe(*item), item->Icon,
//                          {{"+유물", [=, this] { artifacts->addCopies(item->Id, 100), refresh();
//                          }}}};
//       });
//   }
//
// Closing the menu closes the tools that it opened.
class DebugLayer : public Screen {
public:
    void onEnter() override;
    void close();      // its "btn_close"
    void closeMenu();  // with all that it opened

protected:
    // For a tool's `init`: the layout's name, such as "debug_artifact".
    bool load(const std::string& layout, const char* title);

    // Fills a list with a row for each record, and again when it is called again. `describe` makes
    // a ToolRow of a record, now and at each `refresh`.
    template <class Records, class Describe>
    void rows(std::string_view list, const Records& records, Describe describe) {
        std::vector<Row> rows;
        for (const auto& record : records)
            rows.push_back({[record, describe] { return describe(record); }, {}, nullptr});
        showRows(part<engine::ListView>(list), std::move(rows));
    }
    // Describes every row anew, in place: a pressed button lives on.
    void refresh();

    // Boxes of which one at most is chosen: "check_0" and on, or others by their names. The chosen
    // one stays so when it is touched again.
    using Chosen = std::function<void(engine::CheckBox*)>;
    void choices(int count, Chosen chosen);
    void choices(const std::vector<std::string>& names, Chosen chosen);
    void clearChoices();

    // A field to type into, at the place and in the size of its ground in the layout.
    engine::TextField* field(std::string_view ground, std::string_view text = "");

    void everySecond(std::function<void()> call);
    static std::string grouped(std::string digits);  // 1234567 as 1,234,567

    // For the answers of servers that are none of the game's own. `onResponse` reads them in
    // `response_`, which keeps what it had when nothing of use has come.
    void onHttpRequestCompleted(const engine::HttpResponse& response);
    virtual void onResponse() {}
    JsonDocument response_{""};

private:
    struct Row {
        std::function<ToolRow()> describe;  // only for `refresh`: the record may have gone since
        std::function<void()> chosen;
        engine::Weak<engine::Node> node;
    };
    struct List {
        engine::ListView* view;
        std::vector<Row> rows;
    };
    void showRows(engine::ListView* view, std::vector<Row> rows);
    static engine::Node* makeRow(const ToolRow& row);
    static void write(engine::Node* node, const ToolRow& row);

    std::vector<List> lists_;
    std::vector<engine::CheckBox*> choices_;
};
