#pragma once

#include <boost/algorithm/string/replace.hpp>
#include <initializer_list>
#include <string>
#include <type_traits>

#include "engine/device/Json.h"

namespace server {

/// A value in the JSON of an answer: a number, a text, which is escaped, a `JsonList` or a `JsonObject`. Flags become 1 and 0.
class JsonValue {
public:
    // Also escape "${", so that `fillMarks` leaves the text alone.
    JsonValue(const std::string& text) : m_json(boost::replace_all_copy(engine::Json::quote(text), "${", "\\u0024{")) {}
    JsonValue(const char* text) : JsonValue(std::string(text)) {}
    template <class Number, class = std::enable_if_t<std::is_integral_v<Number>>>
    JsonValue(Number number) : m_json(std::to_string(number)) {}

    /// Returns the JSON.
    operator std::string() const { return m_json; }

protected:
    JsonValue() = default;
    /// Inserts JSON before the closing bracket.
    void append(const std::string& json) { m_json.insert(m_json.size() - 1, (m_json.size() > 2 ? ", " : "") + json); }

    std::string m_json;
};

class JsonList : public JsonValue {
public:
    JsonList(std::initializer_list<JsonValue> values = {}) {
        m_json = "[]";
        for (const JsonValue& value : values) add(value);
    }
    void add(const JsonValue& value) { append(value); }
};

/// Example: `JsonObject{{"name", lord.nickname()}, {"level", 7}}`.
class JsonObject : public JsonValue {
public:
    struct Member {
        std::string key;
        JsonValue value;
    };
    JsonObject(std::initializer_list<Member> members = {}) {
        m_json = "{}";
        for (const Member& member : members) add(member.key, member.value);
    }
    JsonObject& add(const std::string& key, const JsonValue& value) {
        append(engine::Json::quote(key) + ": " + std::string(value));
        return *this;
    }
};

}
