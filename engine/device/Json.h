#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Object.h"

struct cJSON;

namespace engine {

/// Item of parsed JSON. A missing item behaves like an empty one, so that calls can be chained.
class Json {
public:
    Json() = default;
    /// Parses a text. Returns an empty item if the text is blank or malformed. If malformed, also logs an error that names `source`.
    static Json parse(const std::string& text, const std::string& source = "a text");

    explicit operator bool() const { return m_item != nullptr; }
    Json item(const std::string& name) const;
    /// Returns the item at this index of a list. This is slow for long lists, because it steps through all earlier items. To read all
    /// items, use `for (const Json& item : list)`.
    Json item(int index) const;
    int size() const;
    class Iterator;
    Iterator begin() const;
    Iterator end() const;
    std::string name() const;
    /// Returns a text, number or flag as text, and an object or list as JSON. Returns `otherwise` if the item is missing or null.
    std::string text(const std::string& otherwise = "") const;
    /// Returns the value as a whole number. Numbers above 2^53 are exact only if the JSON contains them as text.
    std::int64_t number(std::int64_t otherwise = 0) const;
    double real(double otherwise = 0) const;
    bool flag(bool otherwise = false) const;
    bool isText() const;
    bool isNumber() const;
    bool isArray() const;
    bool isObject() const;
    std::string getString(const std::string& name, const std::string& otherwise = "") const { return item(name).text(otherwise); }
    std::int64_t getInt(const std::string& name, std::int64_t otherwise = 0) const { return item(name).number(otherwise); }

    /// Converts the item to Dictionary, Array and Value objects.
    Object* toObject() const;
    static std::string fromObject(const Object* object);
    /// Returns the text escaped and in quotation marks.
    static std::string quote(const std::string& text);

private:
    Json(std::shared_ptr<cJSON> root, const cJSON* item) : m_root(std::move(root)), m_item(item) {}
    std::shared_ptr<cJSON> m_root;
    const cJSON* m_item = nullptr;
};

/// Iterates over the items of a list, or the values of an object, in their order.
class Json::Iterator {
public:
    explicit Iterator(Json item) : m_at(std::move(item)) {}
    const Json& operator*() const { return m_at; }
    Iterator& operator++();
    bool operator!=(const Iterator& other) const { return m_at.m_item != other.m_at.m_item; }

private:
    Json m_at;
};

}
