/*
 * Builds the special places of the city and answers taps on them. `init` picks the layout by id
 * and, for land, compares the castle's level with the block's; `setNamePos` then adds particles
 * and signs. A tap goes through `onClickThis`, which sends land to `clickLand` and other ids to
 * their own page, ring or hint. Clearing starts with `onPlayUnlock`, whose `m_isLeaving` blocks
 * further taps until `playFadeOut` has the city remove the node.
 */
#include "Classes/scene/cropscene/places/SpeBuild.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/Christmas/ChristmasAndNewYearView.h"
#include "Classes/view/popup/troops/TroopsView.h"

namespace game {

namespace {
// Must stay equal to `Gone` in SpeBuildSigns.cpp, where the states count 0, 1, 2.
constexpr int merchantGone = 2;
constexpr float ringHeight = 50;

struct Look {
    const char *layout, *sound;
};
// Needs an entry for each id from `ArmyFlags` to `CargoBox`: `isLand` is false for them, and
// `init` and `onClickThis` look them up with `at`, which throws on a missing key. A null sound
// means that the tap plays none.
const std::map<int, Look> s_looks{{SpeBuild::ArmyFlags, {"military_flag", "city_details"}},
                                  {SpeBuild::EventHall, {"pichd_2", "city_building"}},
                                  {SpeBuild::GoldMine, {"piclongdong_2", "city_building"}},
                                  {SpeBuild::MailBox, {"Mail", nullptr}},
                                  {SpeBuild::Tavern, {"picjiuguan_2", "city_building"}},
                                  {SpeBuild::ChristmasTree, {"ChristmasTree", nullptr}},
                                  {SpeBuild::BuildingSite, {"CityBuild_Open", "city_building"}},
                                  {SpeBuild::Merchant, {"picMerchante", "city_building"}},
                                  {SpeBuild::CargoShip, {"pichuochuan", "city_building"}},
                                  {SpeBuild::Lottery, {"piclotteryBuild_2", nullptr}},
                                  {SpeBuild::CargoBox, {"picCargo", "city_building"}}};

}

SpeBuild* SpeBuild::create(int id) { return initialised(new SpeBuild, id); }

bool SpeBuild::init(int id) {
    // Comes first, because `isLand` and `neededLevel` read it.
    m_id = id;
    if (!isLand()) return loadLayout(s_looks.at(id).layout);
    m_canUnlock = buildings()->getMainCityLv() >= neededLevel();
    // Id 9994 in style 1 gives `wasteland_1_3`, or `wasteland_1_3_2` if the block can be cleared.
    const std::string style = std::to_string(data()->cityStyle), number = std::to_string(id - FirstLand + 1);
    return loadLayout("wasteland_" + style + "_" + number + (m_canUnlock ? "_2" : ""));
}

void SpeBuild::onEnter() {
    CityNode::onEnter();
    if (m_id == CargoBox) news()->addObserver(this, &SpeBuild::removeSpeBuildState, "msg.new.time.rwd.end");
    if (m_id == Tavern) news()->addObserver(this, &SpeBuild::dailyQuestCallBack, "DAILYQEUST_REWARD");
}

void SpeBuild::onExit() {
    news()->removeAllObservers(this);
    CityNode::onExit();
}

// An id without an entry in `bigTiles` needs level 0, so the castle's level does not hold it back.
int SpeBuild::neededLevel() const {
    const auto& blocks = buildings()->bigTiles;
    const auto block = blocks.find(m_id);
    return block == blocks.end() ? 0 : block->second.lv;
}

void SpeBuild::setNamePos() {
    addSigns();
    drowEffectSpr();
}

void SpeBuild::drowEffectSpr() {
    const Point middle = getCentre() - getOrigin();
    // `m_canUnlock` stays false for ids that are no land, so the hall and the mine are named
    // separately.
    if (m_canUnlock || m_id == EventHall || m_id == GoldMine) addParticle(m_sparks, "unlock", middle);
    if (m_id == ArmyFlags) addParticles(m_sparks, "ArmyFlag_", 1, 3, middle);
    if (m_id == CargoShip || m_id == Tavern) addParticles(m_sparks, "BaoZangGlow_", 1, 2, middle);
    if (m_id == CargoBox) addParticles(m_sparks, "DailyLogGlow_", 1, 2, middle);
}

// Taps on the place

void SpeBuild::ccTouchEnded(Touch* touch) {
    // The `Click` sequence must not cut into the clearing animation.
    if (m_isLeaving) return;
    CityNode::ccTouchEnded(touch);
    runTimeline("Click");
}

void SpeBuild::onClickThis() {
    setWhite();
    finishClick();
    if (m_isLeaving || !isVisible()) return;
    if (isLand()) return clickLand();
    if (const char* sound = s_looks.at(m_id).sound) playSound(sound);
    switch (m_id) {
        case ArmyFlags: popups()->openPage(TroopsView::create(0)); break;
        case EventHall: events()->openActivityView(); break;
        case GoldMine: popups()->removeAllPopupView(); break;
        case Tavern:
            if (ImperialScene* city = ImperialScene::current()) city->onShowSpeBtnsView(getTop().x, getOrigin().y + ringHeight, m_id);
            break;
        case ChristmasTree: clickChristmasTree(); break;
        case BuildingSite: flyHintById(texts::builtHereSoon); break;
        case Merchant:
            if (items()->getMerchante_state() == merchantGone) flyHintById(texts::merchantHasMovedOn);
            break;
        case CargoBox: onClickRecBtn(); break;
        default: break;
    }
}

void SpeBuild::clickLand() {
    playTapSound();
    if (!m_canUnlock)
        return CCCommonUtils::flyHint("lock-trees_1.png", "", lang(texts::landNeedsCastleLevel, std::to_string(neededLevel())));
    post("msg_main_scence_savePos");
    views::openLand(m_id);
}

void SpeBuild::clickChristmasTree() {
    // Without phase times there is no phase to evaluate, so this tap only calls `startGetActTime`.
    if (christmas()->phaseTimes.empty()) return christmas()->startGetActTime();
    const int phase = christmas()->checkActState();
    // The phases from `Socks` to `Ending` have a page; what is left after the two hints and that
    // range gets the timer view.
    if (phase == ChristmasActController::Unannounced)
        flyHintById(texts::holidaysBeginSoon);
    else if (phase == ChristmasActController::Over)
        flyHintById(texts::holidaysAreOver);
    else if (phase >= ChristmasActController::Socks && phase <= ChristmasActController::Ending)
        popups()->openPage(ChristmasAndNewYearView::create(phase));
    else
        popups()->addPopupView(ChristmasActTimerView::create(phase));
}

// Clearing of a land block

void SpeBuild::onPlayUnlock() {
    m_isLeaving = true;
    removeParticles(m_sparks);
    addParticle(m_sparks, "Leaf", {getContentSize().width / 2, getContentSize().height / 2});
    // Registered before the sequence starts, because the end of the sequence is what removes the
    // block.
    getAnimationManager()->setAnimationCompletedCallback(this, &SpeBuild::playFadeOut);
    getAnimationManager()->runAnimationsForSequenceNamed("Unlock");
}

void SpeBuild::playFadeOut() {
    if (ImperialScene* city = ImperialScene::current()) city->onRemoveSpeBuild(m_id);
}

}
