/*
 * Shows one special place of the city, whose id decides its layout, its sound and what a click
 * opens. `init` sets `m_canUnlock` once from the castle's level, so a block must be created anew
 * when the castle has grown enough. Clearing a block starts in `onPlayUnlock`, and the end of its
 * animation leads through `playFadeOut` to the city, which removes the node.
 */
#include "Classes/scene/cropscene/SpeBuild.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/app/notBuilt.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/troops/TroopsView.h"

namespace game {

SpeBuild* SpeBuild::create(int id) { return initialised(new SpeBuild, id); }

bool SpeBuild::init(int id) {
    m_id = id;
    if (!isLand()) return loadLayout(id == EventHall ? "pichd_2" : "military_flag");
    m_canUnlock = FunBuildController::getInstance()->getMainCityLv() >= neededLevel();
    // The blocks are numbered from 1: id 9994 in city style 0 gives `wasteland_0_3`, or
    // `wasteland_0_3_2` if the castle's level suffices.
    const std::string style = std::to_string(GlobalData::shared()->cityStyle), number = std::to_string(id - FirstLand + 1);
    return loadLayout("wasteland_" + style + "_" + number + (m_canUnlock ? "_2" : ""));
}

int SpeBuild::neededLevel() const {
    const auto& blocks = FunBuildController::getInstance()->bigTiles;
    const auto block = blocks.find(m_id);
    // A block that is not in the list needs level 0.
    return block == blocks.end() ? 0 : block->second.lv;
}

void SpeBuild::setNamePos() {
    const Point middle(getContentSize().width / 2, getContentSize().height / 2);
    // `m_canUnlock` is set only for land, so the army's flags get no sparks.
    if (m_canUnlock || m_id == EventHall) addParticle(m_sparks, "unlock", middle);
}

void SpeBuild::ccTouchEnded(Touch* touch) {
    CityNode::ccTouchEnded(touch);
    runTimeline("Click");
}

void SpeBuild::onClickThis() {
    setWhite();
    finishClick();
    const auto play = [](const char* sound) { SoundController::sharedSound()->playEffects(sound); };
    if (m_id == ArmyFlags) {
        play("city_details");
        PopupViewController::getInstance()->addPopupInView(TroopsView::create(0));
    } else if (m_id == EventHall) {
        play("city_building");
        ActivityController::getInstance()->openActivityView();
    } else if (!m_canUnlock) {
        play("ui_confirm");
        CCCommonUtils::flyHint("lock-trees_1.png", "", lang("220118", std::to_string(neededLevel())));
    } else {
        play("ui_confirm");
        post("msg_main_scence_savePos");
        views::openLand(m_id);
    }
}

void SpeBuild::onPlayUnlock() {
    // The leaves use the same member as the sparks, so the sparks must go first.
    removeParticles(m_sparks);
    addParticle(m_sparks, "Leaf", {getContentSize().width / 2, getContentSize().height / 2});
    getAnimationManager()->setAnimationCompletedCallback(this, &SpeBuild::playFadeOut);
    getAnimationManager()->runAnimationsForSequenceNamed("Unlock");
}

void SpeBuild::playFadeOut() {
    // The city detaches this node and drops its reference to it, so use no member after this call.
    if (ImperialScene* city = ImperialScene::current()) city->onRemoveSpeBuild(m_id);
}

}
