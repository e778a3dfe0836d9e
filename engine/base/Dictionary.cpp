/*
 * Implements a map that remembers insertion order. `m_entries` holds the entries in order, and
 * `m_index` maps each live key to its position there. Removal only marks an entry as gone, so
 * other positions stay valid, until `compact` closes the gaps and updates the index. Loops over
 * `m_entries` must therefore skip entries that are gone, and the count comes from `m_index`.
 */
#include "engine/base/Dictionary.h"

#include "engine/base/Array.h"
#include "engine/base/Values.h"

namespace engine {

Dictionary* Dictionary::create() { return static_cast<Dictionary*>((new Dictionary)->autorelease()); }

Dictionary* Dictionary::createWithDictionary(const Dictionary* other) {
    Dictionary* dictionary = create();
    if (!other) return dictionary;
    // Goes through the entries in order, so the copy keeps the order but not the gaps. The objects
    // are shared.
    for (const Entry& entry : other->m_entries)
        if (!entry.gone) dictionary->setObject(entry.object, entry.key);
    return dictionary;
}

Object* Dictionary::objectForKey(const std::string& key) const {
    auto found = m_index.find(key);
    return found == m_index.end() ? nullptr : m_entries[found->second].object.get();
}

// Defined here because the cast needs the full `Array` class, which the header only declares.
Array* Dictionary::arrayForKey(const std::string& key) const { return get<Array>(key); }

std::string Dictionary::stringForKey(const std::string& key) const {
    Value* value = get<Value>(key);
    return value ? value->stringValue() : "";
}

int Dictionary::intForKey(const std::string& key) const {
    Value* value = get<Value>(key);
    return value ? value->intValue() : 0;
}

std::int64_t Dictionary::longForKey(const std::string& key) const {
    Value* value = get<Value>(key);
    return value ? value->longValue() : 0;
}

double Dictionary::doubleForKey(const std::string& key) const {
    Value* value = get<Value>(key);
    return value ? value->doubleValue() : 0;
}

bool Dictionary::boolForKey(const std::string& key) const {
    Value* value = get<Value>(key);
    return value && value->boolValue();
}

void Dictionary::setObject(Object* object, const std::string& key) {
    // For a new key, one lookup both tests for it and records the position that the next line
    // fills. If the key exists, `try_emplace` changes nothing and the code below replaces the
    // entry. Null is tested first so that it never enters the index.
    if (object && m_index.try_emplace(key, m_entries.size()).second) {
        m_entries.push_back({key, object});
        return;
    }
    Ref<Object> arriving = object;  // keeps the object alive: the removal below may release the last other reference
    // A copy, because `key` may refer to text owned by the object that the removal releases.
    std::string name = key;
    removeObjectForKey(name);
    if (!object) return;
    // The size must be read after the removal, which may have compacted the entries.
    m_index[name] = m_entries.size();
    m_entries.push_back({std::move(name), std::move(arriving)});
}

void Dictionary::setString(const std::string& value, const std::string& key) { setObject(adopt<Object>(new String(value)), key); }
void Dictionary::setInteger(std::int64_t value, const std::string& key) { setObject(adopt<Object>(new Integer(value)), key); }
void Dictionary::setBool(bool value, const std::string& key) { setObject(adopt<Object>(new Boolean(value)), key); }

void Dictionary::removeObjectForKey(const std::string& key) {
    auto found = m_index.find(key);
    if (found == m_index.end()) return;
    Entry& entry = m_entries[found->second];
    Ref<Object> last = std::move(entry.object);  // released last: its destructor may read this dictionary
    entry.gone = true;
    m_index.erase(found);
    // Compacts once more than half of over 16 entries are gone, which spreads the cost over many
    // removals. With 17 entries, the ninth removal leaves 8 keys and triggers it, as 17 > 16.
    // `entry` must not be used afterwards, since its slot may hold another entry.
    if (m_entries.size() > 16 && m_entries.size() > 2 * m_index.size()) compact();
}

void Dictionary::removeAllObjects() {
    std::vector<Entry> last;
    last.swap(m_entries);
    // The index is cleared before `last` releases the objects, so their destructors find an empty
    // dictionary.
    m_index.clear();
}

void Dictionary::compact() {
    std::size_t kept = 0;
    for (Entry& entry : m_entries) {
        if (entry.gone) continue;
        // The key must be read before the move below empties it.
        m_index[entry.key] = kept;
        // Live entries move towards the front, into slots already passed, so none is overwritten.
        // With a, a gone entry and c, c moves to position 1 and the size becomes 2. An entry
        // already in place is skipped, as moving it onto itself could lose its contents.
        if (&m_entries[kept] != &entry) m_entries[kept] = std::move(entry);
        ++kept;
    }
    m_entries.resize(kept);
}

std::vector<std::string> Dictionary::keys() const {
    std::vector<std::string> keys;
    keys.reserve(m_index.size());
    for (const Entry& entry : m_entries)
        if (!entry.gone) keys.push_back(entry.key);
    return keys;
}

}
