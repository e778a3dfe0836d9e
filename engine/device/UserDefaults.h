#pragma once

#include <map>
#include <mutex>
#include <string>

namespace engine {

/// Settings of the game, which are stored in a file when `flush` is called. Values are stored as text, so a value of one type can be read
/// as another. The file can be read only by its owner.
class UserDefaults {
public:
    static UserDefaults* sharedUserDefault();

    std::string getStringForKey(const std::string& key, const std::string& otherwise = "") const;
    int getIntegerForKey(const std::string& key, int otherwise = 0) const;
    double getDoubleForKey(const std::string& key, double otherwise = 0) const;
    float getFloatForKey(const std::string& key, float otherwise = 0) const;
    bool getBoolForKey(const std::string& key, bool otherwise = false) const;
    void setStringForKey(const std::string& key, const std::string& value);
    void setIntegerForKey(const std::string& key, int value);
    void setDoubleForKey(const std::string& key, double value);
    void setFloatForKey(const std::string& key, float value);
    void setBoolForKey(const std::string& key, bool value);
    bool hasKey(const std::string& key) const;
    void removeKey(const std::string& key);
    /// Writes the settings to the file if a value has changed, and waits for the disk. A worker thread may call this, so that no frame has
    /// to wait. Returns false if the file cannot be written; the values in memory remain.
    bool flush();
    /// Discards all values in memory and reads the file of the current writable folder.
    void reload();

private:
    UserDefaults();
    mutable std::mutex m_mutex;
    std::map<std::string, std::string> m_values;
    bool m_changed = false;
    std::mutex m_fileMutex;
};

}
