/*
 * Keeps settings as text in a map and stores them as one JSON object in the writable folder. The
 * typed getters and setters convert to and from text and go through the string versions, which
 * lock the map. `flush` writes the map only if `m_changed` is set, and `reload` replaces it with
 * the contents of the file. Where both mutexes are needed, `m_fileMutex` is locked first; the
 * opposite order could deadlock.
 */
#include "engine/device/UserDefaults.h"

#include "engine/base/Values.h"
#include "engine/device/Files.h"
#include "engine/device/Json.h"
#include "engine/device/Log.h"

namespace engine {

namespace {
std::string filePath() { return Files::shared()->getWritablePath() + "settings.json"; }
}

UserDefaults* UserDefaults::sharedUserDefault() {
    static auto* instance = new UserDefaults;
    return instance;
}

UserDefaults::UserDefaults() { reload(); }

std::string UserDefaults::getStringForKey(const std::string& key, const std::string& otherwise) const {
    std::lock_guard<std::mutex> lock(m_mutex);
    auto found = m_values.find(key);
    return found == m_values.end() ? otherwise : found->second;
}

int UserDefaults::getIntegerForKey(const std::string& key, int otherwise) const {
    return text::toInt(getStringForKey(key, std::to_string(otherwise)));
}

double UserDefaults::getDoubleForKey(const std::string& key, double otherwise) const {
    // The default is returned as it is, without a detour through text that could round it.
    return hasKey(key) ? text::toDouble(getStringForKey(key)) : otherwise;
}

float UserDefaults::getFloatForKey(const std::string& key, float otherwise) const {
    return static_cast<float>(getDoubleForKey(key, otherwise));
}

bool UserDefaults::getBoolForKey(const std::string& key, bool otherwise) const {
    return text::toBool(getStringForKey(key, otherwise ? "1" : "0"));
}

void UserDefaults::setStringForKey(const std::string& key, const std::string& value) {
    std::lock_guard<std::mutex> lock(m_mutex);
    // A new key starts with an empty text. Setting it to "" changes no text, so `isNew` has to
    // mark the change.
    const auto [entry, isNew] = m_values.try_emplace(key);
    m_changed |= isNew || entry->second != value;
    entry->second = value;
}

void UserDefaults::setIntegerForKey(const std::string& key, int value) { setStringForKey(key, std::to_string(value)); }
// Seventeen significant digits bring a finite double back exactly, and nine do so for a float. The
// double 0.1 is stored as 0.10000000000000001.
void UserDefaults::setDoubleForKey(const std::string& key, double value) { setStringForKey(key, text::format("%.17g", value)); }
void UserDefaults::setFloatForKey(const std::string& key, float value) {
    setStringForKey(key, text::format("%.9g", static_cast<double>(value)));
}
void UserDefaults::setBoolForKey(const std::string& key, bool value) { setStringForKey(key, value ? "1" : "0"); }

bool UserDefaults::hasKey(const std::string& key) const {
    std::lock_guard<std::mutex> lock(m_mutex);
    return m_values.count(key) != 0;
}

void UserDefaults::removeKey(const std::string& key) {
    std::lock_guard<std::mutex> lock(m_mutex);
    m_changed |= m_values.erase(key) != 0;
}

bool UserDefaults::flush() {
    // Writing has its own mutex, so that readers of values do not wait for the disk. The values are copied while this mutex is locked, so
    // the last writer always writes the newest values.
    std::lock_guard<std::mutex> writing(m_fileMutex);
    std::string lines;
    {
        std::lock_guard<std::mutex> lock(m_mutex);
        // The mark is cleared together with the copy. A value set while the file is being written
        // marks a change again, so the next call writes it.
        if (!std::exchange(m_changed, false)) return true;
        // The first entry opens the object and later ones add a comma. Without entries the text
        // stays empty, and "{}" is written below.
        for (auto& entry : m_values) lines += (lines.empty() ? "{\n" : ",\n") + Json::quote(entry.first) + ": " + Json::quote(entry.second);
    }
    Files::shared()->createDirectory(Files::shared()->getWritablePath());
    if (Files::shared()->write(filePath(), lines.empty() ? "{}\n" : lines + "\n}\n")) return true;
    std::lock_guard<std::mutex> lock(m_mutex);
    // The mark is set again, so that the next call retries.
    m_changed = true;
    return false;
}

/// Reads the values from the file. A damaged file is renamed to end in ".damaged", and there are no values then.
void UserDefaults::reload() {
    std::lock_guard<std::mutex> writing(m_fileMutex);
    const std::string path = filePath(), aside = path + ".damaged";
    Files::shared()->removeDrafts(path);
    std::string contents;
    const bool isThere = Files::shared()->read(path, contents);
    const Json values = Json::parse(contents, path);
    if (isThere && !values.isObject()) {
        Files::shared()->renameFile(path, aside);
        log::error("The settings file is damaged. It is kept as %s, and the settings start empty.", aside.c_str());
    }
    std::lock_guard<std::mutex> lock(m_mutex);
    // Unsaved changes are dropped with the old values, so `flush` writes nothing until a value
    // changes again.
    m_changed = false;
    m_values.clear();
    for (const Json& value : values) m_values[value.name()] = value.text();
}

}
