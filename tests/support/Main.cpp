#include <gmock/gmock.h>

#include <filesystem>

// Only some programs have these parts.
[[gnu::weak]] void endEngine();
[[gnu::weak]] void endGame();

namespace {

// No test finds what another one left in the objects that all share.
class Anew : public testing::EmptyTestEventListener {
    static void begin() {
        if (endEngine) endEngine();
        if (endGame) endGame();
    }
    void OnTestProgramStart(const testing::UnitTest&) override { begin(); }
    void OnTestEnd(const testing::TestInfo&) override { begin(); }
};

}  // namespace

// Tests find what the build made by paths from its own folder, wherever they are started.
int main(int count, char** arguments) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    std::filesystem::current_path(program.parent_path().parent_path() / "tests");
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new Anew());
    return RUN_ALL_TESTS();
}
