#pragma once

#include <string>

namespace game {

/// A text's MD5 digest, as web services and file names use it. It protects nothing.
class MD5 {
public:
    explicit MD5(const std::string& text);
    /// 32 lower-case hexadecimal digits.
    const std::string& toString() const { return m_digits; }

private:
    std::string m_digits;
};

}
