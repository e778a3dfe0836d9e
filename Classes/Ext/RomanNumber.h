#pragma once

#include <string>

namespace game {

/// Returns the Roman numeral for a number from 1 to 39.
inline std::string romanNumber(int number) {
    static const char* const ones[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
    return std::string(number / 10, 'X') + ones[number % 10];
}

}
