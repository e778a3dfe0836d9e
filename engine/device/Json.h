#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Object.h"

struct cJSON;

namespace engine {

/// A parsed JSON text. A missing item answers like an empty one, so look-ups chain.
class Json {
public:
    Json() = default;
    /// Empty for malformed text and for text nested deeper than 500 levels.
    /// The error line names the source.
    static Json parse(const std::string& text, const std::string& source = "a text");

    explicit operator bool() const { return m_item != nullptr; }
    Json item(const std::string& name) const;
    /// Looks through all before it. To see every item, walk: `for (const Json& item : list)`.
    Json item(int index) const;
    int size() const;
    class Iterator;
    Iterator begin() const;
    Iterator end() const;
    std::string name() const;
    /// Every kind reads as text; objects and lists as JSON.
    std::string text(const std::string& otherwise = "") const;
    /// Exact up to 16 digits; longer ones must come as text.
    std::int64_t number(std::int64_t otherwise = 0) const;
    double real(double otherwise = 0) const;
    bool flag(bool otherwise = false) const;
    bool isText() const;
    bool isNumber() const;
    bool isArray() const;
    bool isObject() const;
    std::string getString(const std::string& name, const std::string& otherwise = "") const { return item(name).text(otherwise); }
    std::int64_t getInt(const std::string& name, std::int64_t otherwise = 0) const { return item(name).number(otherwise); }

    /// As dictionaries, arrays and values.
    Object* toObject() const;
    static std::string fromObject(const Object* object);
    /// A text inside quotes, escaped.
    static std::string quote(const std::string& text);

private:
    Json(std::shared_ptr<cJSON> root, const cJSON* item) : m_root(std::move(root)), m_item(item) {}
    std::shared_ptr<cJSON> m_root;
    const cJSON* m_item = nullptr;
};

/// Walks over the items of a list, or the values of an object, in their order.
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
