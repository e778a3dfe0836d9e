/*
 * Gives the game an empty temporary folder for its files and settings, and removes that folder on
 * destruction.
 */
#include "player/TrialDevice.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/device/Files.h"
#include "engine/device/UserDefaults.h"

TrialDevice::TrialDevice(bool showsStory) : m_folder(std::filesystem::temp_directory_path() / "walled-city-trial-XXXXXX") {
    // `mkdtemp` replaces the X's in the string itself, so `m_folder` holds the folder's real name
    // afterwards.
    if (!mkdtemp(m_folder.data())) {
        std::perror(m_folder.c_str());
        std::exit(1);
    }
    engine::Files::shared()->setWritablePath(m_folder);
    engine::UserDefaults::sharedUserDefault()->reload();
    engine::UserDefaults::sharedUserDefault()->setBoolForKey("played_open_view", !showsStory);
}

TrialDevice::~TrialDevice() {
    std::error_code ignored;
    std::filesystem::remove_all(m_folder, ignored);
}
