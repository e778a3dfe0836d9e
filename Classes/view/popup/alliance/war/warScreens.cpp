/*
 * Helpers that the war lists and pages share, without any state of their own. They turn the
 * server's answer into war objects, derive the phase, title and limits from those objects and the
 * current time, and draw the target city. `phaseOf` is the basis of the countdowns: its result
 * carries the remaining seconds that `Phase::text` formats.
 */
#include "Classes/view/popup/alliance/war/warScreens.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCClipNode.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/effects.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/jumpToTile.h"

namespace game {

namespace warScreens {

std::string Phase::text() const {
    return kind == Over ? "" : lang(kind == Marching ? texts::marchingFor : texts::rallySetsOutIn, CC_SECTOA(left));
}

bool isSiege(const AllianceTeamInfo& war) { return war.territoryFlag == "true" && war.territoryStat == besieged; }

// A siege has its own end time and is checked first, so the rally's times do not matter for it.
// Otherwise, with `waitTime` 1000 and `marchTime` 1300, the war is gathering at 999, marching with
// 300 seconds left at 1000, still marching with 0 left at 1300, and over at 1301.
Phase phaseOf(const AllianceTeamInfo& war) {
    const int time = now();
    if (isSiege(war)) return {war.territoryCrashTime > time ? Phase::Siege : Phase::Over, war.territoryCrashTime - time};
    if (war.waitTime > time) return {Phase::Gathering, war.waitTime - time};
    return {war.marchTime >= time ? Phase::Marching : Phase::Over, war.marchTime - time};
}

const char* titleOf(const AllianceTeamInfo& war) {
    // A rally to a throne that the alliance already holds strengthens its guards.
    const bool isOwnThrone = war.targetId == WorldController::throneIndex && !war.targetAName.empty() && war.targetAName == war.attackAName;
    return war.mySide == 1 && !isOwnThrone ? texts::ourAttack : texts::ourDefence;
}

// Empty or missing entries are skipped, so the result can be shorter than the server's list.
// Without a list it is empty.
std::vector<Ref<AllianceTeamInfo>> warsOf(Object* answer) {
    std::vector<Ref<AllianceTeamInfo>> wars;
    const Array* rows = CCCommonUtils::castDict(answer)->arrayForKey("list");
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        if (!rows->dictAt(i) || !rows->dictAt(i)->count()) continue;
        wars.emplace_back(AllianceTeamInfo::create());
        wars.back()->parseInfo(rows->dictAt(i));
    }
    return wars;
}

int memberLimit() {
    return data()->worldRallyParams[worldRallyParams::Members] +
           static_cast<int>(CCCommonUtils::getEffectValueByNum(effects::RallyMembers));
}

// The arrival time is checked as well as the state, so a march whose time has passed no longer
// counts as travelling even if its state has not been updated.
bool isOnItsWay(const YuanJunInfo& march) {
    constexpr int arrived = 1;
    return !march.isLeader && march.marchState != arrived && march.arrivalTime > now();
}

void showCity(Node* slot, int level) {
    constexpr float cityWidth = 480;
    CCLoadSprite::doResourceByWorldIndex(1, true);
    const Size size = slot->getContentSize();
    Node* city = WorldMapView::createCityPicture(level, false);
    // The scale assumes a picture 480 wide: a slot of 240 shows it at half size.
    city->setScale(size.width / cityWidth);
    city->setPosition(size.width / 2, size.height / 5);
    Node* window = CCClipNode::create(size);
    window->addChild(city);
    slot->removeAllChildren();
    slot->addChild(window);
}

void blinkAndJump(Node* area, int tile) {
    // A second tap cancels the running sequence together with its pending jump, so the jump
    // happens once, half a second after the last tap.
    area->stopAllActions();
    area->runAction(Sequence::create(FadeTo::create(0.25f, 110), FadeTo::create(0.2f, 2), DelayTime::create(0.05f),
                                     Callback::create([tile](Object*) { jumpToTile(tile, true); })));
}

}

}
