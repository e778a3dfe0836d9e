#include "player/TestStore.h"

#include <memory>
#include <random>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/CommandBase.h"
#include "Classes/net/NetResult.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/Shell.h"

using namespace game;
using Arguments = std::vector<ShellValue>;

namespace {
/// Key of the purchases that are not consumed yet, stored as "order:product;" for each.
constexpr const char* heldKey = "test_store_purchases";
constexpr int cancelled = 1;

std::string held() { return UserDefaults::sharedUserDefault()->getStringForKey(heldKey); }

void hold(const std::string& purchases) {
    UserDefaults::sharedUserDefault()->setStringForKey(heldKey, purchases);
    UserDefaults::sharedUserDefault()->flush();
}

void report(const std::string& order, const std::string& product) {
    PayController::getInstance()->callPaymentCheck(order, std::to_string(now()), product, "test", "test");
}

void leaveWithoutPurchase() {
    data()->isInOuterActivity = data()->isPaying = false;
    PayController::getInstance()->onPayFailed(cancelled);
}

void finish(const std::string& product, bool isBought) {
    if (!isBought) {
        leaveWithoutPurchase();
        flyHintById("test_store_cancelled");
        return;
    }
    data()->isInOuterActivity = data()->isPaying = false;
    const std::string order = "test-" + std::to_string(now()) + "-" + std::to_string(std::random_device()());
    hold(held() + order + ":" + product + ";");
    report(order, product);
}

std::string priceOf(const std::string& product) {
    for (const auto& [id, pack] : data()->exchangeItems)
        if (pack->product_id == product) return PayController::getInstance()->getPriceText(pack);
    return product;
}

/// Asks the player whether to buy. `productPlace` is the index of the product id among the arguments, which differs between stores.
template <std::size_t productPlace>
ShellValue ask(const Arguments& arguments) {
    // Without a local server, nothing can be bought: the receipt is sent by a named command, which no other server answers.
    if (warnIfComingSoon()) {
        Director::getInstance()->performOnMainThread(&leaveWithoutPurchase);
        return {};
    }
    const std::string product = std::get<std::string>(arguments.at(productPlace));
    const auto isBought = std::make_shared<bool>(false);
    YesNoDialog* dialog = YesNoDialog::show(lang("test_store_question", priceOf(product)), [isBought] { *isBought = true; });
    // The purchase ends when the dialog is removed, no matter how it was closed.
    Node* watcher = Node::create();
    watcher->setCleanFunction(
        [product, isBought] { Director::getInstance()->performOnMainThread([product, isBought] { finish(product, *isBought); }); });
    if (dialog) dialog->addChild(watcher);
    return {};
}

ShellValue consume(const Arguments& arguments) {
    std::string left;
    for (const std::string& purchase : CCCommonUtils::splitString(held(), ";"))
        if (purchase.rfind(std::get<std::string>(arguments.front()) + ":", 0) != 0) left += purchase + ";";
    hold(left);
    return {};
}

ShellValue reportHeld(const Arguments&) {
    for (const std::string& purchase : CCCommonUtils::splitString(held(), ";"))
        if (const auto parts = CCCommonUtils::splitString(purchase, ":"); parts.size() == 2) report(parts[0], parts[1]);
    return {};
}

/// Lets the advertised offer open over the city only at the first start of a day, and not on a player's first day. The server cannot do
/// this: without the offer's id, the main screen has no button for it.
void limitAdvertising(Dictionary*) {
    const std::string key = "offer_day." + data()->playerInfo.uid, today = std::to_string(now() / secondsPerDay);
    const std::string last = defaults()->getStringForKey(key);
    if (last.empty() || last == today) events()->setShowPopupInfo(false);
    defaults()->setStringForKey(key, today);
}

/// Requests the repay event with a named command, because the log-in answer has no field for it. Each week has an event of its own, so also
/// requests it when a new day begins.
class RepayEvents : public Object {
public:
    static void follow(Dictionary*) {
        static const Ref<RepayEvents> instance = adopt(new RepayEvents);
        news()->addObserver(instance.get(), &RepayEvents::ask, "msg_new_day");
        instance->ask(nullptr);
    }

private:
    void ask(Object*) {
        auto* command = new CommandBase("repay.info");
        command->setSuccessCallback(Callback::create([](Object* result) {
            RepayController::getInstance()->initRepayInfo(CCCommonUtils::castDict(static_cast<NetResult*>(result)->getData()));
        }));
        command->sendAndRelease();
    }
};
}

void installTestStore() {
    static const InitStepEntry advertising(44, &limitAdvertising), repayEvent(44, &RepayEvents::follow);
    Shell::setFunction("org/dro/VEK/Loginment", "sendGooglePay", ask<0>);
    Shell::setFunction("org/dro/VEK/Loginment", "sendYingYongBaoPay", ask<1>);
    Shell::setFunction("org/dro/VEK/Payment", "onConsumeCallback", consume);
    Shell::setFunction("com/dro/vek/jni/Jni", "queryHistoryPurchase", reportHeld);
}
