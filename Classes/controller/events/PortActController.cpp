/*
 * Handles the gifts of a harbour: daily sign-in, rewards for time spent online, and a cargo ship
 * that arrives at a set time. Log-in supplies the online steps and the cargo's state; after that,
 * commands fetch data and their answers come back through the `end` methods, which update the
 * fields and post a notification for the screens. Wherever a reward is both shown and added to the
 * player's stock, showing comes first, because the amount displayed may be worked out from the
 * stock still held.
 */
#include "Classes/controller/events/PortActController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/command/events/SeasonalCommands.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/quests/Reward.h"
#include "engine/effect/Particles.h"
#include "engine/run/Calendar.h"

namespace game {

namespace {
constexpr int mostSteps = 99, flightLevel = 4;

PortActController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&PortActController::purgeData);

const InitStepEntry s_logIn(19, [](Dictionary* state) {
    const auto part = [](const Dictionary* whole, const char* key) { return CCCommonUtils::castDict(whole->objectForKey(key)); };
    const Dictionary* config = part(state, "dataConfig");
    // The steps must be known before exchange data arrives, because `endGetExchangeData` looks for
    // one reward list per step.
    port()->parseTimeDiv(part(config, "online_reward"));
    port()->isCargoOn = part(config, "function_on")->boolForKey("k4");
    port()->cargoTime = part(state, "cargo")->intForKey("rewardTime");
    port()->cargoText = part(state, "cargo")->stringForKey("rewardInfo");
    port()->isSignedIn = part(state, "user")->boolForKey("signIn");
});

// Without "rewardAdd" the record holds a new total, and the gain is that total minus the stock: 12
// with 9 held gives 3. The stock must therefore not have been raised yet. A record without any of
// these keys gives 0.
int amountGained(const Dictionary* item) {
    if (item->has("rewardAdd")) return item->intForKey("rewardAdd");
    const char* total = item->has("count") ? "count" : "countString";
    return item->has(total) ? item->intForKey(total) - toolInfo(item->intForKey("itemId")).getCNT() : 0;
}

Node* prizeOf(const std::string& itemId, int amount, bool sparkling) {
    Node* prize = Node::create();
    for (int i = 1; sparkling && i <= 3; ++i) prize->addChild(ParticleController::createParticle("MallBag_" + std::to_string(i), {0, 65}));
    Sprite* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getIcon(itemId), true), 130);
    icon->setAnchorPoint(0.5f, 0);
    prize->addChild(icon);
    CCLabelZD* label = CCLabelZD::create("+ " + CC_CMDITOA(amount), 24);
    label->setColor({0, 255, 0});
    label->setAnchorPoint(0.5f, 0);
    prize->addChild(label);
    return prize;
}
}

// Two times on the same day have the same next midnight. If midnights fell on multiples of 86400,
// then 90000 and 100000 would both lead to 172800 and count as one day.
bool isAnotherDayThan(int time) { return calendar::nextMidnight(time) != calendar::nextMidnight(now()); }

PortActController* PortActController::getInstance() {
    if (!s_instance) s_instance = new PortActController;
    return s_instance;
}

void PortActController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

// Sign-in

void PortActController::startGetDailyRwdData() { (new DailyRewardInitCommand)->sendAndRelease(); }

void PortActController::endGetDailyRwdData(const Dictionary* answer) {
    if (!answer) return;
    signInRows.clear();
    currentDay = answer->intForKey("currentDay");
    isSignedIn = answer->boolForKey("isValid");
    isVipSignedIn = answer->boolForKey("isVipValid");
    // If a day occurs twice, the later row replaces the earlier one.
    for (const Dictionary* row : rowsUnder(answer, "loginReward")) signInRows.insert_or_assign(row->intForKey("day"), DailyRwdInfo(row));
    if (signInRows.empty()) return;
    // This notification is shared with the exchange data: 2 announces the sign-in rows and 1 the
    // exchange rows. An answer without rows returns above and is not announced.
    post("port.data.init", Integer::create(2));
    isLastDayTold = false;
}

void PortActController::startGetCheckInRwd(bool vip, int num, int newNum, int oldNum) {
    (new DailyRewardCheckInCommand(vip, num, newNum, oldNum))->sendAndRelease();
}

