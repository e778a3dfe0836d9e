/*
 * Checks the web view, the names and flags of languages, and the saving of feedback answers. Fake
 * shell functions and a network answerer stand in for the outside world and write into strings
 * local to their test, so they are removed before that test ends.
 */
#include "Classes/Ext/GUI/CCWebView.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/chat/TestFeedBackController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/view/popup/chat/moderators/MODLanguageView.h"
#include "engine/device/Shell.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

using SupportPages = GameStage;

TEST_F(SupportPages, AWebPageClosesWithItsNode) {
    const std::string activity = "org/dro/VEK/ZD";
    std::string calls;
    Shell::setFunction(activity, "getInstance", [](const auto&) { return Ref<Object>(String::create("activity")); });
    for (const std::string method : {"displayWebView", "updateURL", "removeWebView"})
        Shell::setFunction(activity, method, [&calls, method](const std::vector<ShellValue>& arguments) {
            calls += method;
            // Argument 0 is left out, so the record of displayWebView begins with the x of 20.
            for (std::size_t i = 1; i < arguments.size(); ++i)
                calls += " " + static_cast<Value*>(Shell::box(arguments[i]).get())->stringValue();
            calls += "; ";
            return ShellValue();
        });
    CCWebView::create(Point(20, 30), Size(600, 700), scene())->loadFile("help.html");
    scene()->removeAllChildren();
    frames(1);
    // The x and the size pass unchanged, while y 30 arrives as 122. No close is requested: taking
    // the node off the scene is enough to cause removeWebView.
    EXPECT_EQ(calls, "displayWebView 20 122 600 700; updateURL file:///android_asset/help.html; removeWebView; ");
    Shell::clearFunctions();
}

TEST_F(SupportPages, LanguagesHaveNamesAndFlags) {
    EXPECT_EQ(getStringByType("ms", LanguageName), "Indonesia");
    EXPECT_EQ(getStringByType("xx", LanguageFlag), "");
    // For a player registered in CN, the flag of zh_TW depends on showCountryFlag: CN.png while it
    // is off, TW.png once it is on.
    data()->playerInfo.regCountry = "CN";
    EXPECT_EQ(getStringByType("zh_TW", LanguageFlag), "CN.png");
    data()->showCountryFlag = true;
    EXPECT_EQ(getStringByType("zh_TW", LanguageFlag), "TW.png");
}

TEST_F(SupportPages, OnlyChangedAnswersAreSavedAndOnlyOnce) {
    ASSERT_TRUE(logIn());
    TestFeedBackController* feedback = TestFeedBackController::shared();
    feedback->initFeedBack();
    ASSERT_TRUE(eventually([&] { return feedback->getHasInit(); }));
    std::string saved;
    NetController::shared()->setAnswerer([&](const std::string& name, Dictionary* params) -> Dictionary* {
        if (name == "suggestion.save") saved += params->stringForKey("index") + "=" + params->stringForKey("suggestion") + " ";
        return nullptr;
    });
    // Only answer 2 changes, so a save of another answer would show up in the text, and the second
    // sendCmd must add nothing.
    post("TESTFEEDBACK_DATACHANGE", rowOf({{"index", 2}, {"suggestion", "Never"}}));
    feedback->sendCmd();
    feedback->sendCmd();
    frames(2);
    EXPECT_EQ(saved, "2=Never ");
    NetController::shared()->setAnswerer(nullptr);
}

}
}
