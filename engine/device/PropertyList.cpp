/*
 * Turns XML property lists into engine objects, and extracts numbers from text. `read` parses the
 * XML and converts the first `dict` inside `plist`; from there `dictionaryOf`, `arrayOf` and
 * `valueOf` call each other down the tree. A null result passes up through all of them, so one bad
 * element rejects the whole list.
 */
#include "engine/device/PropertyList.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <cstring>

#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Values.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace engine {

namespace {

Ref<Object> valueOf(const tinyxml2::XMLElement& element);

/// Converts a `dict` element. Returns null if its contents are malformed.
Ref<Object> dictionaryOf(const tinyxml2::XMLElement& element) {
    Ref<Dictionary> dictionary = adopt(new Dictionary);
    // Children come in pairs of a `key` and its value, so each round advances by two elements. A
    // value without a key, or a last key without a value, makes the dictionary malformed.
    for (auto* key = element.FirstChildElement(); key;) {
        auto* value = key->NextSiblingElement();
        if (std::strcmp(key->Name(), "key") != 0 || !value) return nullptr;
        Ref<Object> object = valueOf(*value);
        if (!object) return nullptr;
        dictionary->setObject(object, key->GetText() ? key->GetText() : "");
        key = value->NextSiblingElement();
    }
    return dictionary;
}

Ref<Object> arrayOf(const tinyxml2::XMLElement& element) {
    Ref<Array> array = adopt(new Array);
    for (auto* entry = element.FirstChildElement(); entry; entry = entry->NextSiblingElement()) {
        Ref<Object> object = valueOf(*entry);
        if (!object) return nullptr;
        array->addObject(object);
    }
    return array;
}

Ref<Object> valueOf(const tinyxml2::XMLElement& element) {
    const std::string kind = element.Name();
    // `GetText` returns null for an element without text, so `<string/>` becomes an empty string.
    const std::string content = element.GetText() ? element.GetText() : "";
    if (kind == "string") return adopt<Object>(new String(content));
    if (kind == "integer") return adopt<Object>(new Integer(text::toLong(content)));
    if (kind == "real") return adopt<Object>(new Real(text::toDouble(content)));
    if (kind == "true" || kind == "false") return adopt<Object>(new Boolean(kind == "true"));
    if (kind == "dict") return dictionaryOf(element);
    if (kind == "array") return arrayOf(element);
    // An element of any other name counts as malformed.
    return nullptr;
}

}

Dictionary* PropertyList::readFile(const std::string& name) {
    std::string text;
    if (!Files::shared()->read(name, text)) {
        log::error("Property list %s cannot be read", name.c_str());
        return nullptr;
    }
    return read(text, name);
}

Dictionary* PropertyList::read(const std::string& text, const std::string& source) {
    tinyxml2::XMLDocument document;
    const bool wellFormed = document.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS;
    const auto* root = wellFormed ? document.FirstChildElement("plist") : nullptr;
    const auto* content = root ? root->FirstChildElement("dict") : nullptr;
    Ref<Object> dictionary = content ? dictionaryOf(*content) : nullptr;
    if (!dictionary) {
        // The parser's error name is added only if the XML itself is broken, not if `plist` or
        // `dict` is missing.
        log::error("Property list %s is damaged%s%s", source.c_str(), wellFormed ? "" : ": ", wellFormed ? "" : document.ErrorName());
        return nullptr;
    }
    // The local Ref gives up its own reference on return, so this extra one is handed to
    // `autorelease`. Callers that keep the dictionary must retain it.
    dictionary->retain();
    return static_cast<Dictionary*>(dictionary->autorelease());
}

// Collects up to `count` numbers and skips any character that cannot start one. With a count of 3,
// "{10,20}" gives 10, 20 and 0, because missing numbers are filled with zeros.
std::vector<float> PropertyList::numbers(const std::string& text, std::size_t count) {
    std::vector<float> found;
    const char* at = text.c_str();
    while (*at && found.size() < count) {
        char* end = nullptr;
        const float number = std::strtof(at, &end);
        if (end == at) {
            ++at;
            continue;
        }
        // `strtof` also accepts "inf" and "nan", and overflows to infinity; these become 0 but
        // keep their place.
        found.push_back(std::isfinite(number) ? number : 0);
        at = end;
    }
    found.resize(count);
    return found;
}

}