void PortActController::endGetCheckInRwd(const Dictionary* answer, bool vip) {
    if (!SeasonalCommand::hintError(answer)) {
        // The day is capped at the number of rows, so a 31 from the server becomes 30 when there
        // are 30 rows.
        currentDay = std::min(answer->intForKey("day"), static_cast<int>(signInRows.size()));
        (vip ? isVipSignedIn : isSignedIn) = true;
        if (Array* rewards = answer->arrayForKey("reward")) {
            // Has to run before `retReward`, as a gain may be computed from the stock held before
            // the gift.
            flyReward(rewards, true);
            prizes()->retReward(rewards, true);
        }
        if (!vip) flyHintById(isLastDayTaken() ? texts::lastGiftClaimed : texts::nextGiftTomorrow);
    }
    // Posted after an error as well, with the day unchanged, so a waiting screen still hears that
    // the request is over.
    post(vip ? "port.vip.loginRd.end" : "port.loginRd.end", Integer::create(currentDay));
}

// Time online

void PortActController::parseTimeDiv(const Dictionary* config) {
    // Reading stops at the first missing key: k1, k2 and k4 give two steps. Steps are in minutes
    // and must ascend for `getLvByTime` to work.
    m_steps.clear();
    for (int i = 1; i <= mostSteps && config->has("k" + std::to_string(i)); ++i)
        m_steps.push_back(config->intForKey("k" + std::to_string(i)));
}

int PortActController::getLvByTime(long seconds) const {
    // The index of the first unmet step equals the number of steps reached. With steps of 5, 15
    // and 30 minutes, 900 seconds gives 2, since a step counts from its exact second; past the
    // last step the result is 3.
    const auto unmet = std::find_if(m_steps.begin(), m_steps.end(), [seconds](int minutes) { return seconds < minutes * 60L; });
    return static_cast<int>(unmet - m_steps.begin());
}

// Adds the time since the server's figure arrived: 300 seconds received at 1000 make 360 at 1060.
int PortActController::getOnlineTime() const { return m_onlineSeconds + now() - m_onlineStamp; }

// Levels count from 1, unlike the vector's indices. A level outside the list gives 0 minutes.
int PortActController::getStep(int level) const { return level >= 1 && level <= static_cast<int>(m_steps.size()) ? m_steps[level - 1] : 0; }

void PortActController::takeOnlineTime(const Dictionary* online) {
    if (!online) return;
    usedTime = online->intForKey("use");
    m_onlineSeconds = online->intForKey("online");
    // The stamp has to be renewed with the seconds above; with an old stamp `getOnlineTime` would
    // count the same time twice.
    m_onlineStamp = now();
}

void PortActController::startGetExchangeData(int notify) { (new TimeExchangeInitCommand(notify))->sendAndRelease(); }

void PortActController::endGetExchangeData(const Dictionary* answer, int notify) {
    exchangeRows.clear();
    takeOnlineTime(answer->dictForKey("onlineReward"));
    if (const Dictionary* table = answer->dictForKey("xml")) {
        for (int level = 1; level <= static_cast<int>(m_steps.size()); ++level)
            if (Array* rewards = table->arrayForKey("rewardID" + std::to_string(level))) exchangeRows[level] = {level, rewards};
        // The player's own city level is stored first, before `take` looks for a level in the
        // table.
        castleLevel = buildings()->getMainCityLv();
        take(table, "castleLV", castleLevel);
    }
    if (notify == 1)
        post("port.time.exchange");
    else
        post("port.data.init", Integer::create(1));
}

void PortActController::startExchange(int level, const Outcome& outcome) {
    (new TimeExchangeCommand(getStep(level), getOnlineTime()))->sendAndRelease(outcome);
}

void PortActController::endExchange(const Dictionary* answer) {
    if (SeasonalCommand::hintError(answer)) {
        // An error may still bring corrected times. They are used when both are present, because
        // `takeOnlineTime` overwrites both fields; otherwise nothing changes and nothing is
        // posted.
        if (!answer->has("online") || !answer->has("use")) return;
        takeOnlineTime(answer);
    } else {
        takeOnlineTime(answer->dictForKey("onlineReward"));
        SeasonalCommand::takeReward(answer);
    }
    post("port.time.exchange");
}

// The cargo ship

bool PortActController::isCanRwd() const { return isCargoOn && cargoTime > 0 && now() >= cargoTime; }

