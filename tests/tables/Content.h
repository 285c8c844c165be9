#pragma once

#include <gtest/gtest.h>

#include "data/DataHelper.h"
#include "engine/files/Settings.h"
#include "support/Folder.h"
#include "support/Frames.h"
#include "support/GameContent.h"

// The game's tables, filled from the content set, for a player whom no server knows.
class Content : public testing::Test {
protected:
    void SetUp() override {
        engine::clock::startStepped(1'741'341'600);
        ASSERT_TRUE(openGameContent(CONTENT_DIR, folder_.path()));
        changeContent(folder_ / "gamedata.db");
        ASSERT_TRUE(DB::DataHelper::getInstance()->initialize(nullptr));
    }
    // Before the tables read it.
    virtual void changeContent(const std::string& file) { (void)file; }

    static JsonDocument json(const char* text) { return JsonDocument(text); }
    // Asks for something that answers later.
    static void* ask(DB::UnitData::Type table, const char* operation, engine::ValueMap arguments) {
        void* answer = nullptr;
        bool isHere = false;
        DB::table(table)->callbackData(operation, &arguments, [&](void* given) {
            answer = given;
            isHere = true;
        });
        EXPECT_TRUE(frames::until([&] { return isHere; })) << operation;
        return answer;
    }

    Folder folder_;
};
