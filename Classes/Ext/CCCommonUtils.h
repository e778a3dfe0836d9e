#pragma once

#include <string>

namespace game {

/// What all screens and controllers share, in one header; each topic has a source file of its own.
class CCCommonUtils {
public:
    // Languages: codes such as "zh_TW" in texts and files, small numbers (marks) on the wire
    /// The player's choice, else the device's language.
    static std::string getLanguage();
    /// An empty code stands for the player's language; 0, English, for unknown ones.
    static int getLanguageMark(const std::string& code);
    static std::string getLangeuageByMark(int mark);
};

}