void PortActController::addPush() {
    // Cancel the notification that an earlier session has scheduled: its time may no longer be right.
    CCDevice::cancelNotice(cargoNoticeId);
    // The old notice has been cancelled by this point, so it also disappears when the ship is
    // switched off or has arrived. The test keeps the delay passed to `pushNotice` above zero.
    if (!isCargoOn || now() >= cargoTime) return;
    if (CCCommonUtils::isPushNotify(NoticesOfCargo))
        CCDevice::pushNotice(cargoNoticeId, cargoTime - now(), lang(texts::cargoShipHasArrived), "0", "16");
}

void PortActController::startTimeRwd() { (new TimeRwdCommand)->sendAndRelease(); }

void PortActController::endTimeRwd(Dictionary* answer) {
    if (const Dictionary* cargo = answer->dictForKey("cargo")) {
        take(cargo, "rewardInfo", cargoText);
        if (cargo->has("rewardTime")) {
            // The server sends milliseconds. The new time must be stored before `addPush`, which
            // computes the delay from it.
            cargoTime = worldSeconds(cargo->longForKey("rewardTime") / 1000);
            addPush();
        }
    }
    if (answer->stringForKey("errorCode").empty() && answer->dictForKey("reward")) {
        const std::vector<Dictionary*> goods = rowsUnder(answer->dictForKey("reward"), "goods");
        // `flyToolReward` expects each item under "value", so the goods are repacked into that
        // form with "count" renamed to "countString". This must precede `addTool`, since
        // `amountGained` subtracts the stock held.
        flyToolReward(
            listOf(goods,
                   [](const Dictionary* item, Dictionary* entry) {
                       fill(entry,
                            {{"value", rowOf({{"itemId", item->stringForKey("itemId")}, {"countString", item->stringForKey("count")}})}});
                   }),
            true);
        for (const Dictionary* item : goods)
            items()->addTool(item->intForKey("itemId"), item->intForKey("count"), item->stringForKey("uuid"));
    }
    post("msg.new.time.rwd.end", answer);
}

// Showing a reward

void PortActController::flyReward(const Array* rewards, bool up) {
    // Entries other than goods are dropped, so the list can end up empty; `flyToolReward` then
    // shows nothing.
    Array* items = Array::create();
    for (unsigned i = 0; i < rewards->count(); ++i)
        if (Dictionary* entry = rewards->dictAt(i); entry && entry->intForKey("type") == REWARD_GOODS) items->addObject(entry);
    flyToolReward(items, up);
}

void PortActController::flyToolReward(const Array* items, bool up) {
    // Only the first item is shown, however many the list holds.
    const Dictionary* item = items->dictAt(0) ? items->dictAt(0)->dictForKey("value") : nullptr;
    const int amount = item ? amountGained(item) : 0;
    // A gain of zero or less leaves the layer null, so the exit below covers that case as well as
    // a missing layer.
    Layer* layer = amount > 0 ? scenes()->getCurrentLayerByLevel(flightLevel) : nullptr;
    if (!layer) return;
    constexpr float way = 0.5f, rest = 1.25f;
    const Size window = windowSize();
    const Point centre(window.width / 2, window.height / 2);
    ColorLayer* shade = ColorLayer::create({0, 0, 0, 125}, window.width, window.height);
    Node* prize = prizeOf(item->stringForKey("itemId"), amount, up);
    prize->setPosition(centre);
    // Starts at nothing so that the first step can grow it to full size while it moves 90 points
    // up or down.
    prize->setScale(0);
    shade->addChild(prize);
    layer->addChild(shade);
    playSound("ui_loteryrwd");
    prize->runAction(Sequence::create(
        Spawn::create(EaseBackOut::create(ScaleTo::create(way, 1)),
                      EaseBackOut::create(MoveTo::create(way, centre + Point(0, up ? 90 : -90)))),
        DelayTime::create(rest),
        Spawn::create(EaseBackIn::create(ScaleTo::create(way, 0)), EaseBackIn::create(MoveTo::create(way, {centre.x, -80})))));
    // The wait must match the prize's own sequence: 0.5 + 1.25 + 0.5 = 2.25 seconds. The prize is
    // a child of the shade and goes with it, so a shorter wait would cut its flight off.
    shade->runAction(Sequence::create(DelayTime::create(way + rest + way), RemoveSelf::create()));
}

}
