/*
 * Turns the attribute strings of one layout element into typed values, with a fallback for what is
 * absent or malformed. A getter looks in the element first and then in its style, records the
 * attribute as read in `m_asked`, fills in the {parameters} and parses the text. The layout
 * builder depends on that record: `isPending` tells it what a factory has left over, and
 * `complainAboutPending` reports what nobody has read once the element is finished. Malformed text
 * is logged with the element's line, and the getter still returns a value.
 */
#include <charconv>

#include "engine/layout/LayoutBuilder.h"
#include "engine/picture/Texture.h"

namespace engine {

namespace {
/// Reads the number at `place`, and moves `place` behind the number. Returns false if there is no number.
bool readNumber(const char*& place, const char* end, float& number) {
    while (place < end && *place == ' ') ++place;
    // `from_chars` does not accept a leading plus sign, so it is skipped here; "100%+40" depends
    // on this.
    const char* start = place < end && *place == '+' ? place + 1 : place;
    auto result = std::from_chars(start, end, number);
    // `from_chars` also accepts "inf" and "nan", which must not get into sizes and positions.
    if (result.ec != std::errc() || !std::isfinite(number)) return false;
    place = result.ptr;
    return true;
}

/// Reads a length: "320", "50%" or "100%-40". Percentages refer to `whole`.
bool readMeasure(const char*& place, const char* end, float whole, float& measure) {
    if (!readNumber(place, end, measure)) return false;
    if (place == end || *place != '%') return true;
    ++place;
    measure = measure * whole / 100;
    float addition = 0;
    // The sign must follow the percent sign directly: "100%-40" of 320 is 320 - 40 = 280, but
    // "100% -40" is two lengths.
    if (place < end && (*place == '+' || *place == '-')) {
        if (!readNumber(place, end, addition)) return false;
        measure += addition;
    }
    return true;
}

bool isRest(const char* place, const char* end) {
    while (place < end && *place == ' ') ++place;
    return place != end;
}
}

ElementAttributes::ElementAttributes(const LayoutElement& element, const LayoutScope& scope) : m_element(element), m_scope(scope) {
    // `m_style` is still null here, so only the element itself is searched. A style cannot refer
    // to a further style.
    std::string style = text("style");
    if (style.empty()) return;
    m_style = scope.instance->file->findStyle(style);
    if (!m_style) complain("no style \"" + style + "\"");
}

// `bit` stands for the attribute's place in the element's list followed by the style's: if the
// element has two attributes (bits 1 and 2), the style's first one gets 4. `complainAboutPending`
// must count in the same way. After 64 attributes the bit is 0, so later ones stay pending and are
// not reported.
const LayoutElement::Attribute* ElementAttributes::find(const std::string& name, std::uint64_t& bit) const {
    bit = 1;
    for (const LayoutElement* source : {&m_element, m_style}) {
        if (!source) break;
        for (const LayoutElement::Attribute& attribute : source->attributes) {
            if (attribute.name == name && !(source == m_style && name == "name")) return &attribute;
            bit <<= 1;
        }
    }
    return nullptr;
}

const LayoutElement::Attribute* ElementAttributes::take(const std::string& name) const {
    std::uint64_t bit;
    const LayoutElement::Attribute* attribute = find(name, bit);
    if (attribute) m_asked |= bit;
    return attribute;
}

// Does not mark the attribute as read, so a factory can test for it and still leave it to the
// builder's setters.
bool ElementAttributes::has(const std::string& name) const {
    std::uint64_t bit;
    return find(name, bit) != nullptr;
}

bool ElementAttributes::isPending(const std::string& name) const {
    std::uint64_t bit;
    return find(name, bit) && !(m_asked & bit);
}

void ElementAttributes::complainAboutPending() const {
    std::uint64_t bit = 1;
    for (const LayoutElement* source : {&m_element, m_style}) {
        if (!source) break;
        for (const LayoutElement::Attribute& attribute : source->attributes) {
            bool isStyleName = source == m_style && attribute.name == "name";
            // An attribute of the style that the element overrides is not reported, since `find`
            // stops at the element's own.
            if (!(m_asked & bit) && bit && !isStyleName && (source == &m_element || !m_element.find(attribute.name)))
                complain("<" + m_element.name + "> has no attribute \"" + attribute.name + "\"");
            bit <<= 1;
        }
    }
}

std::string ElementAttributes::expandParameter(const std::string& name) const {
    // Inside a `repeat`, {n} hides a parameter of the same name. Otherwise, a value from the `use`
    // element takes precedence over the file's default.
    if (name == "n" && m_scope.number >= 0) return std::to_string(m_scope.number);
    for (const auto& parameter : m_scope.instance->parameters)
        if (parameter.first == name) return parameter.second;
    if (const std::string* value = m_scope.instance->file->findDefault(name)) return *value;
    complain("no value for {" + name + "}");
    return "";
}

std::string ElementAttributes::expand(const LayoutElement::Attribute& attribute) const {
    if (!attribute.open) return attribute.value;
    std::string result;
    std::size_t from = 0, open, close;
    // With x = 7, "a{x}b" becomes "a7b". Inserted values are not searched for parameters again.
    while (findParameter(attribute.value, from, open, close)) {
        result.append(attribute.value, from, open - from);
        result += expandParameter(attribute.value.substr(open + 1, close - open - 1));
        from = close + 1;
    }
    return result.append(attribute.value, from, std::string::npos);
}

std::string ElementAttributes::text(const std::string& name, const std::string& otherwise) const {
    const LayoutElement::Attribute* attribute = take(name);
    return attribute ? expand(*attribute) : otherwise;
}

std::vector<float> ElementAttributes::numbers(const std::string& name) const {
    std::string value = text(name);
    const char *place = value.data(), *end = place + value.size();
    std::vector<float> numbers;
    float number;
    while (readNumber(place, end, number)) numbers.push_back(number);
    // The numbers before the unreadable part are still returned: "1 2 x" gives 1 and 2.
    if (isRest(place, end)) complain(name + "=\"" + value + "\" is not a list of numbers");
    return numbers;
}

float ElementAttributes::number(const std::string& name, float otherwise) const {
    std::vector<float> found = has(name) ? numbers(name) : std::vector<float>();
    return found.empty() ? otherwise : found.front();
}

int LayoutAttributes::wholeNumber(const std::string& name, int otherwise) const {
    // Converting a float outside the range of int is undefined, so the value is clamped first.
    // Fractions are cut off: "2.7" gives 2.
    constexpr float most = 1e9f;
    return static_cast<int>(std::clamp(number(name, static_cast<float>(otherwise)), -most, most));
}

bool ElementAttributes::flag(const std::string& name, bool otherwise) const {
    const LayoutElement::Attribute* attribute = take(name);
    if (!attribute) return otherwise;
    std::string value = expand(*attribute);
    if (value != "true" && value != "false") complain(name + "=\"" + value + "\" is neither true nor false");
    // A word other than "true" counts as false even if `otherwise` is true; the default is only
    // for an absent attribute.
    return value == "true";
}

Size ElementAttributes::size(const std::string& name, Size otherwise) const {
    const LayoutElement::Attribute* attribute = take(name);
    if (!attribute) return otherwise;
    std::string value = expand(*attribute);
    const char *place = value.data(), *end = place + value.size();
    Size size;
    // In a scope of 640 x 480, "50% 100%-40" gives 320 x 440. Text behind the second length makes
    // the whole value invalid.
    if (readMeasure(place, end, m_scope.whole.width, size.width) && readMeasure(place, end, m_scope.whole.height, size.height) &&
        !isRest(place, end))
        return size;
    complain(name + "=\"" + value + "\" is not a pair of lengths");
    return otherwise;
}

Point ElementAttributes::point(const std::string& name, Point otherwise) const {
    Size found = size(name, {otherwise.x, otherwise.y});
    return {found.width, found.height};
}

Color3 ElementAttributes::color(const std::string& name, Color3 otherwise) const {
    const LayoutElement::Attribute* attribute = take(name);
    if (!attribute) return otherwise;
    std::string value = expand(*attribute);
    unsigned rgb = 0;
    auto result = std::from_chars(value.data(), value.data() + value.size(), rgb, 16);
    if (value.size() == 6 && result.ptr == value.data() + 6) return {int(rgb >> 16), int(rgb >> 8 & 255), int(rgb & 255)};
    complain(name + "=\"" + value + "\" is not a colour like ffe8b0");
    return otherwise;
}

SpriteFrame* ElementAttributes::frame(const std::string& name) const {
    std::string picture = text(name);
    SpriteFrame* frame = FrameCache::shared()->frameByName(picture);
    if (frame) return frame;
    complain("no image \"" + picture + "\"");
    return FrameCache::shared()->whiteFrame();
}

void ElementAttributes::complain(const std::string& text) const { m_scope.instance->file->complain(m_element.line, text); }

}
