/*
 * Checks how the game formats numbers and times, cuts and validates strings, and reads its text
 * tables. The helpers are compared as pairs of found and expected text. The table tests write a
 * small file, parse it and ask for texts by key, and the last ones load whole languages through
 * the shared LocalController. Language, time zone and device functions belong to the process, so
 * the order of setting, loading and resetting them matters.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"
#include "engine/run/Application.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

using Utils = CCCommonUtils;
using Cases = std::vector<std::pair<std::string, std::string>>;  // pairs of a text that the game returned and the expected one

void compare(const Cases& cases) {
    // A mismatch doesn't end the loop, so one run shows every wrong pair.
    for (const auto& [found, expected] : cases) EXPECT_EQ(found, expected);
}

class Texts : public Stage {};

TEST_F(Texts, FormatNumbers) {
    // The unit is chosen before rounding: 999999 is below a million, and 999.999 thousand rounds
    // to "1000.0K". Negative numbers aren't shortened, and a negative resource counts as 0. A
    // player's id is shown as the hexadecimal form of its lowest 32 bits: 4294967297 is 2^32 + 1
    // and gives "1".
    compare({{CC_ITOA(-7), "-7"},
             {CC_ITOA(1234.6), "1235"},
             {CC_ITOA(std::size_t{3}), "3"},
             {CC_ITOA_K(999), "999"},
             {CC_ITOA_K(1000), "1.0K"},
             {CC_ITOA_K(999999), "1000.0K"},
             {CC_ITOA_K(1000000), "1.0M"},
             {CC_ITOA_K(-5000), "-5000"},
             {Utils::getResourceStr(-1), "0"},
             {Utils::getResourceStr(999), "999"},
             {Utils::getResourceStr(1234567), "1,234,567"},
             {Utils::Uid4CltShow("4294967297"), "1"},
             {Utils::Uid4CltShow("3735928559"), "DEADBEEF"}});
}

TEST_F(Texts, FormatNumbersInGerman) {
    UserDefaults::sharedUserDefault()->setStringForKey("preferred-language", "de");
    LocalController::shared()->clearLanguage();
    compare({{CC_CMDITOA(-1234567), "-1.234.567"}, {CC_ITOA_K(1500), "1,5K"}});
    // Removes the preference before clearing the language again, so that later tests don't get
    // German separators.
    UserDefaults::sharedUserDefault()->removeKey("preferred-language");
    LocalController::shared()->clearLanguage();
}

TEST_F(Texts, FormatTimes) {
    // Units come from the text table, so the expected strings follow its wording.
    const std::string day = lang(texts::daysUnit), hour = lang(texts::hoursUnit), minute = lang(texts::minutesUnit),
                      ofMinutes = lang(texts::minutes);
    // 90061 seconds are one day, one hour, one minute and one second, while exactly 86400 still
    // show as 24 hours. The ago texts start at one minute, even for a time in the future. The
    // function with units drops all below a day once a day is reached, and turns 59 seconds into
    // one minute. getTimeDescByTimeNumber takes minutes: 125 are two hours and five. The countdown
    // has no days, so 360000 seconds are 100 hours. The dates in 2040 and 2100 exceed 32 signed
    // bits, and 2100 has no leap day.
    compare({{CC_SECTOA(59), "00:00:59"},
             {CC_SECTOA(86400), "24:00:00"},
             {CC_SECTOA(90061), "1d 01:01:01"},
             {agoText(-5), "1m ago"},
             {agoText(3599), "59m ago"},
             {agoText(3600), "1h ago"},
             {agoText(172800), "2d ago"},
             {Utils::changeTimeAddUnit(90061), "1" + day},
             {Utils::changeTimeAddUnit(3660), "1" + hour + ":1" + minute},
             {Utils::changeTimeAddUnit(3600), "1" + hour},
             {Utils::changeTimeAddUnit(59), "1" + minute},
             {Utils::getTimeDescByTimeNumber(59), "59" + ofMinutes},
             {Utils::getTimeDescByTimeNumber(120), "2" + hour},
             {Utils::getTimeDescByTimeNumber(125), "2" + hour + "5" + ofMinutes},
             {Utils::timeLeftToCountDown(3725), "01:02:05"},
             {Utils::timeLeftToCountDown(360000, "."), "100.00.00"},
             {Utils::timeLeftToCountDown(-3), "00:00:00"},
             {Utils::timeStampToUTCDate(startTime), "2024-01-01  12:00:00"},
             {Utils::timeStampToMD(startTime), "01-01"},
             {Utils::timeStampToUTCDate(2214172800 + 3661), "2040-03-01  01:01:01"},
             {Utils::timeStampToYMD(4107542400), "2100-03-01"}});
    // A missing unit would be empty on both sides of the comparisons above and go unnoticed.
    EXPECT_FALSE(day.empty() || hour.empty() || minute.empty() || ofMinutes.empty());
}

TEST_F(Texts, FormatTimesInTheDevicesTimeZone) {
    // Central European time with its summer rule. Midnight UTC on the first of July becomes 02:00,
    // also in 2040, and 23:00 on the last day of 2040 becomes midnight of the next year.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    // The C library reads the variable again when this is called.
    tzset();
    compare({{Utils::timeStampToDHM(1719792000), "2024-07-01  02:00"},
             {Utils::timeStampToDHM(2224713600), "2040-07-01  02:00"},
             {Utils::timeStampToDHM(2240607600), "2041-01-01  00:00"}});
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(Texts, SplitReplaceAndCut) {
    // The old entry shows that splitString appends to the list and doesn't clear it. It drops
    // empty pieces and takes each character of its second argument as a separator.
    std::vector<std::string> pieces{"old"};
    Utils::splitString("|a||b|", "|", pieces);
    Utils::splitString("1;2,3", ";,", pieces);
    Utils::splitString("||", "|", pieces);
    EXPECT_EQ(pieces, (std::vector<std::string>{"old", "a", "b", "1", "2", "3"}));
    // Unlike splitString, split keeps empty pieces: "", "a", "", "b" and "". An empty text
    // therefore gives one piece and not none.
    const Array* all = Utils::split("|a||b|", "|");
    ASSERT_EQ(all->count(), 5u);
    EXPECT_EQ(all->stringAt(2), "");
    EXPECT_EQ(all->stringAt(3), "b");
    EXPECT_EQ(Utils::split("", "|")->count(), 1u);
    // The search goes on behind the inserted text. If it looked at it again, it would find "a"
    // forever.
    EXPECT_EQ(Utils::replaceString("aaa", "a", "aa"), "aaaaaa");
    // Start and length count letters, not bytes, although each Cyrillic letter takes two bytes. A
    // start beyond the end gives an empty text.
    EXPECT_EQ(Utils::subStrByUtf8("Привет", 1, 3), "рив");
    EXPECT_EQ(Utils::subStrByUtf8("Привет", 9, 3), "");
    EXPECT_EQ(Utils::castDict(nullptr)->count(), 0u);
}

TEST_F(Texts, CheckTheNamesOfAlliances) {
    // The result 0 accepts a name. Three characters or fewer give 4, while four or thirteen give
    // 1, so the cases with five and twelve mark the accepted range. A space at either end gives 2
    // but is allowed inside, and the accented letter gives 3.
    for (const auto& [name, expected] : std::map<std::string, int>{{"", 4},
                                                                   {"Ab1", 4},
                                                                   {"Ab12", 1},
                                                                   {"Ab 12", 0},
                                                                   {" Abcd", 2},
                                                                   {"Abcd ", 2},
                                                                   {"Abcdé", 3},
                                                                   {"Abcdefghijkl", 0},
                                                                   {"Abcdefghijklm", 1}})
        EXPECT_EQ(Utils::checkAliNameForWrongType(name), expected) << name;
    // Abbreviations use the same codes for spaces and characters, but an empty one is accepted
    // here.
    for (const auto& [name, expected] : std::map<std::string, int>{{"AB1", 0}, {"A ", 2}, {"A-B", 3}, {"", 0}})
        EXPECT_EQ(Utils::checkAliAbbrForWrongType(name), expected) << name;
}

class TextTables : public Stage {
protected:
    // Writes the contents to a file and parses it. The fixture owns the parser, and the next call
    // replaces it, so don't keep the returned pointer beyond that. The checks don't abort, because
    // a fatal assertion can't be used in a function that returns a value.
    CCINIParser* table(const std::string& contents) {
        const std::string path = Files::shared()->getWritablePath() + "table.ini";
        Files::shared()->createDirectory(Files::shared()->getWritablePath());
        EXPECT_TRUE(Files::shared()->write(path, contents));
        m_table = adopt(new CCINIParser);
        EXPECT_TRUE(m_table->initWithFile(path));
        return m_table;
    }
    Ref<CCINIParser> m_table;
};

TEST_F(TextTables, ReadEachLineOfTheFile) {
    // A value ends at a second equals sign, spaces belong to the key, and a semicolon doesn't
    // start a comment. The characters \n become a line break, and the later of two equal keys
    // wins. The last line has no line break at its end and is ignored, so key 5 is as empty as the
    // unknown key 6.
    const CCINIParser* texts = table("[head]\r\n1=Gold = 5\n 2=x\n3=One\\nTwo\n;4=kept\n1a=\n3b=first\n3b=second\n5=cut off");
    for (const auto& [key, expected] : std::map<std::string, std::string>{
             {"1", "Gold "}, {" 2", "x"}, {"2", ""}, {"3", "One\nTwo"}, {";4", "kept"}, {"3b", "second"}, {"5", ""}, {"6", ""}})
        EXPECT_EQ(texts->getObjectByKey(key), expected) << key;
}

TEST_F(TextTables, FillInTheArguments) {
    const CCINIParser* texts = table("1={0} and {1} and {0}\n");
    EXPECT_EQ(texts->getObjectByKey("1", "2", "A", "B"), "A and B and A");
    // The second argument is the number of values that count. With "1", the placeholder {1} stays,
    // although B is passed.
    EXPECT_EQ(texts->getObjectByKey("1", "1", "A", "B"), "A and {1} and A");
    EXPECT_EQ(texts->getObjectByKey("1", "2", "{1}", "B"), "{1} and B and {1}") << "a player's name may contain a placeholder";
    EXPECT_EQ(texts->getObjectByKey("1", "1", "C:\\new"), "C:\new and {1} and C:\new");
    // In the third name, removing the inner mark joins the bytes around it to a new one, E2 80 AE.
    // One pass is therefore not enough.
    for (const char* name : {"A\u202E", "\u202DA", "A\xE2\x80\u202E\xAE"})
        EXPECT_EQ(texts->getObjectByKey("1", "1", name), "A and {1} and A") << "a name must not reverse the sentence";
    EXPECT_EQ(texts->getObjectByKey("1", "1", "\u200FA"), "\u200FA and {1} and \u200FA") << "other direction marks remain";
    EXPECT_EQ(texts->getObjectByKey("2", "1", "A"), "");
}

TEST_F(TextTables, ReplaceBlockedWords) {
    // The words apply in the order of the table, so "bad" hits before "badder" and leaves "der".
    // Each hit becomes two asterisks, whatever its length, also inside a word. The empty word must
    // be skipped, and the word that equals its own replacement must not repeat endlessly. Bytes
    // that aren't valid UTF-8, such as a lone \x80, are dropped.
    const CCINIParser* words = table("1=bad\n2=badder\n3=**\n4=\n5=дур\n");
    for (const auto& [text, expected] : std::map<std::string, std::string>{{"badder bad", "**der **"},
                                                                           {"Bad", "Bad"},
                                                                           {"дурак", "**ак"},
                                                                           {"babadd", "ba**d"},
                                                                           {"a\x80z", "az"},
                                                                           {"z\xD0", "z"},
                                                                           {"**", "**"}})
        EXPECT_EQ(words->replaceBlockedText(text), expected) << text;
}

TEST_F(TextTables, LanguageIsPassedToTheEngine) {
    LocalController* texts = LocalController::shared();
    // English comes last, so it is the language that remains.
    for (const char* language : {"de", "en"}) {
        UserDefaults::sharedUserDefault()->setStringForKey("preferred-language", language);
        texts->clearLanguage();
        texts->init();
        EXPECT_EQ(Application::getCurrentLanguage(), language);
    }
}

TEST_F(TextTables, DownloadedTextsCountUnlessOutdated) {
    Files* files = Files::shared();
    const std::string folder = files->getWritablePath() + "data/";
    files->createDirectory(folder);
    files->write(folder + "text_en.ini", "160019=downloaded\n");
    // Read before the first init, while the downloaded file isn't loaded yet.
    const std::string packaged = lang(texts::daysUnit);
    // Pretends that the installed game has version 1.2.9, with which the stored versions are
    // compared.
    Shell::setFunction("org/lumo/ext/Device", "getVersionName", [](auto&) { return std::string("1.2.9"); });
    UserDefaults* defaults = UserDefaults::sharedUserDefault();
    defaults->setStringForKey("preferred-language", "en");
    // The cases fit a comparison part by part, in which no part may be lower than in the installed
    // version. So 1.3.0 fails because of its last part and 2.0.9 because of its middle one, while
    // an equal version counts.
    for (const auto& [version, isUsed] :
         std::map<std::string, bool>{{"", false}, {"1.3.9", true}, {"1.3.0", false}, {"2.0.9", false}, {"1.2.9", true}}) {
        defaults->setStringForKey("current-version-code", version);
        LocalController::shared()->init();
        EXPECT_EQ(lang(texts::daysUnit), isUsed ? "downloaded" : packaged) << version;
        EXPECT_EQ(lang("client.password"), "Password") << "a text that the download lacks, " << version;
    }
    Shell::clearFunctions();
}

/// Missing translations of the server's texts stay empty. Missing translations of the client's own texts are replaced by the English text.
TEST_F(TextTables, OnlyClientTextsFallBackToEnglish) {
    Files* files = Files::shared();
    const std::string folder = files->getWritablePath() + "translation/";
    files->createDirectory(folder + "local");
    ASSERT_TRUE(files->write(folder + "local/text_fr.ini", "E100016=Annuler\n"));
    files->addSearchPath(folder);
    // The empty version rules out downloaded texts, so only the packaged files and the search path
    // count. The language has to be stored before it is cleared and loaded anew.
    const auto choose = [](const std::string& language) {
        UserDefaults::sharedUserDefault()->setStringForKey("current-version-code", "");
        UserDefaults::sharedUserDefault()->setStringForKey("preferred-language", language);
        LocalController::shared()->clearLanguage();
        LocalController::shared()->init();
    };
    choose("fr");
    EXPECT_EQ(lang(texts::cancel), "Annuler");
    EXPECT_EQ(lang(texts::ok), "");
    EXPECT_EQ(lang("client.password"), "Password");
    // The folder must be gone before English is loaded, and later tests must not find the French
    // file.
    files->removeSearchPath(folder);
    choose("en");
    EXPECT_EQ(lang(texts::cancel), "Cancel");
}

}
}
