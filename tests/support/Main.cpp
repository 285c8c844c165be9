#include <gmock/gmock.h>

#include <filesystem>

// Tests find what the build made by paths from its own folder, wherever they are started.
int main(int count, char** arguments) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    std::filesystem::current_path(program.parent_path().parent_path() / "tests");
    testing::InitGoogleMock(&count, arguments);
    return RUN_ALL_TESTS();
}
