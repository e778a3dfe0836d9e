/*
 * Checks the bridge from CCDevice to the Java shell in both directions. The Java class shell/Calls
 * records each call as a line of method name and arguments, and gives back the text set with
 * answerWith. Reading the record with heard also empties it, so each check sees just the calls
 * made since the previous one. The last test is separate and checks which log lines reach a
 * listener.
 */
#include "Classes/app/shell/CCDevice.h"

#include "engine/device/Shell.h"

using namespace game;

namespace {
/// Returns the calls that the shell has received since the last call of this function, one per line.
std::string heard() {
    ShellValue calls;
    Shell::call("shell/Calls", "take", "()Ljava/util/ArrayList;", {}, &calls);
    std::string lines;
    auto* list = dynamic_cast<Array*>(Shell::box(calls).get());
    // Line breaks go between the calls only, so a single call compares equal to its plain line. No
    // calls, or a result that is not a list, give an empty text.
    for (unsigned i = 0; list && i < list->count(); ++i) lines += (i ? "\n" : "") + list->stringAt(i);
    return lines;
}

// The answer stays in force for later calls until it is replaced, so one call can serve a whole
// table of cases.
void answerWith(const std::string& text) { Shell::call("shell/Calls", "setAnswer", "(Ljava/lang/String;)V", {text}); }

struct DeviceTest : testing::Test {
    // Discards calls left over from earlier work, which would otherwise show up in the first
    // comparison.
    void SetUp() override { heard(); }
    // Releases the pooled objects that the test's calls left behind.
    void TearDown() override { FramePool::shared().drain(); }
};
}

TEST_F(DeviceTest, CallsReachTheirMethods) {
    // Some shell methods have other names than the functions that call them: openURL arrives as
    // showWebView and updateVersion as gotoMarket. The clipboard text is a character of four UTF-8
    // bytes, which JNI's modified UTF-8 encodes differently, so it exposes a wrong conversion. The
    // cases that return a bool check the result as well.
    struct Case {
        std::function<void()> call;
        const char* heard;
    } cases[] = {
        {[] { CCDevice::openURL("u"); }, "showWebView u"},
        {[] { CCDevice::clipboardSetText("\xF0\x9F\x90\xB4"); }, "clipboardSetText \xF0\x9F\x90\xB4"},
        {[] { CCDevice::sendMail("a", "b", "c"); }, "sendMail a b c"},
        {[] { CCDevice::updateVersion("u"); }, "gotoMarket u"},
        {[] { CCDevice::onUploadPhoto(7, 2, 1); }, "onUploadPhoto 7 2 1"},
        {[] { CCDevice::login_Platform(3); }, "login_Platform 3"},
        {[] { CCDevice::logout_Platform(3); }, "logout_Platform 3"},
        {[] { CCDevice::pushNotice(987, 60, "t", "1", "2"); }, "pushNotification 987 60 t 1 2"},
        {[] { CCDevice::cancelNotice(987); }, "cancelNotification 987"},
        {[] { CCDevice::clearPushCache(); }, "clearPushCache"},
        {[] { CCDevice::finishGame(); }, "finishGame"},
        {[] { CCDevice::setTestinUser("7"); }, "setTestinUser 7"},
        {[] { CCDevice::doPlatformCollectUserInfo("a", "b", "c"); }, "doSetHelpShiftUserInfo a b c"},
        {[] { CCDevice::doPlatformLogin(); }, "doPlatformLogin"},
        {[] { CCDevice::doPlatformQuit(); }, "doPlatformQuit"},
        {[] { CCDevice::GooglePlusLogin(); }, "GooglePlusLogin"},
        {[] { CCDevice::GooglePlusLogout(); }, "GooglePlusLogout"},
        {[] { CCDevice::rateApp(); }, "rate"},
        {[] { EXPECT_TRUE(CCDevice::hasEnoughSpace(5)); }, "hasEnoughSpace 5"},
        {[] { EXPECT_TRUE(CCDevice::isAvailable_Platform(3)); }, "isAvailable_Platform 3"},
        {[] { EXPECT_TRUE(CCDevice::isConnected_Platform(3)); }, "isConnected_Platform 3"},
        {[] { EXPECT_TRUE(CCDevice::GooglePlusIsLogin()); }, "GooglePlusIsLogin"},
    };
    for (auto& each : cases) {
        each.call();
        // Equality with one line also proves that the function made exactly one shell call.
        EXPECT_EQ(heard(), each.heard);
    }
}

