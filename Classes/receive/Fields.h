/*
 * Turns values and records of messages into the dictionaries and arrays that the model reads. A
 * `Field` converts one value, `fill` and `rowOf` put fields into a row, and `listOf` makes a row
 * for each record.
 */
#pragma once

#include <initializer_list>
#include <type_traits>

#include "Classes/engine.h"

namespace game {

/// An entry as models and screens read it: numbers as decimal text, yes and no as "1" and "0".
struct Field {
    // Not explicit, so that callers can write fields as plain pairs such as {"level", 5}.
    template <class T>
    Field(std::string key, const T& value) : key(std::move(key)) {
        // Objects are kept as they are. Arithmetic values go through `std::to_string`: true gives
        // "1", 42 gives "42" and 0.5 gives "0.500000".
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

/// One row for each record, filled by a decoder.
template <class Records, class Decoder>
Array* listOf(const Records& records, Decoder decode) {
    Array* list = Array::createWithCapacity(static_cast<unsigned>(records.size()));
    for (const auto& record : records) {
        Dictionary* row = Dictionary::create();
        // The decoder only fills the row. A record for which it writes nothing still gets an empty
        // row, so positions match those of the records.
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

}
