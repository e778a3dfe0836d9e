#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "Classes/view/guiExt/DoubleTapGuard.h"

/// Runs the tests with a data folder of their own, so that they never touch a saved game.
int main(int argc, char** argv) {
    std::string folder = std::filesystem::temp_directory_path() / "walled-city-test-XXXXXX";
    if (!mkdtemp(folder.data())) return 1;
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    // Tests tap faster than a player, so the guard against double taps is off.
    game::DoubleTapGuard::seconds = 0;
    testing::InitGoogleMock(&argc, argv);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
