/*
 * Implements the boxed values and the conversions of plain text that `String` relies on. Numbers
 * are parsed with `from_chars`, which ignores the locale, and narrowing goes through the two
 * `limited` functions, which clamp instead of overflowing. Each `create` gives its object to the
 * frame's pool, so a caller that wants to keep it must retain it before the pool is drained.
 */
#include "engine/base/Values.h"

#include <charconv>
#include <cmath>
#include <cstdarg>
#include <cstdio>
#include <limits>

namespace engine {

namespace {

std::string formatted(const char* format, va_list arguments) {
    // `vsnprintf` uses up its argument list, so measuring and writing each need their own. A
    // negative length, which reports an error, gives an empty text.
    va_list again;
    va_copy(again, arguments);
    int length = std::vsnprintf(nullptr, 0, format, arguments);
    std::string text(length > 0 ? length : 0, '\0');
    if (length > 0) std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    return text;
}

std::int64_t limited(double value) {
    if (std::isnan(value)) return 0;
    // The limit is 2^63, because the largest 64-bit integer has no exact double. Casting a value
    // outside the range would be undefined, as would casting NaN.
    if (value >= 9223372036854775808.0) return std::numeric_limits<std::int64_t>::max();
    if (value <= -9223372036854775808.0) return std::numeric_limits<std::int64_t>::min();
    return static_cast<std::int64_t>(value);
}

int limited(std::int64_t value) {
    if (value > std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
    if (value < std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
    return static_cast<int>(value);
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }

/// Returns the position at which the number in a text starts, after white space and a plus sign.
const char* numberStart(const std::string& text) {
    // `from_chars` accepts neither leading white space nor a plus sign, so both are skipped here.
    // In "+-5" the plus stays, which makes the parse fail and give 0.
    const char* at = text.c_str();
    while (*at == ' ' || (*at >= '\t' && *at <= '\r')) ++at;
    if (*at == '+' && at[1] != '-') ++at;
    return at;
}

}

int Value::intValue() const { return limited(longValue()); }

String* String::create(const std::string& text) { return static_cast<String*>((new String(text))->autorelease()); }

String* String::createWithFormat(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    String* string = create(formatted(format, arguments));
    va_end(arguments);
    return string;
}

std::int64_t String::longValue() const { return text::toLong(m_text); }
double String::doubleValue() const { return text::toDouble(m_text); }
bool String::boolValue() const { return text::toBool(m_text); }

Integer* Integer::create(std::int64_t value) { return static_cast<Integer*>((new Integer(value))->autorelease()); }
std::string Integer::stringValue() const { return std::to_string(m_value); }

Real* Real::create(double value) { return static_cast<Real*>((new Real(value))->autorelease()); }
// Drops the fraction towards zero: 2.9 gives 2 and -2.9 gives -2.
std::int64_t Real::longValue() const { return limited(m_value); }

// Writes whole numbers without point or exponent, so that the text reads back as the same whole number.
std::string Real::stringValue() const {
    if (!std::isfinite(m_value)) return "0";
    // Below 1e15 a whole double fits the integer type exactly, so 3.0 becomes "3".
    if (std::abs(m_value) < 1e15 && m_value == std::floor(m_value)) return std::to_string(static_cast<std::int64_t>(m_value));
    // Fixed notation of the largest doubles takes 309 digits, which this buffer holds. Tiny values
    // use the general format instead, so that 1e-7 does not become a long row of zeros.
    char buffer[400];
    auto format = std::abs(m_value) < 1e-5 ? std::chars_format::general : std::chars_format::fixed;
    return std::string(buffer, std::to_chars(buffer, buffer + sizeof buffer, m_value, format).ptr);
}

Boolean* Boolean::create(bool value) { return static_cast<Boolean*>((new Boolean(value))->autorelease()); }

namespace text {

std::int64_t toLong(const std::string& text) {
    const char* from = numberStart(text);
    const char* end = text.c_str() + text.size();
    std::int64_t value = 0;
    // Without a number `value` stays 0, and text after the digits is ignored: "12abc" gives 12.
    // Only a number out of range goes on to the next line, where its sign chooses the limit.
    if (std::from_chars(from, end, value).ec != std::errc::result_out_of_range) return value;
    return *from == '-' ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
}

int toInt(const std::string& text) { return limited(toLong(text)); }

double toDouble(const std::string& text) {
    const char* from = numberStart(text);
    // Only the digit test looks past the minus; parsing still starts at the sign, so "-.5" gives
    // -0.5.
    const char* first = *from == '-' ? from + 1 : from;
    // Apart from a sign, a number begins with a digit, or with a point before a digit. "inf" and "nan" do not count.
    if (!isDigit(*first) && !(*first == '.' && isDigit(first[1]))) return 0;
    double value = 0;
    if (std::from_chars(from, text.c_str() + text.size(), value).ec == std::errc()) return value;
    return 0;
}

// The comparison is exact, so "0.0" and "False" count as true.
bool toBool(const std::string& text) { return !text.empty() && text != "0" && text != "false"; }

std::string format(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::string result = formatted(format, arguments);
    va_end(arguments);
    return result;
}

}

}
