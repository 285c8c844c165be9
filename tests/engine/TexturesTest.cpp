/*
 * Writes small pictures and plist sheets into a folder that serves as the asset root, then loads
 * them through the frame and texture caches. A sheet is a plist of named rectangles, and its
 * picture is the png of the same path and name. The cases follow what stays in the caches when
 * frames, sheets or textures are removed, what living sprites keep, and how damaged input is
 * refused.
 */
#include "engine/draw/Textures.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "support/Folder.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

// Gives one entry of a sheet: the name as key, then a dict with the rectangle in pixels.
std::string frame(const std::string& name, int x, int y, int width, int height) {
    auto number = [](const char* key, int value) {
        return std::string("<key>") + key + "</key><integer>" + std::to_string(value) +
               "</integer>";
    };
    return "<key>" + name + "</key><dict>" + number("x", x) + number("y", y) +
           number("width", width) + number("height", height) + "</dict>";
}

std::string sheet(const std::string& frames) {
    return "<plist version=\"1.0\"><dict><key>frames</key><dict>" + frames +
           "</dict></dict></plist>";
}

// A sheet "ui/flag.plist" with the frames "red" (4 x 8) and "green" (4 x 4).
class Sheets : public testing::Test {
protected:
    void SetUp() override {
        files::setAssetRoot(folder.path());
        folder.put("ui/flag.png", pictures::flag());
        // The plist names no picture, so "ui/flag.png" has to be found by the sheet's own path.
        folder.put("ui/flag.plist", sheet(frame("red", 0, 0, 4, 8) + frame("green", 4, 0, 4, 4)));
    }
    Folder folder;
    FrameCache& frames = FrameCache::instance();
};

}  // namespace

TEST_F(Sheets, GiveTheirFramesByName) {
    ASSERT_TRUE(frames.addSheet("ui/flag.plist"));
    EXPECT_EQ(frames.get("red")->size(), Size(4, 8));
    EXPECT_EQ(frames.get("blue"), nullptr);
    EXPECT_NE(TextureCache::instance().get("ui/flag.png"), nullptr);
}

// Layouts list sheets that nobody counts, and scenes drop what is unused: a sheet that has lost a
// frame must be read again when it is added, a whole one must not.
TEST_F(Sheets, ArePresentOnlyWhileAllTheirFramesAre) {
    frames.addSheet("ui/flag.plist");
    const Ref<SpriteFrame> red = frames.get("red");
    frames.addSheet("ui/flag.plist");
    // The same object as before shows that adding a whole sheet again did not read it anew.
    EXPECT_EQ(frames.get("red"), red.get());

    frames.remove("green");
    EXPECT_FALSE(frames.hasSheet("ui/flag.plist"));
    EXPECT_NE(frames.get("red"), nullptr);
    frames.addSheet("ui/flag.plist");
    EXPECT_NE(frames.get("green"), nullptr);

    // References still waiting in the pool would count as use, so they have to go before
    // removeUnused().
    pool::drain();
    frames.removeUnused();
    EXPECT_EQ(frames.get("red"), nullptr);
    EXPECT_FALSE(frames.hasSheet("ui/flag.plist"));
}

// Removing a sheet goes by the names it brought: "red" goes although "green" is already missing,
// while "other" stays, even though it was added with the same frame object.
TEST_F(Sheets, LeaveWithWhatIsLeftOfThem) {
    frames.addSheet("ui/flag.plist");
    frames.add("other", frames.get("red"));
    frames.remove("green");
    frames.removeSheet("ui/flag.plist");
    EXPECT_EQ(frames.get("red"), nullptr);
    EXPECT_NE(frames.get("other"), nullptr);
}

// The sprite holds its frame and the frame its texture, so emptying both caches takes away the
// names but not the objects. Removing a name that was never loaded does nothing.
TEST_F(Sheets, RemovingPicturesNeverHurtsLivingSprites) {
    frames.addSheet("ui/flag.plist");
    const Ref<Sprite> sprite = Sprite::createWithFrame("red");
    frames.removeAll();
    TextureCache::instance().remove("ui/flag.png");
    TextureCache::instance().remove("never loaded");
    pool::drain();
    EXPECT_EQ(sprite->frame()->texture()->sizeInPixels(), Size(12, 8));
    EXPECT_EQ(sprite->size(), Size(4, 8));
}

TEST_F(Sheets, WhenDamagedAreRefusedWithALineInTheLog) {
    const std::string whole = pictures::flag();
    std::string changed = whole;
    // Flips a single bit; the length stays right, so only the content can give the damage away.
    changed[45] ^= 1;
    const std::pair<const char*, std::string> cases[] = {
        {"cut.png", whole.substr(0, whole.size() - 20)},
        {"changed.png", changed},
        {"start.png", whole.substr(0, 9)},
        {"text.png", "no picture at all"},
        {"empty.png", ""},
    };
    log::Capture log;
    for (const auto& [name, content] : cases) {
        folder.put(name, content);
        EXPECT_EQ(TextureCache::instance().load(name), nullptr) << name;
        EXPECT_TRUE(log.contains(name)) << name;
        // A sprite is made even without its picture. It has no size, so callers need no null check
        // here.
        EXPECT_EQ(Sprite::create(name)->size(), Size()) << name;
    }

    // A frame outside its picture is left out, the others stay.
    folder.put("ui/flag.plist", sheet(frame("red", 0, 0, 4, 8) + frame("far", 9, 0, 4, 8) +
                                      frame("below", 0, -1, 4, 4)));
    EXPECT_TRUE(frames.addSheet("ui/flag.plist"));
    EXPECT_NE(frames.get("red"), nullptr);
    EXPECT_EQ(frames.get("far"), nullptr);
    EXPECT_EQ(frames.get("below"), nullptr);
    EXPECT_TRUE(log.contains("far"));

    folder.put("ui/lone.plist", sheet(frame("lone", 0, 0, 1, 1)));
    // There is no "ui/lone.png", so the sheet is refused as a whole and leaves no frame behind.
    EXPECT_FALSE(frames.addSheet("ui/lone.plist"));
    EXPECT_EQ(frames.get("lone"), nullptr);
}
