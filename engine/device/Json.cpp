/*
 * Wraps cJSON trees for reading, and converts between JSON text and the engine's objects. `parse`
 * builds one tree, and every item reached from it shares ownership of the root, so a single kept
 * item keeps the whole tree in memory. A missing item holds a null pointer, which the type tests
 * answer with false, so the readers fall through to their `otherwise` value. Writing takes a
 * separate path: `fromObject` builds the text itself through `printed`, without a cJSON tree.
 */
#include "engine/device/Json.h"

#include <cjson/cJSON.h>

#include <cmath>
#include <limits>

#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Values.h"
#include "engine/device/Log.h"

namespace engine {

namespace {
// Bounds the recursion of `printed` and of the parser, and through the parser also that of
// `toObject`.
constexpr int deepest = 500;

// Counts open brackets without parsing, so that the recursive parser never sees a text that is
// nested too deeply: 500 open brackets pass, the 501st returns true. Brackets inside strings do
// not count, and a backslash skips the next character so that an escaped quotation mark does not
// end the string.
bool isTooDeep(const std::string& text) {
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (quoted && c == '\\')
            ++i;
        else if (c == '"')
            quoted = !quoted;
        else if (!quoted && (c == '[' || c == '{') && ++depth > deepest)
            return true;
        else if (!quoted && (c == ']' || c == '}'))
            --depth;
    }
    return false;
}

// Writes the shortest of three forms that keeps the value: 3.0 gives "3", 0.1 gives "0.1" from 15
// digits, and the sum of 0.1 and 0.2 needs 17 digits to read back as the same double. JSON has no
// infinity or NaN, so these become 0.
std::string realAsText(double value) {
    if (!std::isfinite(value)) return "0";
    if (value == std::floor(value) && std::abs(value) < 1e15) return text::format("%.0f", value);
    std::string brief = text::format("%.15g", value);
    return text::toDouble(brief) == value ? brief : text::format("%.17g", value);
}

std::string printed(const Object* object, int depth) {
    if (depth > deepest) return "null";
    if (auto* dictionary = dynamic_cast<const Dictionary*>(object)) {
        std::string items;
        for (auto& key : dictionary->keys())
            items += (items.empty() ? "" : ",") + Json::quote(key) + ":" + printed(dictionary->objectForKey(key), depth + 1);
        return "{" + items + "}";
    }
    if (auto* array = dynamic_cast<const Array*>(object)) {
        std::string items;
        for (auto& item : *array) items += (items.empty() ? "" : ",") + printed(item, depth + 1);
        return "[" + items + "]";
    }
    if (auto* flag = dynamic_cast<const Boolean*>(object)) return flag->getValue() ? "true" : "false";
    if (auto* real = dynamic_cast<const Real*>(object)) return realAsText(real->getValue());
    if (auto* integer = dynamic_cast<const Integer*>(object)) return integer->stringValue();
    // Only values of none of the types above get here, and they are written as quoted text. A null
    // object fails every cast and ends as "null".
    if (auto* value = dynamic_cast<const Value*>(object)) return Json::quote(value->stringValue());
    return "null";
}
}

Json Json::parse(const std::string& text, const std::string& source) {
    if (text.find_first_not_of(" \t\r\n") == std::string::npos) return {};
    // Stays at the start if the depth check skips the parser, so the error then names byte 0.
    const char* end = text.c_str();
    // The length includes the terminating zero, which the parser is told to require after the
    // value. Trailing text such as `{} x` is therefore malformed.
    cJSON* item = isTooDeep(text) ? nullptr : cJSON_ParseWithLengthOpts(text.c_str(), text.size() + 1, &end, true);
    if (!item) {
        // Do not log the text, which may contain confidential data.
        log::error("malformed JSON in %s: wrong at byte %td of %zu", source.c_str(), end - text.c_str(), text.size());
        return {};
    }
    return Json(std::shared_ptr<cJSON>(item, cJSON_Delete), item);
}

// An exact match wins over one that ignores case: "id" finds "Id" only if there is no "id".
Json Json::item(const std::string& name) const {
    const cJSON* found = cJSON_GetObjectItemCaseSensitive(m_item, name.c_str());
    return Json(m_root, found ? found : cJSON_GetObjectItem(m_item, name.c_str()));
}

Json Json::item(int index) const { return Json(m_root, cJSON_GetArrayItem(m_item, index)); }
// cJSON counts by stepping through the children, so avoid calling this in a loop's condition.
int Json::size() const { return isArray() || isObject() ? cJSON_GetArraySize(m_item) : 0; }
Json::Iterator Json::begin() const { return Iterator(Json(m_root, isArray() || isObject() ? m_item->child : nullptr)); }
Json::Iterator Json::end() const { return Iterator(Json()); }

