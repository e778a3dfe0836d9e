/*
 * Turns numbers, durations and ages into short texts for display. Decimal and thousands separators
 * change places if the player's language is "de", and the letters for days, hours and minutes come
 * from `lang`.
 */
#include "Classes/Ext/NumberText.h"

#include <algorithm>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "engine/base/Values.h"

namespace game {

using engine::text::format;

namespace {
bool isGerman() { return LocalController::shared()->getLanguageFileName() == "de"; }
}

std::string CC_ITOA(double value) { return format("%.f", value); }

std::string CC_ITOA_1(double value) {
    std::string text = format("%.1f", value);
    if (isGerman()) std::replace(text.begin(), text.end(), '.', ',');
    return text;
}

std::string CC_ITOA_K(std::int64_t value) {
    if (value < 1000) return std::to_string(value);
    double shown = static_cast<double>(value);
    int thousands = 0;
    // 12500 becomes 12.5 after one division, which selects "K". The limit of 6 keeps the index
    // within the string of letters. Negative numbers never get here, since they are below 1000.
    for (; shown / 1000 >= 1 && thousands < 6; ++thousands) shown /= 1000;
    return CC_ITOA_1(shown) + " KMGTPE"[thousands];
}

std::string CC_CMDITOA(std::int64_t value) {
    std::string digits = std::to_string(value);
    const int firstDigit = value < 0;
    // Inserts from right to left, so that the positions still to come stay valid. Stops before a
    // minus sign: -123456 becomes "-123,456", not "-,123,456".
    for (int at = static_cast<int>(digits.size()) - 3; at > firstDigit; at -= 3) digits.insert(at, 1, isGerman() ? '.' : ',');
    return digits;
}

std::string badgeText(int count) {
    constexpr int highest = 99;
    return count > highest ? "99+" : std::to_string(count);
}

std::string CC_SECTOA(int seconds) {
    // Exactly one day still appears as "24:00:00", while 93784 seconds appear as one day and
    // "02:03:04".
    if (seconds <= secondsPerDay) return format("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return std::to_string(seconds / secondsPerDay) + lang(texts::daysUnit) +
           format(" %02d:%02d:%02d", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

std::string agoText(std::int64_t seconds) {
    constexpr std::int64_t minute = 60, hour = 3600;
    const auto ago = [seconds](std::int64_t unit, const char* letter) {
        // The division rounds down, so 59 seconds would give 0 minutes without the lower limit of
        // 1.
        return lang("client.ago", std::to_string(std::max<std::int64_t>(1, seconds / unit)) + lang(letter));
    };
    if (seconds >= secondsPerDay) return ago(secondsPerDay, texts::daysUnit);
    return seconds >= hour ? ago(hour, texts::hoursUnit) : ago(minute, texts::minutesUnit);
}

}
