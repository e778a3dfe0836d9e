#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "Classes/view/guiExt/DoubleTapGuard.h"

/// Every test program writes into a folder of its own, never into a player's.
int main(int argc, char** argv) {
    std::string folder = std::filesystem::temp_directory_path() / "walled-city-test-XXXXXX";
    if (!mkdtemp(folder.data())) return 1;
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    // Tests tap faster than any finger.
    game::DoubleTapGuard::seconds = 0;
    testing::InitGoogleMock(&argc, argv);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
