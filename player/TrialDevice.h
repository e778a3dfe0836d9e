#pragma once

#include <string>

/// Simulates a device on which the game has never run: while this object exists, the game writes its files to a temporary folder,
/// which the destructor deletes.
class TrialDevice {
public:
    explicit TrialDevice(bool showsStory);
    ~TrialDevice();
    TrialDevice(const TrialDevice&) = delete;
    TrialDevice& operator=(const TrialDevice&) = delete;

private:
    std::string m_folder;
};
