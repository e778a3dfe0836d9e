/*
 * Plays the part of the Java shell in purchases and account bindings and checks how the game
 * reacts. tell() calls a native method as Java would, and shellCalls() shows which calls the game
 * made in the other direction. The tests work on the shared PayController, the shared settings and
 * the global data, so values set by one step are still there for the next. In the purchase tests,
 * a few frames have to run between a native call and the check of its result.
 */
#include <gmock/gmock.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/NetController.h"
#include "engine/device/Shell.h"
#include "tests/support/Stage.h"

using namespace game;

namespace {
using Texts = std::vector<std::string>;
constexpr const char* natives = "org/lumo/ext/Native";
constexpr const char* social = "com/dro/vek/sns/FBUtil";

/// Calls a native method of this Java class. The number, if given, is the first argument.
void tell(const char* type, const char* method, const Texts& texts, std::optional<int> number = {}) {
    // Builds the JNI signature from the arguments. A number and two texts give
    // "(ILjava/lang/String;Ljava/lang/String;)V". The number comes first in the signature and in
    // the argument list, because the two must agree.
    std::string signature = number ? "(I" : "(";
    std::vector<ShellValue> arguments(texts.begin(), texts.end());
    if (number) arguments.insert(arguments.begin(), *number);
    for (std::size_t i = 0; i < texts.size(); ++i) signature += "Ljava/lang/String;";
    EXPECT_TRUE(Shell::call(type, method, signature + ")V", arguments)) << method;
}

/// Returns the names of the methods that the game has called on the shell since the last call of this function.
Texts shellCalls() {
    ShellValue result;
    Shell::call("shell/Calls", "take", "()Ljava/util/ArrayList;", {}, &result);
    const auto* calls = dynamic_cast<Array*>(std::get<Ref<Object>>(result).get());
    Texts methods;
    // An entry is cut at its first space, which leaves the method's name. Without a space, find()
    // returns npos and substr() keeps the whole entry.
    for (unsigned i = 0; i < calls->count(); ++i) methods.push_back(calls->stringAt(i).substr(0, calls->stringAt(i).find(' ')));
    return methods;
}

struct PurchaseNativesTest : engine::Stage {
    // The answerer of a test may refer to that test's local variables, so it must not stay in the
    // shared controller after the test.
    void TearDown() override { NetController::shared()->setAnswerer(nullptr); }
    PayController* pay = PayController::getInstance();
    UserDefaults* settings = UserDefaults::sharedUserDefault();
};
}

TEST_F(PurchaseNativesTest, ReceiptsAreSentAndConsumed) {
    std::string sent;
    // Stands in for the server. Stores name their order id differently, so it is looked up as
    // "txid" first and as "orderId" otherwise. The separators are written even if a value is
    // empty, which explains the spaces at the end of some expected texts.
    NetController::shared()->setAnswerer([&](const std::string& name, Dictionary* proof) {
        const std::string order = proof->stringForKey(proof->has("txid") ? "txid" : "orderId");
        sent = name + " " + order + " " + proof->stringForKey("itemId") + " " + proof->stringForKey("pf") + proof->stringForKey("toUID");
        return rowOf({{"orderId", order}, {"status", 2}});
    });
    // The arguments of nativeCallPaySuccess contain no item id. The 7 in the first expected text
    // comes from here.
    pay->setItemId("7");
    const struct {
        const char *type, *method;
        Texts arguments;
        const char* sent;
    } cases[] = {{"org/dro/VEK/Payment", "nativeCallPaySuccess", {"g", "time", "product", "data", "signature"}, "pay g 7 "},
                 {natives, "nativeTstorePaymentSuccess", {"t", "data", "1"}, "pay.tstore t  "},
                 {natives, "nativeNstorePaymentSuccess", {"n", "nonce", "2"}, "pay.android n 2 nstore"},
                 {natives, "nativeCafebazaarPaymentSuccess", {"c", "token", "sku", "3"}, "pay.android c 3 cafebazaar"},
                 {natives, "nativeTencentPaymentSuccess", {"q", "open", "4"}, "pay.android q 4 tencent"},
                 {natives, "nativeAmazonPaymentSuccess", {"kind", "time", "sku", "user", "a", "5_100002"}, "pay.amazon a 5 100002"}};
    // Drops the calls recorded so far, so that the first comparison in the loop sees just the
    // calls of its own purchase.
    shellCalls();
    for (const auto& each : cases) {
        tell(each.type, each.method, each.arguments);
        frames(3);
        EXPECT_EQ(sent, each.sent);
        // The whole list is compared, so the test also fails if a purchase is consumed twice or if
        // the game calls something else on the shell.
        EXPECT_EQ(shellCalls(), Texts{"onConsumeCallback"}) << each.method;
    }
}

