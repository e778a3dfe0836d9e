#pragma once

#include <string>

/// A device that has never seen the game: while it lives, all that the game writes goes to a folder that ends with it.
class TrialDevice {
public:
    explicit TrialDevice(bool showsStory);
    ~TrialDevice();
    TrialDevice(const TrialDevice&) = delete;
    TrialDevice& operator=(const TrialDevice&) = delete;

private:
    std::string m_folder;
};
