/*
 * Plays the short effects on a building: bursts of particles, and green texts with what was
 * gained. A finished job, a harvest by skill and new traps each have an entry method, and the
 * first two schedule a later stage for their text. A scheduled method receives only a time, so
 * m_harvestSeconds carries the harvest's length to showFlyOut. The bursts share m_burst, which is
 * emptied before a new one starts.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/effects/HarvestSkillAni.h"

// Effects on a building after a finished job, a harvest, or new traps.

namespace game {

namespace {
constexpr Color3 gainColor{0, 255, 0};
}

void FunBuild::flyText(const std::string& text, Point at, int size) {
    CCCommonUtils::flyUiResText(text, effects(), at, gainColor, 2, size);
}

void FunBuild::onPlayUpEnd(bool moved) {
    const FunBuildInfo* info = getInfo();
    if (!info) return;
    removeParticles(m_burst);
    const Point ground(getContentSize().width / 2, 60);
    // The castle gets three more bursts, placed relative to the ground point. At a width of 200
    // the ground is (100, 60), and the fireworks are at (-40, 190), (100, 360) and (200, 210).
    if (getType() == FUN_BUILD_CASTLE)
        for (Point sky : {Point(-140, 130), Point(0, 300), Point(100, 150)}) addParticles(m_burst, "Fireworks_", 1, 4, ground + sky);
    addParticles(m_burst, "CollectionOut_", 1, 4, ground);

    // A job that was finished early has already left its queue. Only in this case, show the hint that the building is done, and delay the
    // other effects until the hint has gone.
    const bool wasWaitedFor = queues()->getQueueQidByKey(std::to_string(m_id)) != 0;
    if (!moved && !wasWaitedFor) FunBuildController::hintDone(*info);
    // There are three timings. A job that ran to its end shows its gains after 0.6 s and sounds
    // after 1 s. One finished early shows the hint at once, the gains after 2.6 s and sounds after
    // 3 s. With `moved` set, only the sound follows, after 1 s.
    if (!moved) scheduleOnce(&FunBuild::onStopUpEffect, wasWaitedFor ? 0.6f : 2.6f);
    scheduleOnce(&FunBuild::playCompleteSound, moved || wasWaitedFor ? 1 : 3);
    post("guide_index_change", String::createWithFormat("MC_%d_%d", m_id, views::buildingOfTutorial()));
}

void FunBuild::playCompleteSound(float) { playSound("city_complete"); }

/// Shows the power and experience that the new level has brought.
void FunBuild::onStopUpEffect(float) {
    // This runs after a delay, so the building is looked up again and may be gone.
    const FunBuildInfo* info = getInfo();
    if (!info || !data()->isInitFinish) return;
    // Experience is the full value in the row of the level just left, but power is a difference.
    // If that row has exp 120 and power 300, and the building now has power 450, the hint reads
    // +120 and +150 on two lines.
    const Dictionary* before = rowOfLevel(info->type, info->level - 1);
    const int exp = before->intForKey("exp"), power = info->power - before->intForKey("power");
    std::string text;
    if (exp > 0) text = lang(texts::experience) + " +" + CC_CMDITOA(exp);
    if (power > 0) text += (text.empty() ? "" : "\n") + lang(texts::powerPoints) + " +" + CC_CMDITOA(power);
    if (!text.empty()) showHint(text);
}

// Effects of a harvest

void FunBuild::showHarvestAni(Object* seconds) {
    // The message carries a number of seconds as text, not an amount. showFlyOut turns it into an
    // amount when the animation has played.
    const auto* text = dynamic_cast<String*>(seconds);
    const auto product = productOf(getType());
    if (!text || !product || isFreePlot()) return;
    m_harvestSeconds = text::toInt(text->getCString());
    if (HarvestSkillAni* burst = HarvestSkillAni::create(static_cast<int>(*product))) {
        burst->setPosition(getContentSize().width / 2, getContentSize().height / 2);
        burst->setScale(0.5f);
        effects()->addChild(burst);
    }
    scheduleOnce(&FunBuild::showFlyOut, 2.4f);
}

void FunBuild::showFlyOut(float) {
    // An output of 1.25 per second over 3600 seconds shows +4500. The cast drops fractions, so a
    // result below 1 shows nothing.
    const int made = static_cast<int>(buildings()->getOutPutPerSecond(m_id) * static_cast<float>(m_harvestSeconds));
    if (made > 0) flyText("+" + CC_CMDITOA(made), {getContentSize().width / 2, getContentSize().height}, 28);
}

void FunBuild::onFlyOutPut(int amount) {
    if (amount > 0) flyText("+" + CC_CMDITOA(amount), {getContentSize().width / 2, getContentSize().height}, 24);
}

// Effect of the lord's skill that produces traps

void FunBuild::playFortSkill(float) { playFortSkillEffect(nullptr); }

void FunBuild::playFortSkillEffect(Object*) {
    std::vector<std::string> parts;
    // The text has the form "trap|amount". Buildings other than the wall leave `parts` empty and
    // return before the text is cleared, so it is still there for the wall.
    if (getType() == FUN_BUILD_WALL) CCCommonUtils::splitString(data()->fortSkillId, "|", parts);
    if (parts.size() != 2) return;
    // Clear the text before the effect, so that a second call does not add the same traps again.
    // `parts` holds its own copies.
    data()->fortSkillId.clear();
    if (ImperialScene* city = ImperialScene::current()) {
        city->setUnMoveScence(false);
        city->onMoveToBuildAndOpen(m_id, ImperialScene::FocusCentre, 0.25f);
    }
    const Point ground(getContentSize().width / 2, 50);
    removeParticles(m_burst);
    addParticles(m_burst, "Light_", 1, 2, ground);
    addParticles(m_burst, "CollectionOut_", 1, 3, ground);
    addParticles(m_burst, "CollectionOut_", 6, 9, ground);
    addParticle(m_burst, "Harvest_10", ground);
    const auto traps = data()->fortList.find(parts[0]);
    // Only a trap type that is in the list is counted, but the animation plays in either case.
    if (traps != data()->fortList.end()) traps->second.free += text::toInt(parts[1]);

    Sprite* trap = CCLoadSprite::createSprite("ico" + parts[0] + ".png");
    trap->setPosition(ground + Point(0, 350));
    trap->setOpacity(0);
    effects()->addChild(trap);
    // The trap appears after 0.15 s, drops from 350 to 100 above the ground and fades, then
    // removes itself after 1 s in all.
    trap->runAction(Sequence::create(DelayTime::create(0.15f), FadeIn::create(0.2f), MoveTo::create(0.4f, ground + Point(0, 100)),
                                     FadeOut::create(0.25f), RemoveSelf::create()));
    flyText("+" + parts[1], ground + Point(0, 80), 28);
}

}
