#pragma once

#include <map>
#include <mutex>
#include <string>

namespace engine {

/// Settings that outlive the process, kept as text, so that any reader reads what any writer wrote.
/// The file is readable by its owner only, and written on `flush`.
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
    /// Writes what has changed, and waits for the disk: where a frame must not, a worker may call it. False when the file
    /// cannot be written; what was set stays.
    bool flush();
    /// Forgets everything in memory and reads the file of the present writable folder anew.
    void reload();

private:
    UserDefaults();
    mutable std::mutex m_mutex;
    std::map<std::string, std::string> m_values;
    bool m_changed = false;
    std::mutex m_fileMutex;
};

}
