#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Object.h"

namespace engine {

/// Base class of values that are stored as objects. Each class can return its value as any type, because a message may contain a number as
/// text, or a text as a number.
class Value : public Object {
public:
    virtual std::string stringValue() const = 0;
    /// Returns the value as a whole number. For a text, this is the number at its start, or 0 if there is none. Values out of range become
    /// the nearest limit.
    virtual std::int64_t longValue() const = 0;
    virtual double doubleValue() const = 0;
    /// Returns false for 0 and for the texts "", "0" and "false"; true for all other values.
    virtual bool boolValue() const = 0;
    int intValue() const;
};

/// Boxed text.
class String : public Value {
public:
    static String* create(const std::string& text);
    /// Formats like printf, without a limit on the length.
    static String* createWithFormat(const char* format, ...) __attribute__((format(printf, 1, 2)));
    explicit String(std::string text = "") : m_text(std::move(text)) {}

    const char* getCString() const { return m_text.c_str(); }
    const std::string& text() const { return m_text; }
    void setString(const std::string& text) { m_text = text; }
    std::size_t length() const { return m_text.size(); }
    std::string stringValue() const override { return m_text; }
    std::int64_t longValue() const override;
    double doubleValue() const override;
    bool boolValue() const override;

private:
    std::string m_text;
};

/// Boxed whole number.
class Integer : public Value {
public:
    static Integer* create(std::int64_t value);
    explicit Integer(std::int64_t value = 0) : m_value(value) {}
    std::int64_t getValue() const { return m_value; }
    std::string stringValue() const override;
    std::int64_t longValue() const override { return m_value; }
    double doubleValue() const override { return static_cast<double>(m_value); }
    bool boolValue() const override { return m_value != 0; }

private:
    std::int64_t m_value;
};

/// Boxed real number.
class Real : public Value {
public:
    static Real* create(double value);
    explicit Real(double value = 0) : m_value(value) {}
    double getValue() const { return m_value; }
    std::string stringValue() const override;
    std::int64_t longValue() const override;
    double doubleValue() const override { return m_value; }
    bool boolValue() const override { return m_value != 0; }

private:
    double m_value;
};

/// Boxed flag; its text is "1" or "0".
class Boolean : public Value {
public:
    static Boolean* create(bool value);
    explicit Boolean(bool value = false) : m_value(value) {}
    bool getValue() const { return m_value; }
    std::string stringValue() const override { return m_value ? "1" : "0"; }
    std::int64_t longValue() const override { return m_value; }
    double doubleValue() const override { return m_value; }
    bool boolValue() const override { return m_value; }

private:
    bool m_value;
};

/// Conversions of plain text, by the same rules as `Value`.
namespace text {
std::int64_t toLong(const std::string& text);
int toInt(const std::string& text);
double toDouble(const std::string& text);
bool toBool(const std::string& text);
std::string format(const char* format, ...) __attribute__((format(printf, 1, 2)));
}

}