TEST_F(DeviceTest, TextsAreReturnedByTheirMethods) {
    answerWith("4.4");
    // The answer is the same for all cases, so the recorded method name is what tells them apart.
    // Only getOSVersion changes the text: "4.4" comes back as "Android4.4".
    struct Case {
        std::string (*ask)();
        const char *answer, *heard;
    } cases[] = {
        {CCDevice::getChannel, "4.4", "getChannel"},
        {CCDevice::getDeviceUid, "4.4", "getUid"},
        {CCDevice::getAccountInfo, "4.4", "getAccountInfo"},
        {CCDevice::clipboardGetText, "4.4", "clipboardGetText"},
        {CCDevice::getPublishRegion, "4.4", "getPublishRegion"},
        {CCDevice::getPublishChannelId, "4.4", "getPublishChannelId"},
        {CCDevice::getSDcardPath, "4.4", "getSDcardPath"},
        {CCDevice::getPushRecordData, "4.4", "getPushRecordData"},
        {CCDevice::getPushClickData, "4.4", "getPushClickData"},
        {CCDevice::getDeviceModel, "4.4", "getDeviceModel"},
        {CCDevice::getOSVersion, "Android4.4", "getOSVersion"},
    };
    for (auto& each : cases) {
        EXPECT_EQ(each.ask(), each.answer) << each.heard;
        EXPECT_EQ(heard(), each.heard);
    }
}

TEST_F(DeviceTest, ConstantValuesAreReadOnlyOnce) {
    struct Case {
        std::string (*ask)();
        const char* heard;
    } cases[] = {{CCDevice::getLanguage, "getLanguage"},
                 {CCDevice::getVersionName, "getVersionName"},
                 {CCDevice::getHandSetInfo, "getHandSetInfo"},
                 {CCDevice::getVersionCode, "getVersionCode"}};
    // An empty answer is not kept, so the second request asks the shell again and keeps the first
    // text that is not empty. The third request returns that text although the shell would now say
    // "other". The test does not reset the kept values, so it needs a process in which none of
    // them has been read successfully before.
    for (auto& each : cases) {
        answerWith("");
        EXPECT_EQ(each.ask(), "");
        answerWith(each.heard);
        EXPECT_EQ(each.ask(), each.heard);
        answerWith("other");
        EXPECT_EQ(each.ask(), each.heard);
        // Three requests leave two recorded calls, for example "getLanguage" twice, because the
        // third was answered from memory.
        EXPECT_EQ(heard(), std::string(each.heard) + "\n" + each.heard);
    }
}

TEST_F(DeviceTest, PlatformLogInOmitsEmptyValues) {
    // Of the four values two remain: userName is dropped because it is empty, and "other" is not
    // taken over. The number 1 is readable as the text "1".
    answerWith(R"({"userName": "", "userId": "7", "is_connect": 1, "other": "x"})");
    Dictionary* info = CCDevice::getLoginedInfo_Platform(3);
    EXPECT_EQ(info->count(), 2u);
    EXPECT_EQ(info->stringForKey("userId"), "7");
    EXPECT_EQ(info->stringForKey("is_connect"), "1");
    // Text that is not JSON gives an empty dictionary and not null, so a caller can query the
    // result without a check.
    answerWith("damaged");
    EXPECT_EQ(CCDevice::getLoginedInfo_Platform(3)->count(), 0u);
}

TEST_F(DeviceTest, DeviceLogOmitsDebugLines) {
    std::vector<std::string> lines;
    log::setListener([&](log::Level, const std::string& line) { lines.push_back(line); });
    log::debug("what a player wrote");
    log::info("what the game does");
    // The listener refers to the local vector, so it must be gone before the vector is.
    log::setListener(nullptr);
    // Exactly one line may arrive; the debug line, which could carry a player's words, must be
    // missing.
    EXPECT_THAT(lines, testing::ElementsAre("what the game does"));
}
