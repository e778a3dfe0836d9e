/*
 * Checks the calls from the game to the platform's shell without a real shell. A watcher writes
 * the name and the arguments of each call into one text, which the tests compare, so both the
 * order of calls and the order of arguments count.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/app/shell/FBUtilies.h"
#include "engine/device/Shell.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

class SocialBridge : public Stage {
protected:
    // The watcher captures this object, so the destructor has to remove it before the text is
    // gone.
    SocialBridge() {
        Shell::setWatcher([this](const std::string&, const std::string& method, const std::vector<ShellValue>& values) {
            m_calls += method;
            for (const ShellValue& value : values) {
                // Arguments of other types leave no trace in the text.
                if (const auto* text = std::get_if<std::string>(&value)) m_calls += " " + *text;
                if (const auto* number = std::get_if<std::int32_t>(&value)) m_calls += " " + std::to_string(*number);
            }
            m_calls += ";";
        });
    }
    ~SocialBridge() override {
        Shell::setWatcher(nullptr);
        Shell::clearFunctions();
    }
    // Hands out the text and empties it, so a later check sees new calls only.
    std::string calls() { return std::exchange(m_calls, ""); }

private:
    std::string m_calls;
};

TEST_F(SocialBridge, TheFeedGetsTheLinkBeforeTheDescription) {
    FBUtilies::fbPublishFeedDialog("N", "C", "D", "L", "P", 1, "R");
    EXPECT_EQ(calls(), "publishFeedDialog N C L D P 1 R;");
}

TEST_F(SocialBridge, ARequestCreatesARecordOfEachFriend) {
    // Friend records are Java objects. "<init>" is the name of their constructor, and the
    // dictionary takes the record's place.
    Shell::setFunction("com/dro/vek/sns/FBFriendPoj", "<init>", [](const auto&) { return ShellValue(Ref<Object>(Dictionary::create())); });
    FBUtilies::postFBSelectedFriendList(numbersOf(std::vector<int>{7, 8}), "come", "invite");
    const std::string heard = calls();
    EXPECT_LT(heard.find("setUserid 7;"), heard.find("setUserid 8;"));
    EXPECT_LT(heard.find("setUserid 8;"), heard.find("sendFriendRequest come invite;"));
    // find() returns the largest number for a missing text, so the comparison above would pass
    // without any request.
    EXPECT_NE(heard.find("sendFriendRequest"), std::string::npos);
}

TEST_F(SocialBridge, WithoutAShellLogOutForgetsTheFriends) {
    defaults()->setStringForKey("installFriendsInfo", "[1]");
    EXPECT_FALSE(FBUtilies::fbIsLogin());
    FBUtilies::fbLogout();
    EXPECT_EQ(defaults()->getStringForKey("installFriendsInfo"), "");
}

TEST_F(SocialBridge, EachNewCityLevelIsReportedOnce) {
    defaults()->setIntegerForKey("catch_mb_level", 0);
    // Both calls with 4 report nothing, 5 is reported once despite its repetition, and 6 also
    // causes a tracking event.
    for (int level : {4, 4, 5, 5, 6}) AppLibHelper::fbEventMainBuildingLevel(level);
    EXPECT_EQ(calls(), "fbEventAchievedLevel 5;fbEventAchievedLevel 6;trackEvent reach_level_6;");
}

TEST_F(SocialBridge, BothLegalTextsAreIncluded) {
    EXPECT_FALSE(AppLibHelper::getServiceTerms(1).empty());
    EXPECT_FALSE(AppLibHelper::getServiceTerms(2).empty());
    EXPECT_NE(AppLibHelper::getServiceTerms(1), AppLibHelper::getServiceTerms(0));
}

}
}
