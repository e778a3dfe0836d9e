/*
 * Brings the player's data onto the HUD: resources, gold, level, power, VIP, stamina and portrait.
 * Changes are found by comparing with snapshots: `updateCityResourece` lets the differences from
 * `m_seen` fly up before `updateResStatus` renews it, and `followEffects` does the same with
 * `m_effects`. A rise in power goes from `showLord` to `controllerPowerAni`, whose timer counts up
 * while a sequence of actions ends the display. `m_powerCount.isRunning` keeps a second count from
 * starting meanwhile.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/Ext/webPictures/HFHeadImgNode.h"
#include "Classes/command/lord/ProfileCommands.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/net/request/city.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/hud/CountingGold.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/hud/UIComponentGold.h"
#include "Classes/view/hud/resourceIcon.h"

// The lord, his resources and his gold on the main HUD.

namespace game {

namespace {
PlayerInfo& player() { return data()->playerInfo; }
int amountOf(ResourceType type) { return data()->resourceInfo.amount(type); }

constexpr float pictureSize = 77;
constexpr float powerSize = 22, countingPowerSize = 36;
constexpr float powerStep = 0.03f;

/// Returns the player's VIP level at this time; -1 if the VIP time has ended by then.
int vipLevelAt(int time) { return player().vipEndTime > time ? VipUtil::getVipLevel(player().vipScore) : -1; }

/// Returns numbers that describe the temporary effects: those of VIP time, office, items and alliance. If the effects change, so do the
/// numbers.
std::vector<float> passingEffects() {
    // These two numbers are present even without any effect, so the result is never empty.
    // `followEffects` relies on that to recognise its first call.
    std::vector<float> effects{static_cast<float>(vipLevelAt(now())), static_cast<float>(text::toInt(player().officer))};
    // The id is stored with the value, so one effect that replaces another of equal value still
    // counts as a change.
    const auto add = [&effects](int id, float value) { effects.insert(effects.end(), {static_cast<float>(id), value}); };
    // Ended effects are skipped, so the list changes when time runs out, even if the data does
    // not.
    for (const auto& [id, status] : data()->statusList)
        if (status.endTime > now()) add(id, static_cast<float>(status.value));
    if (player().isInAlliance())
        for (const auto& [id, value] : research()->allianceEffects) add(id, value);
    return effects;
}
}

// Display of resources and gold

void UIComponent::updateResStatus() {
    m_level->setString(CC_ITOA(player().level));
    m_goldCounter->setGoldValue(player().gold);
    const std::pair<CCLabelZD*, ResourceType> stores[] = {
        {m_wood, ResourceType::Wood}, {m_food, ResourceType::Food}, {m_iron, ResourceType::Iron}, {m_stone, ResourceType::Stone}};
    for (const auto& [label, type] : stores) label->setString(CC_ITOA_K(amountOf(type)));
    // From here on these amounts count as seen, and `flyChange` measures the next change from
    // them.
    updateOldResource();
    updateUIGoldStatus(player().gold);
}

void UIComponent::updateGold(int gold) {
    // Stored first, because `updateResStatus` reads the gold from the player.
    player().gold = gold;
    updateResStatus();
}

void UIComponent::updateUIGoldStatus(int gold) { m_titleGold->countTo(gold); }

void UIComponent::updateOldResource() {
    for (int type = 0; type < resourceTypes; ++type) m_seen[type] = amountOf(static_cast<ResourceType>(type));
}

void UIComponent::updateCityResourece(Object* onlyNumbers) {
    // The mere presence of a `Boolean` suppresses the flying texts; its value is not read. Null or
    // another kind of object lets them fly.
    if (!dynamic_cast<Boolean*>(onlyNumbers) && m_UserNode->isVisible()) {
        const std::pair<ResourceType, Node*> bars[] = {{ResourceType::Wood, m_woodBarNode},
                                                       {ResourceType::Food, m_foodBarNode},
                                                       {ResourceType::Iron, m_ironBarNode},
                                                       {ResourceType::Stone, m_stoneBarNode}};
        for (const auto& [type, bar] : bars) flyChange(type, bar);
    }
    // Must come last: it renews `m_seen`, after which every change would be 0.
    updateResStatus();
}

void UIComponent::flyChange(ResourceType type, const Node* bar) {
    constexpr int sinks = 3, rises = 2, fontSize = 20;
    constexpr float gainBelow = -30, fromBar = 60;
    constexpr Color3 good{0, 255, 0}, bad{255, 0, 0};
    // If 500 was seen and there are 620 now, a green "+120" flies from below the bar. With 450
    // now, the loss of 50 flies in red from height 0.
    const int change = minus(amountOf(type), m_seen[static_cast<int>(type)]);
    if (change == 0) return;
    const bool isGain = change > 0;
    CCCommonUtils::flyUiResText((isGain ? "+" : "") + CC_CMDITOA(change), m_flyingTexts,
                                Point(bar->getPositionX() + fromBar, isGain ? gainBelow : 0), isGain ? good : bad, isGain ? rises : sinks,
                                fontSize);
}

void UIComponent::onResBarShow() {
    // Only stone and iron have to be unlocked; the bars of wood and food are left alone.
    m_stoneBarNode->setVisible(buildings()->isUnlocked(ResourceType::Stone));
    m_ironBarNode->setVisible(buildings()->isUnlocked(ResourceType::Iron));
}

Node* resourceIcon(int resourceType) {
    // Callers must be ready for null, which stands for a missing HUD as well as for a type outside
    // 0 to 3.
    if (!UIComponent::exists() || resourceType < 0 || resourceType > 3) return nullptr;
    Node* const icons[] = {hud()->m_woodIcon, hud()->m_foodIcon, hud()->m_ironIcon, hud()->m_stoneIcon};
    return icons[resourceType];
}

void UIComponent::playIconByType(int resourceType) {
    if (Node* icon = resourceIcon(resourceType)) icon->runAction(Sequence::create(ScaleTo::create(0.1f, 1.2f), ScaleTo::create(0.1f, 1)));
}

void UIComponent::onFlygoldShow() {
    m_allianceAni->removeAllChildren();
    m_allianceAni->setVisible(false);
}

// Display of level, experience and power

void UIComponent::setUserData() {
    showLord();
    askForDueLevel();
}

void UIComponent::showLord() {
    m_level->setString(CC_ITOA(player().level));
    m_expBar->setScaleX(fractionOf(player().exp, player().maxExp));
    player().curTotalPower = player().getTotalPower();
    // A label that reads 0 has not shown any power yet, so the first value appears at once instead
    // of being counted up.
    const bool isNew = text::toDouble(m_power->getString()) == 0;
    // Only a rise is counted up. An equal or lower power is shown directly and becomes the base
    // for the next comparison. A rise during a running count is left to that count, which reads
    // the power again at its end.
    if (isNew || player().curTotalPower <= player().lastTotalPower) {
        m_powerCount.isRunning = false;
        showPower(player().curTotalPower);
        player().lastTotalPower = player().curTotalPower;
    } else if (!m_powerCount.isRunning) {
        controllerPowerAni();
    }
}

void UIComponent::askForDueLevel() {
    constexpr int mostRequests = 4;
    // `setUserData` comes here on each update, so the limit stops the requests if the experience
    // stays above the maximum. Experience equal to the maximum does not ask yet.
    if (player().exp <= player().maxExp || m_levelUpRequests == mostRequests) return;
    ++m_levelUpRequests;
    (new UserLevelCommand)->sendAndRelease();
}

void UIComponent::showPower(double power) { m_power->setString(CC_CMDITOAL(largeNumber(std::max(power, 0.0)))); }

void UIComponent::controllerPowerAni() {
    constexpr int most = 9;
    constexpr float before = 0.3f, pulse = 0.08f, after = 0.2f;
    m_powerCount.isRunning = true;
    m_power->setFontSize(countingPowerSize);
    player().curTotalPower = player().getTotalPower();
    m_powerCount.target = player().curTotalPower;
    double start = player().lastTotalPower;
    // With no earlier power to start from, the start is worked out from the announced gain: a
    // target of 1000 with 200 announced starts at 800. It never falls below 1.
    if (start < 1 && m_powerCount.announced > 0) start = std::max(m_powerCount.target - m_powerCount.announced, 1.0);
    const double difference = m_powerCount.target - start;
    // One pulse for every two points, between 1 and 9. A difference of 200 gives 9 pulses and
    // steps of 200 / 18, about 11; a difference of 5 gives 3 pulses and the smallest step, 1.
    const int pulses = difference >= 2 * most ? most : std::max(wholeNumber(std::ceil(difference / 2)), 1);
    m_powerCount.step = std::max(wholeNumber(difference / (2 * pulses)), 1);
    m_powerCount.shown = start;
    schedule(&UIComponent::playPowerAni, powerStep);
    // For 9 pulses this waits 0.3 + 2 * 0.08 * 9 = 1.74 seconds. The count above, with about 20
    // ticks of 0.03 seconds, is over well before that, and the large digits stay until then.
    m_LvBG->runAction(Sequence::create(DelayTime::create(before + 2 * pulse * static_cast<float>(pulses)),
                                       Callback::createWeak(this, &UIComponent::playPowerAniEnd), DelayTime::create(after),
                                       Callback::createWeak(this, &UIComponent::playPowerAniEnd2)));
}

void UIComponent::playPowerAni(float) {
    PowerCount& count = m_powerCount;
    // The last step may pass the target, as in 800 + 19 * 11 = 1009. The next tick corrects this
    // to the exact value and stops the timer.
    if (count.shown < count.target) {
        count.shown += count.step;
    } else {
        // Takes in power that was gained while the count was running.
        count.shown = count.target = std::max(count.target, player().getTotalPower());
        count.announced = 0;
        unschedule(&UIComponent::playPowerAni);
    }
    showPower(count.shown);
}

void UIComponent::playPowerAniEnd() {
    // Stops the count if it has not reached its target by now, so that no later tick overwrites
    // the final value.
    unschedule(&UIComponent::playPowerAni);
    m_powerCount.announced = 0;
    m_power->setFontSize(powerSize);
    showPower(player().getTotalPower());
}

void UIComponent::playPowerAniEnd2() {
    // Repeated because the power may have changed during the short pause since the first end.
    playPowerAniEnd();
    // Cleared only now, so no new count can start during that pause.
    m_powerCount.isRunning = false;
    // The power may have changed during the animation, so store the latest value.
    player().lastTotalPower = player().curTotalPower = std::max(player().getTotalPower(), 0.0);
}

void UIComponent::playAddPowerAni(Object*) {
    if (!m_powerCount.isRunning) controllerPowerAni();
}

void UIComponent::onPlayExpParticle(Object*) { sparkle(m_expParticleNode, "Collection_exp_"); }
void UIComponent::onPlayPowerParticle(Object*) { sparkle(m_powerParticleNode, "Collection_fig_"); }

void UIComponent::sparkle(Node* place, const std::string& particles) {
    constexpr int kinds = 5;
    // One parent holds all five effects, so removing it after half a second removes them together.
    Node* sparks = Node::create();
    for (int kind = 1; kind <= kinds; ++kind) sparks->addChild(ParticleController::createParticle(particles + CC_ITOA(kind)));
    place->addChild(sparks);
    sparks->runAction(Sequence::create(DelayTime::create(0.5f), RemoveSelf::create()));
}

// Display of VIP level and stamina

void UIComponent::refreshVIPTime(float) { refreshVIPStatus(nullptr); }

void UIComponent::refreshVIPStatus(Object*) {
    m_vipText->setString(CC_ITOA(VipUtil::getVipLevel(player().vipScore)));
    buildings()->checkFreeTime(true);
    const int left = minus(player().vipEndTime, data()->getWorldTime());
    m_sprVipHui->setVisible(left < 1);
    // Calls itself again 2 seconds after the VIP time ends, when the remaining time is below 1. No
    // further call is planned then.
    if (left >= 1) scheduleOnce(&UIComponent::refreshVIPTime, static_cast<float>(left) + 2);
}

void UIComponent::followEffects() {
    // The number of wishes depends on the VIP level, so request the wishes after the level has changed. Wait 2 seconds before that: the
    // server counts the wishes, and its clock may be a little behind.
    constexpr int lag = 2;
    // If VIP time ends at 1000, the effects below change at 1000 but this level only at 1002, and
    // the wishes are requested then.
    const int wishLevel = vipLevelAt(now() - lag), wishLevelBefore = std::exchange(m_wishLevel, wishLevel);
    const std::vector<float> before = std::exchange(m_effects, passingEffects());
    // The first call has nothing to compare with and only fills the snapshots.
    if (before.empty()) return;
    if (wishLevel != wishLevelBefore) request::wishes();
    if (m_effects != before) ScienceController::tellOfEffects();
}

void UIComponent::onUpdateStamine(Object*) {
    const float filled = fractionOf(world()->stamina, data()->worldConfig.monsterCount);
    m_stamineBar->setScaleX(filled);
    m_staminePro->setScaleX(filled);
}

void UIComponent::addStaminePro() {
    // Must run before `showStaminaRing`, which uses the ring without testing for it. The ring
    // takes the place of `m_staminePro`, hidden below.
    m_staminaRing = ProgressTimer::create(CCLoadSprite::createSprite("main_load_01.png"));
    m_staminaRing->setType(ProgressTimer::Type::Radial);
    m_staminaRing->setAnchorPoint(0.5f, 0.5f);
    m_staminePro_Node->addChild(m_staminaRing);
    m_staminePro->setVisible(false);
    showStaminaRing();
}

void UIComponent::showStaminaRing() {
    // Only this section of the ring is visible: the shield with the lord's level covers the rest.
    constexpr float start = 0.34f, length = 0.59f;
    // Empty stamina gives 34 percent, half gives 100 * (0.34 + 0.295) = 63.5 and full gives 93.
    m_staminaRing->setPercentage(100 * (start + length * fractionOf(world()->stamina, data()->worldConfig.monsterCount)));
}

// Portrait of the lord

void UIComponent::onChangePic(Object*) { showPicture(player().getPic()); }

void UIComponent::showPicture(const std::string& frameName) {
    m_pic->removeAllChildren();
    // The local picture is put up in any case; a player without a custom picture keeps it.
    m_pic->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(frameName), pictureSize, true));
    // Done before the test below, so an earlier load is also cancelled when the player has gone
    // back to a local picture.
    if (m_headPicture) m_headPicture->cancel();
    if (!player().isUseCustomPic()) return;
    if (!m_headPicture) m_headPicture = HFHeadImgNode::create();
    m_headPicture->initHeadImgUrl2(m_pic, player().getCustomPicUrl(), 1, pictureSize);
}

}
