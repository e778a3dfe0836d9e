#pragma once

// The names of the portraits and of the alliances' flags. The binary protocol uses their numbers, answers to named commands the names.

#include <iterator>
#include <string>

namespace game {

/// The first portrait has the number 0, the first flag the number 1.
inline constexpr const char* portraitNames[] = {"g044", "g044", "g024", "g026", "g041", "g015",
                                                "g032", "g008", "g038", "g012", "g007", "g045"};
inline constexpr const char* flagNames[] = {"Angel", "Blood", "Death", "Fire", "Snow", "Sun",   "Wolf", "Angel",
                                            "Death", "Angel", "Angel", "Sun",  "Wolf", "Angel", "Angel"};
constexpr int portraitCount = std::size(portraitNames), flagCount = std::size(flagNames);

/// Returns "" if the number is too low, and the first name if it is too high.
constexpr const char* portraitName(int number) { return number < 0 ? "" : portraitNames[number < portraitCount ? number : 0]; }
constexpr const char* flagName(int number) { return number < 1 ? "" : flagNames[number <= flagCount ? number - 1 : 0]; }

/// Returns the name of the first portrait if `name` is "" or "0", as servers send it for a lord without a portrait.
inline std::string portraitOrFirst(const std::string& name) { return name.empty() || name == "0" ? portraitNames[0] : name; }

}
