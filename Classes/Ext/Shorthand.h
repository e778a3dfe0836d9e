#pragma once

// Short functions for what nearly every file of the game does: access the model, post notifications, and fill or read dictionaries.

#include <cstdint>
#include <initializer_list>
#include <string>
#include <type_traits>

#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/engine.h"

namespace game {

class GlobalData;

/// Returns the game's model, of which there is only one.
GlobalData* data();
/// Returns the server's time in seconds.
int now();
constexpr int secondsPerDay = 86400;
/// Returns the size of the window in points. The width is always 640.
Size windowSize();
/// Returns the settings that are stored on the device.
UserDefaults* defaults();
/// Returns the engine's scheduler. Its timers also run for plain objects, and for nodes that are not on stage.
Scheduler* scheduler();
/// Returns the notification center, which informs screens of changes.
CCSafeNotificationCenter* news();
void post(const std::string& name, Object* object = nullptr);
/// Posts these notifications in this order, without an object.
void postAll(std::initializer_list<const char*> names);

/// An entry of a dictionary. Numbers are stored as decimal text, `true` as "1", and `false` as "0".
struct Field {
    template <class T>
    Field(std::string key, const T& value) : key(std::move(key)) {
        if constexpr (std::is_convertible_v<T, Object*>)
            object = value;
        else if constexpr (std::is_arithmetic_v<T>)
            object = String::create(std::to_string(value));
        else
            object = String::create(value);
    }
    std::string key;
    Ref<Object> object;
};

inline void fill(Dictionary* row, std::initializer_list<Field> fields) {
    for (const Field& field : fields) row->setObject(field.object, field.key);
}

inline Dictionary* rowOf(std::initializer_list<Field> fields) {
    Dictionary* row = Dictionary::create();
    fill(row, fields);
    return row;
}

/// Returns an array with one dictionary for each record. `decode` fills the dictionary from the record.
template <class Records, class Decoder>
Array* listOf(const Records& records, Decoder decode) {
    Array* list = Array::createWithCapacity(static_cast<unsigned>(records.size()));
    for (const auto& record : records) {
        Dictionary* row = Dictionary::create();
        decode(record, row);
        list->addObject(row);
    }
    return list;
}

template <class Numbers>
Array* numbersOf(const Numbers& numbers) {
    Array* list = Array::create();
    for (const auto number : numbers) list->addObject(String::create(std::to_string(number)));
    return list;
}

/// These functions read a value from a dictionary into `member`. If the key is missing, `member` keeps its value.
inline void take(const Dictionary* data, const std::string& key, int& member) {
    if (data->has(key)) member = data->intForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, std::int64_t& member) {
    if (data->has(key)) member = data->longForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, double& member) {
    if (data->has(key)) member = data->doubleForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, float& member) {
    if (data->has(key)) member = data->floatForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, bool& member) {
    if (data->has(key)) member = data->boolForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, std::string& member) {
    if (data->has(key)) member = data->stringForKey(key);
}

}
