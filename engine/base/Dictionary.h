#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

class Array;
class Value;

/// Map from text or whole-number keys to objects. Iteration follows insertion order; storing another object under a key moves the key to
/// the end.
///
/// For a missing key, the functions return null, "", 0 or false.
class Dictionary : public Object {
public:
    static Dictionary* create();
    static Dictionary* createWithDictionary(const Dictionary* other);

    unsigned count() const { return static_cast<unsigned>(m_index.size()); }
    bool has(const std::string& key) const { return m_index.count(key) != 0; }
    bool has(std::int64_t key) const { return has(std::to_string(key)); }

    Object* objectForKey(const std::string& key) const;
    Object* objectForKey(std::int64_t key) const { return objectForKey(std::to_string(key)); }
    /// Returns the entry as a T; null if it is missing or of another class.
    template <class T>
    T* get(const std::string& key) const {
        return dynamic_cast<T*>(objectForKey(key));
    }
    Dictionary* dictForKey(const std::string& key) const { return get<Dictionary>(key); }
    Array* arrayForKey(const std::string& key) const;

    std::string stringForKey(const std::string& key) const;
    std::string stringForKey(std::int64_t key) const { return stringForKey(std::to_string(key)); }
    int intForKey(const std::string& key) const;
    std::int64_t longForKey(const std::string& key) const;
    double doubleForKey(const std::string& key) const;
    float floatForKey(const std::string& key) const { return static_cast<float>(doubleForKey(key)); }
    bool boolForKey(const std::string& key) const;

    /// Stores an object under a key. Null removes the key.
    void setObject(Object* object, const std::string& key);
    void setObject(Object* object, std::int64_t key) { setObject(object, std::to_string(key)); }
    /// `setString`, `setInteger` and `setBool` store a plain value, boxed in an object.
    void setString(const std::string& value, const std::string& key);
    void setInteger(std::int64_t value, const std::string& key);
    void setBool(bool value, const std::string& key);
    void removeObjectForKey(const std::string& key);
    void removeObjectForKey(std::int64_t key) { removeObjectForKey(std::to_string(key)); }
    void removeAllObjects();

    /// Returns a copy of the keys, in order, so that a loop over them may change the dictionary.
    std::vector<std::string> keys() const;

private:
    struct Entry {
        std::string key;
        Ref<Object> object;
        bool gone = false;
    };
    std::vector<Entry> m_entries;
    std::unordered_map<std::string, std::size_t> m_index;
    void compact();
};

}