TEST_F(PurchaseNativesTest, FailedPurchasesEndInEachStore) {
    const GoldExchangeItem pack(rowOf({{"id", 1}}));
    // Follows one purchase from the call on the shell to its failure. The state must be Running
    // before the failure is reported. Otherwise a purchase that never started would pass the check
    // for Idle.
    const auto expectRoad = [&](const char* method, const std::function<void()>& fail) {
        EXPECT_THAT(shellCalls(), testing::Contains(method));
        EXPECT_EQ(pay->getPayState(), PayController::Running) << method;
        fail();
        frames(2);
        EXPECT_EQ(pay->getPayState(), PayController::Idle) << method;
    };
    // The publish channel decides which store callPayment() uses: the same pack goes to
    // sendGooglePay here and to sendYingYongBaoPay below, where the channel is "tstore".
    data()->publishChannel = "21102";
    pay->callPayment(&pack, "");
    expectRoad("sendGooglePay", [] { tell("org/dro/VEK/Payment", "nativeCallPayFailed", {"no"}, 1); });
    pay->payGoogle("product", nullptr);
    expectRoad("callBuyGold", [] { tell(natives, "nativeAndroidPaymentFail", {}); });
    pay->payForGold(5, "1", "USD", nullptr);
    expectRoad("doPay", [] { tell("org/dro/VEK/Pay", "nativeOnPayCallback", {""}, 3); });
    data()->publishChannel = "tstore";
    pay->payAndroid("a", "b", "c", "d");
    expectRoad("payClicked", [] { tell(social, "nativePayForGoldResult", {""}, 0); });
    pay->callPayment(&pack, "");
    // The record was last emptied before the failure of payAndroid() was reported. The exact
    // comparison therefore also shows that this failure made no call on the shell.
    EXPECT_EQ(shellCalls(), Texts{"sendYingYongBaoPay"});

    // The text is split at the colon: "gold_2" becomes the key in the settings and "£8" its value.
    // The pound sign is not ASCII and has to survive the way through Java.
    tell("com/dro/vek/PayGoogle", "nativeCallPayInfo", {"gold_2:£8"});
    frames(2);
    EXPECT_EQ(settings->getStringForKey("gold_2"), "£8");
    // Clears the channel, so that "tstore" does not stay selected in the global data.
    data()->publishChannel = "";
}

TEST_F(PurchaseNativesTest, OnlySuccessfulBindingsChangeTheAccount) {
    // The leading number is the result code, and 0 means success. The second and third call report
    // 3 and 1, so neither the Facebook id nor the account id may change: QuickLogin_OpenId stays
    // "open" and is not replaced by "other" or an empty text.
    tell(social, "nativeBindingGCResult", {"open", "id", "token", "Anna"}, 0);
    tell(social, "nativeBindingFBResult", {"other", "id2", "token2", "Ben"}, 3);
    tell(social, "nativeCreatNewGameResult", {""}, 1);
    EXPECT_EQ(settings->getStringForKey("QuickLogin_OpenId"), "open");
    EXPECT_EQ(settings->getStringForKey("QuickLogin_Tocken"), "token");
    EXPECT_EQ(settings->getStringForKey("googlePlayName"), "Anna");
    EXPECT_EQ(settings->getStringForKey("facebookUserID"), "");
    tell(social, "nativeBindingFBResult", {"open", "id2", "token2", "Ben"}, 0);
    // The status adds up the bound accounts: 1 for Facebook and 2 for Google, so both give 3.
    // Unbinding Google below leaves 1.
    EXPECT_EQ(settings->getStringForKey("QuickLogin_BingStatus"), "3") << "both are bound";
    tell(social, "nativeUnBindGCResult", {"x"}, 0);
    settings->reload();
    EXPECT_EQ(settings->getStringForKey("googlePlayID"), "");
    EXPECT_EQ(settings->getStringForKey("QuickLogin_BingStatus"), "1");
    // The text passed when unbinding becomes the new account id.
    EXPECT_EQ(settings->getStringForKey("QuickLogin_OpenId"), "x");
}

TEST_F(PurchaseNativesTest, BindingsCountWithoutAnAccountId) {
    // Starting from 0, the Facebook binding gives 1, and the Google binding then gives 1 + 2 = 3.
    settings->setStringForKey("QuickLogin_BingStatus", "0");
    // An empty ShellValue reaches Java as null. tell() takes strings and cannot express that, so
    // this test calls the shell directly.
    const ShellValue text = std::string("text"), missing;
    for (const auto& [method, status] : {std::pair("nativeBindingFBResult", "1"), {"nativeBindingGCResult", "3"}}) {
        Shell::call(social, method, "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
                    {0, text, missing, text, text});
        EXPECT_EQ(settings->getStringForKey("QuickLogin_BingStatus"), status) << method;
    }
}
