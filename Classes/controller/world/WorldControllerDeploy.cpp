/*
 * Decides whether another march may set out and does the sums around sending it. openMarchDeploy
 * compares the player's marches with the limit and opens the march screen or an alert.
 * outcomeOfMarch ties stamina and soldiers to the server's answer, and watchFor recognises the new
 * march in the table if that answer is lost. Travel times come from the shared rules, which get a
 * pace, the target and the player's effects.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/world/march/BattleView.h"

// Checks and calculations before a march starts: the march limit and the travel time.

namespace game {

namespace {
// Keep the ids in the order in which they are to be offered: scienceForMoreMarches returns the
// first one at level 0. With levels 1, 1, 0, 0 that is 733200.
constexpr int marchCountSciences[] = {731000, 731600, 733200, 734800};

/// Returns a march's time for a distance of one coordinate, in hundredths of a second.
double paceOf(MarchMethodType method) {
    const WorldConfig& config = data()->worldConfig;
    if (method != MethodScout) return config.march[WorldConfig::Pace];
    return static_cast<double>(config.scout[WorldConfig::ScoutPace]) * config.scout[WorldConfig::ScoutFactor];
}

/// Returns whether the march may be the result of this order. It may already be on its way home.
bool fits(const MarchInfo& march, const request::March& order) {
    if (!march.isOwn()) return false;
    // Once a rally has set off, its members have the rally's kind and target.
    if (order.kind == request::March::JoinRally) return march.team == order.rallyId;
    // turnHome swaps sp and dp, so a march on its way back has the ordered tile in sp. For an
    // order from 3000 to 5000, that is dp on the way out and sp on the way home.
    const int target = march.sType == MarchInfo::Back ? march.sp : march.dp;
    return target == order.tile && (order.kind == request::March::ByTarget || march.mType == order.kind);
}
}

// One march needs no effect, so an effect of 2 allows 3 marches. The cast drops a fraction.
int WorldController::getMaxMarchCount() { return static_cast<int>(CCCommonUtils::getEffectValueByNum(effects::Marches)) + 1; }

void WorldController::openMarchDeploy(unsigned target, unsigned haveOwner, int limit, int marchType, int waitIndex,
                                      const std::string& teamId, int extra) {
    if (getCurrentMarchCount() >= getMaxMarchCount()) return showMarchAlert(getMaxMarchCount());
    // Return to the player's own kingdom first: the target is there, and the march screen needs the tiles of that kingdom.
    if (WorldMapView* map = WorldMapView::instance(); map && !data()->playerInfo.isInSelfServer()) map->goHome();
    // Adds the target as empty land if the client does not know it, so that a lookup of this tile
    // finds an entry.
    tileAt(static_cast<int>(target));
    popups()->openPage(BattleView::create(getIndexByPoint(cityPoint), target, haveOwner, limit, marchType, waitIndex, teamId, extra));
}

int WorldController::scienceForMoreMarches() {
    const int* science = std::find_if(std::begin(marchCountSciences), std::end(marchCountSciences),
                                      [](int id) { return research()->getScienceLevel(id) == 0; });
    return science == std::end(marchCountSciences) ? 0 : *science;
}

void WorldController::showMarchAlert(int count) {
    const int science = scienceForMoreMarches();
    if (!science) {
        YesNoDialog::showYesDialog(lang(texts::waitForMarch, std::to_string(count)));
        return;
    }
    const std::string name = CCCommonUtils::getNameById(std::to_string(science));
    const std::string message = lang(texts::marchLimitNeedsResearch, std::to_string(count), name) + "\n\n" + lang(texts::higherVipHelpsToo);
    Callback* research = Callback::create(guide(), &GuideController::startScienceGuide);
    YesNoDialog* dialog = YesNoDialog::show(message, Callback::create(this, &WorldController::startVIPGuide), 0, false, research);
    if (!dialog) return;
    dialog->offerSecondWay(lang(texts::goToResearch));
    dialog->setYesButtonTitle(lang(texts::openVip));
}

Outcome WorldController::outcomeOfMarch(Outcome outcome, int staminaCost) {
    if (staminaCost) resetStaime(stamina - staminaCost, lastStaminaTime);
    // The capture takes the saved battle now, not when the answer comes, so a battle saved in the
    // meantime does not change which soldiers leave.
    outcome.granted([soldiers = troops()->takeSavedBattle()] { troops()->sendOut(soldiers); });
    return outcome.failed([staminaCost] {
        WorldController* world = getInstance();
        // Adds the cost to the present stamina instead of restoring the old value, to keep points
        // gained while waiting: 50 − 10 + 1 + 10 gives 51.
        if (staminaCost) world->resetStaime(world->stamina + staminaCost, world->lastStaminaTime);
    });
}

std::function<bool()> WorldController::watchFor(const request::March& order) const {
    // Must be collected before the order can take effect, or the new march would pass for an
    // earlier one. The ids also keep an older march to the same tile from being taken for the
    // result.
    std::set<std::string> earlier;
    for (const auto& [uuid, march] : marches) earlier.insert(uuid);
    return [order, earlier] {
        const auto& present = getInstance()->marches;
        return std::any_of(present.begin(), present.end(),
                           [&](const auto& each) { return !earlier.count(each.first) && fits(each.second, order); });
    };
}

void WorldController::startVIPGuide() { hud()->onVipBtnClick(nullptr, {}); }

double WorldController::getMarchTime(double distance, WorldCityType target, MarchMethodType method, float factor) {
    return rules::secondsOfLine(distance, paceOf(method), rules::savedOnMarch(target == FieldMonsterTile, effectValue), factor);
}

double WorldController::getMarchTime(int from, int to, WorldCityType target, MarchMethodType method, bool, bool) {
    // A tile that is part of something larger is replaced by its parent, so the parts give the
    // same time. A tile without data is used as it is.
    if (const WorldCityInfo* tile = findTile(to); tile && tile->parentCityIndex > 0) to = tile->parentCityIndex;
    const double blackLandFactor = data()->worldConfig.march[WorldConfig::BlackLandFactor];
    return rules::secondsOfMarch(from, to, paceOf(method), blackLandFactor, target == FieldMonsterTile, effectValue);
}

// Measures from sp to dp as they stand, so turnHome has to swap them first. tType still holds the
// original target's type on the way home.
double WorldController::getMarchTime(const MarchInfo& march) {
    return getMarchTime(march.sp, march.dp, static_cast<WorldCityType>(march.tType), MethodBattle, false, false);
}

}
