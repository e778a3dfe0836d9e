/*
 * Formats times and numbers, splits and replaces text, and checks alliance names, all without
 * state between calls. The date functions differ only in their format and in using UTC or local
 * time, and share formatTime. The name checks build on isLetterOrDigit, which works on single
 * bytes, and return the code of the first rule that is broken, or 0.
 */
#include <cstdlib>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/rules/limits.h"
#include "engine/run/Calendar.h"

// Functions that convert numbers and times to text, and edit texts.

namespace game {

namespace {

std::string formatTime(const std::tm& date, const char* form) {
    char text[100];
    // strftime returns the length it wrote, or 0 if the text does not fit, so a form too long for
    // the buffer gives an empty string.
    return std::string(text, std::strftime(text, sizeof text, form, &date));
}

// Compares plain ASCII ranges, so the result does not depend on the locale, and each byte of a
// non-ASCII UTF-8 character counts as neither letter nor digit.
bool isLetterOrDigit(char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

bool hasWrongCharacter(const std::string& text) {
    return std::any_of(text.begin(), text.end(), [](char c) { return c != ' ' && !isLetterOrDigit(c); });
}

bool hasOuterSpace(const std::string& text) { return !text.empty() && (text.front() == ' ' || text.back() == ' '); }

std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}

std::string CCCommonUtils::getResourceStr(std::int64_t value) { return CC_CMDITOA(value < 0 ? 0 : value); }

// Shows the lowest 32 bits of the id in hexadecimal: "255" becomes "FF", and "4294967297" becomes
// "1". Ids that differ by a multiple of 2^32 therefore look the same. Text that does not start
// with a number gives "0".
std::string CCCommonUtils::Uid4CltShow(const std::string& userId) {
    return text::format("%X", static_cast<unsigned>(std::strtoll(userId.c_str(), nullptr, 10) & 0xFFFFFFFF));
}

std::string CCCommonUtils::timeStampToUTCDate(std::int64_t seconds) { return formatTime(calendar::utc(seconds), "%Y-%m-%d  %H:%M:%S"); }
std::string CCCommonUtils::timeStampToDate(std::int64_t seconds) { return formatTime(calendar::local(seconds), "%Y-%m-%d  %H:%M:%S"); }
std::string CCCommonUtils::timeStampToDHM(std::int64_t seconds) { return formatTime(calendar::local(seconds), "%Y-%m-%d  %H:%M"); }
std::string CCCommonUtils::timeStampToYMD(std::int64_t seconds) { return formatTime(calendar::local(seconds), "%Y-%m-%d"); }
std::string CCCommonUtils::timeStampToHour(std::int64_t seconds) { return formatTime(calendar::local(seconds), "%H:%M"); }
std::string CCCommonUtils::timeStampToMD(std::int64_t seconds) { return formatTime(calendar::local(seconds), "%m-%d"); }

// Shows only days from one day on, and otherwise hours with any remaining minutes: 5400 seconds
// give 1 hour and 30 minutes, joined by a colon. Anything below one minute, even a negative time,
// is shown as 1 minute.
std::string CCCommonUtils::changeTimeAddUnit(int seconds) {
    int days = seconds / secondsPerDay, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
    if (days >= 1) return std::to_string(days) + lang(texts::daysUnit);
    if (hours < 1) return std::to_string(std::max(1, minutes)) + lang(texts::minutesUnit);
    std::string text = std::to_string(hours) + lang(texts::hoursUnit);
    return minutes > 0 ? text + ":" + std::to_string(minutes) + lang(texts::minutesUnit) : text;
}

// Takes minutes, not seconds. Hours are not turned into days, so 1500 gives 25 hours, and 90 gives
// 1 hour and 30 minutes.
std::string CCCommonUtils::getTimeDescByTimeNumber(int minutes) {
    if (minutes < 60) return std::to_string(minutes) + lang(texts::minutes);
    std::string text = std::to_string(minutes / 60) + lang(texts::hoursUnit);
    return minutes % 60 ? text + std::to_string(minutes % 60) + lang(texts::minutes) : text;
}

// 3725 seconds give 01, 02 and 05. The hours may grow beyond two digits, as in 100 for 360000
// seconds, and a negative time counts as 0.
std::string CCCommonUtils::timeLeftToCountDown(int seconds, const std::string& separator) {
    seconds = std::max(0, seconds);
    return twoDigits(seconds / 3600) + separator + twoDigits(seconds % 3600 / 60) + separator + twoDigits(seconds % 60);
}

std::string CCCommonUtils::subStrByUtf8(const std::string& text, int first, int count) { return utf8::substr(text, first, count); }

// Each character of `separators` separates on its own, and empty pieces are dropped: ",a,,b" split
// at "," gives "a" and "b". The pieces are appended, so earlier contents of the vector stay.
void CCCommonUtils::splitString(const std::string& text, const std::string& separators, std::vector<std::string>& pieces) {
    for (std::size_t start = text.find_first_not_of(separators); start != std::string::npos;) {
        std::size_t end = text.find_first_of(separators, start);
        pieces.push_back(text.substr(start, end - start));
        // After the last piece `end` is npos; the search from there also gives npos and ends the
        // loop.
        start = text.find_first_not_of(separators, end);
    }
}

std::vector<std::string> CCCommonUtils::splitString(const std::string& text, const std::string& separators) {
    std::vector<std::string> pieces;
    splitString(text, separators, pieces);
    return pieces;
}

// Unlike splitString, treats the separator as a whole and keeps empty pieces: "a,,b" gives "a", ""
// and "b". The array has at least one element, since an empty separator or one that does not occur
// yields the whole text.
Array* CCCommonUtils::split(const std::string& text, const std::string& separator) {
    Array* pieces = Array::create();
    std::size_t start = 0;
    for (std::size_t end; !separator.empty() && (end = text.find(separator, start)) != std::string::npos; start = end + separator.size())
        pieces->addObject(String::create(text.substr(start, end - start)));
    pieces->addObject(String::create(text.substr(start)));
    return pieces;
}

void CCCommonUtils::StringReplace(std::string& text, const std::string& pattern, const std::string& replacement) {
    if (pattern.empty()) return;
    // The search goes on behind the inserted text, so a replacement that contains the pattern does
    // not loop forever: "a" to "aa" turns "aba" into "aabaa".
    for (std::size_t at = text.find(pattern); at != std::string::npos; at = text.find(pattern, at + replacement.size()))
        text.replace(at, pattern.size(), replacement);
}

std::string CCCommonUtils::replaceString(std::string text, const std::string& pattern, const std::string& replacement) {
    StringReplace(text, pattern, replacement);
    return text;
}

std::string CCCommonUtils::dealGMMailMsgChangeLine(const std::string& text) { return replaceString(text, "#", "\n"); }

// For null or an object of another type, returns a new empty dictionary, so callers can read
// without a null check. What they write into that one reaches no other data.
Dictionary* CCCommonUtils::castDict(Object* object) {
    auto* dictionary = dynamic_cast<Dictionary*>(object);
    return dictionary ? dictionary : Dictionary::create();
}

int CCCommonUtils::getValidCharCount(const std::string& text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), isLetterOrDigit));
}

// The order decides the code when several rules are broken. "a b c" gives 4, because spaces do not
// count towards the four letters or digits; an empty name also gives 4. The length test comes
// after the character test, so at that point one byte is one character.
int CCCommonUtils::checkAliNameForWrongType(const std::string& name) {
    if (hasWrongCharacter(name)) return 3;
    if (hasOuterSpace(name)) return 2;
    if (getValidCharCount(name) < 4) return 4;
    return name.size() < rules::shortestAllianceName || name.size() > rules::longestAllianceName ? 1 : 0;
}

// An empty abbreviation passes with 0, as length is not tested here.
int CCCommonUtils::checkAliAbbrForWrongType(const std::string& abbreviation) {
    if (hasWrongCharacter(abbreviation)) return 3;
    return hasOuterSpace(abbreviation) ? 2 : 0;
}

}
