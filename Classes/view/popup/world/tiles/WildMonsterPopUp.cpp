/*
 * Presents a monster's picture, rewards and remaining lives, and opens the march page to attack
 * it. `init` keeps the tile's index and the monster's id and fills in the texts that do not
 * change. While the dialog is on screen, `update` compares the tile with these stored values on
 * each frame, and either redraws the lives or closes the dialog.
 */
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr std::size_t shownRewards = 3;
constexpr float barWidth = 460, rewardStep = 110;
constexpr int mostSegments = 50;
}

bool WildMonsterPopUp::init(const WorldCityInfo& tile) {
    if (!initWithLayout("MonsterAttackCCBNew")) return false;
    m_index = static_cast<int>(tile.cityIndex);
    // Must be set before the first call of `property`, which looks everything up by this id.
    m_monsterId = tile.monsterId;
    onTapBeside(m_touchNode);
    const std::string picture = property("monster") + ".png";
    // Falls back to a fixed picture if there is no sprite for this monster.
    placeSprite(m_iconNode, CCLoadSprite::getSF(picture) ? picture : "10100.png", {});
    const Point point = WorldController::getPointByIndex(m_index);
    m_nameLabel->setString(CCCommonUtils::getNameById(m_monsterId));
    m_monsterLvLabel->setString(lang(texts::monsterLevel, property("level")));
    m_lvLabel->setString("X:" + CC_ITOA(point.x) + ",Y:" + CC_ITOA(point.y));
    m_infoLabel1->setString(lang(texts::rewardPerLife));
    m_infoLabel2->setString(lang(texts::possibleKillReward));
    m_warnLabel->setString(lang(texts::howMonstersLoseLives, CC_CMDITOA(tile.monsterHp)));
    m_btnMsgLabel->setString(lang(texts::attackForStamina, CC_ITOA(data()->worldConfig.monsterDecrement)));
    m_attackBtn->setEnabled(player().isInSelfServer());
    initRewardByIndex(1);
    initRewardByIndex(2);
    showLives(tile);
    return true;
}

void WildMonsterPopUp::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_iconNode, m_lifeNode, m_rewardNode1, m_rewardNode2, m_attackBtn, m_hurtInfoLabel, m_infoLabel1,
                 m_infoLabel2, m_lvLabel, m_nameLabel, m_warnLabel, m_btnMsgLabel, m_monsterLvLabel);
    layout.selector("onAttackClick", this, &WildMonsterPopUp::onAttackClick);
    layout.selector("onClickCloseBtn", this, &WildMonsterPopUp::onClickCloseBtn);
}

void WildMonsterPopUp::onEnter() {
    PopupBaseView::onEnter();
    post("guide_index_change", String::create("WL_monster"));
    scheduleUpdate();
}

void WildMonsterPopUp::onExit() {
    unscheduleUpdate();
    // The map view may not exist at this point, so the pointer is checked.
    if (WorldMapView* map = WorldMapView::instance()) map->updateDirection();
    PopupBaseView::onExit();
}

/// Updates the monster's lives, because other marches may attack it while this dialog is open. Closes the dialog if the monster is gone.
void WildMonsterPopUp::update(float) {
    const WorldCityInfo& tile = world()->tileAt(m_index);
    // The id is compared as well, because a different monster on the same tile would not fit the
    // name, picture and rewards set in `init`.
    if (tile.type != FieldMonsterTile || tile.monsterId != m_monsterId || tile.monsterLife <= 0) return closeSelf();
    // `showLives` rebuilds all segments, so it is called only when the number differs from the one
    // last drawn.
    if (tile.monsterLife != m_lives) showLives(tile);
}

std::string WildMonsterPopUp::property(const std::string& name) const { return CCCommonUtils::getPropById(m_monsterId, name); }

void WildMonsterPopUp::initRewardByIndex(int list) {
    // The property is a list such as "a|b|c|d", of which the first three are shown. Entries of
    // list 1 are names of resource types; those of list 2 are ids with an "icon" property of their
    // own.
    const std::vector<std::string> rewards = CCCommonUtils::splitString(property("rewardshow" + CC_ITOA(list)), "|");
    for (std::size_t i = 0; i < std::min(rewards.size(), shownRewards); ++i) {
        const std::string icon = list == 1 ? CCCommonUtils::getResourceIconByType(prizes()->getTypeByName(rewards[i]))
                                           : CCCommonUtils::getPropById(rewards[i], "icon") + ".png";
        Node* reward = Node::create();
        placePlate(reward, "daoju_di0.png", {}, {120, 120});
        CCCommonUtils::setSpriteMaxSize(placeSprite(reward, icon, {}), 96, true);
        reward->setScale(0.7f);
        // Centres each reward in its step of 110: at 55, 165 and 275.
        reward->setPositionX((i + 0.5f) * rewardStep);
        (list == 1 ? m_rewardNode1 : m_rewardNode2)->addChild(reward);
    }
}

void WildMonsterPopUp::showLives(const WorldCityInfo& tile) {
    const int lives = m_lives = tile.monsterLife, mostLives = tile.monsterMaxLife;
    // This runs again whenever the lives change, so the old segments must go first or they would
    // pile up.
    m_lifeNode->removeAllChildren();
    m_hurtInfoLabel->setString(lang(texts::monsterLives, CC_ITOA(lives), CC_ITOA(mostLives)));
    // One segment per life, up to 50. The lower bound of 1 avoids a division by zero in the width
    // if the maximum is 0.
    const int segments = std::clamp(mostLives, 1, mostSegments);
    const float width = barWidth / segments;
    // Rounds up, so that a living monster has at least one filled segment. With 30 of 200 lives
    // and 50 segments, 7.5 becomes 8; with 1 of 200, 0.25 becomes 1.
    const double filled = std::ceil(static_cast<double>(lives) * segments / std::max(1, mostLives));
    for (int i = 0; i < segments; ++i) {
        const Point middle((i + 0.5f) * width, 0);
        placePlate(m_lifeNode, "tufei_jindu_di1.png", middle, {width, 27});
        if (i < filled) placePlate(m_lifeNode, "tufei_jindutiao.png", middle, {width - 5, 15});
    }
    // The segments run from 0 to 460, so moving the node left by 230 centres the bar.
    m_lifeNode->setPositionX(-barWidth / 2);
}

void WildMonsterPopUp::onAttackClick(Object*, ControlEvent) {
    // Tested before closing, so that the dialog stays open behind the hint.
    if (!world()->canAttackMonster()) return flyHintById(texts::notEnoughStamina);
    // Close the dialog first; otherwise it would appear again when the march page closes.
    closeSelf();
    // Pass the march type. Otherwise it would depend on what is on the tile when the march starts, and the monster may have disappeared by
    // then.
    world()->openMarchDeploy(m_index, 0, 0, MethodMonster);
}

}