// Must not be called at the end, where the item is null. It changes the item in place, so a
// reference from `operator*` moves along with it; copy the item to keep it.
Json::Iterator& Json::Iterator::operator++() {
    m_at.m_item = m_at.m_item->next;
    return *this;
}

std::string Json::name() const { return m_item && m_item->string ? m_item->string : ""; }

std::string Json::text(const std::string& otherwise) const {
    if (!m_item || cJSON_IsNull(m_item)) return otherwise;
    if (isText()) return m_item->valuestring;
    if (isNumber()) return realAsText(m_item->valuedouble);
    if (cJSON_IsBool(m_item)) return cJSON_IsTrue(m_item) ? "true" : "false";
    // cJSON allocates this buffer, so it must be released with `cJSON_free`.
    std::unique_ptr<char, void (*)(void*)> printed(cJSON_PrintUnformatted(m_item), cJSON_free);
    return printed ? printed.get() : otherwise;
}

std::int64_t Json::number(std::int64_t otherwise) const {
    if (isText()) return text::toLong(m_item->valuestring);
    if (isNumber()) {
        double value = m_item->valuedouble;
        // Casting a double outside the range of int64 is undefined, so such values are clamped:
        // 1e19 gives the largest int64. Within the range, the cast drops the fraction: -2.7 gives
        // -2.
        if (value >= 9.2233720368547748e18) return std::numeric_limits<std::int64_t>::max();
        if (value <= -9.2233720368547748e18) return std::numeric_limits<std::int64_t>::min();
        return static_cast<std::int64_t>(value);
    }
    return cJSON_IsBool(m_item) ? cJSON_IsTrue(m_item) : otherwise;
}

double Json::real(double otherwise) const {
    if (isText()) return text::toDouble(m_item->valuestring);
    if (isNumber()) return m_item->valuedouble;
    return cJSON_IsBool(m_item) ? cJSON_IsTrue(m_item) : otherwise;
}

bool Json::flag(bool otherwise) const {
    if (isText()) return text::toBool(m_item->valuestring);
    if (isNumber()) return m_item->valuedouble != 0;
    return cJSON_IsBool(m_item) ? cJSON_IsTrue(m_item) : otherwise;
}

bool Json::isText() const { return cJSON_IsString(m_item); }
bool Json::isNumber() const { return cJSON_IsNumber(m_item); }
bool Json::isArray() const { return cJSON_IsArray(m_item); }
bool Json::isObject() const { return cJSON_IsObject(m_item); }

Object* Json::toObject() const {
    if (isObject()) {
        auto* dictionary = Dictionary::create();
        for (const cJSON* child = m_item->child; child; child = child->next)
            dictionary->setObject(Json(m_root, child).toObject(), child->string);
        return dictionary;
    }
    if (isArray()) {
        auto* array = Array::create();
        for (const cJSON* child = m_item->child; child; child = child->next) array->addObject(Json(m_root, child).toObject());
        return array;
    }
    if (isText()) return String::create(m_item->valuestring);
    if (isNumber()) {
        double value = m_item->valuedouble;
        // Whole numbers become Integer however they were written, so 2.0 and 2 give the same type
        // and 2.5 gives a Real. The limit keeps the cast within int64; 1e19 stays a Real.
        if (value == std::floor(value) && std::abs(value) < 9e18) return Integer::create(static_cast<std::int64_t>(value));
        return Real::create(value);
    }
    return cJSON_IsBool(m_item) ? Boolean::create(cJSON_IsTrue(m_item)) : nullptr;
}

std::string Json::fromObject(const Object* object) { return printed(object, 0); }

std::string Json::quote(const std::string& text) {
    std::string quoted = "\"";
    for (char c : text) {
        switch (c) {
            case '"': quoted += "\\\""; break;
            case '\\': quoted += "\\\\"; break;
            case '\n': quoted += "\\n"; break;
            case '\r': quoted += "\\r"; break;
            case '\t': quoted += "\\t"; break;
            default:
                // The cast matters where char is signed: bytes of UTF-8 sequences would be
                // negative and be escaped as control characters. They pass through unchanged
                // instead.
                if (static_cast<unsigned char>(c) < 0x20)
                    quoted += text::format("\\u%04x", static_cast<unsigned>(c));
                else
                    quoted += c;
        }
    }
    return quoted + "\"";
}

}
