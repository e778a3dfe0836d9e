#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/scene/cropscene/ImperialScene.h"

// Finds out which steps the player has already done, or cannot do.
//
// The attribute "area" of the table "guide" names what a step points at. This file reads two kinds of names:
// - "MC_<place>_<type>" is a building in the city, where <place> is its type, or else the free plot on which <type> is to be built.
// - "BU_<type>_<button>" is a button of this building: "soldier" trains soldiers, "cd" speeds up a job, "up" upgrades the building.

namespace game {

namespace {
constexpr int plotLimit = 131, firstResearch = 700100;

// Dialogs of the story that introduce something. Each is skipped if the player cannot do this now, or has already done it.
constexpr const char *rewardDialog = "3080015", *researchDialog = "3080021", *lastWishesDialog = "3080025", *castleDialog = "3080014",
                     *marchDialog = "3080012";

bool isBusy(int queueType) { return queues()->getMinTimeQidByType(queueType, "") != QueueController::none; }
bool holds(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

/// Returns the type of queue in which the barracks or the stable trains soldiers; −1 for other buildings.
int trainingQueueOf(int buildingType) {
    return buildingType == FUN_BUILD_BARRACKS || buildingType == FUN_BUILD_STABLE ? CCCommonUtils::getQueueTypeByBuildType(buildingType)
                                                                                  : -1;
}

bool isBeingBuilt(int buildingType) {
    const QueueInfo* job = QueueController::find(queues()->getMinTimeQidByType(QUEUE_BUILDING, ""));
    return job && text::toInt(job->key) / 1000 == buildingType;
}

bool hasBuilding(int type) {
    return std::any_of(data()->buildingList.begin(), data()->buildingList.end(),
                       [type](const auto& each) { return each.second.type == type; });
}

bool hasFirstSkill() {
    return std::any_of(data()->generals.begin(), data()->generals.end(), [](const auto& each) {
        const GeneralSkillInfo* skill = each.second->findSkill("600000");
        return skill && skill->level > 0;
    });
}

bool isStoryPointless(const std::string& plot) {
    if (plot == rewardDialog) {
        const QuestInfo* quest = quests()->getRecommendQuest(true);
        // Check the building itself, because the server's update of the quest may still be on its way.
        const bool isBuilt =
            quest && quest->goalType == QuestInfo::Building && buildings()->getMaxLvByBuildType(quest->goal) >= quest->amount;
        return !quest || (quest->state != QuestInfo::Completed && !isBuilt);
    }
    if (plot == researchDialog) {
        const ScienceItemInfo* research = data()->scienceInfo.find(firstResearch);
        return isBusy(QUEUE_RESEARCH) || (research && research->level >= 1);
    }
    if (plot == lastWishesDialog) return !events()->lastWishOpen;
    if (plot == castleDialog) return buildings()->getMainCityLv() >= 2;
    return plot == marchDialog && world()->getCurrentMarchCount() == 0;
}
}

bool GuideController::checkStep() {
    const std::string target = attribute("goto");
    if (target.empty() || target == "0") return false;
    const std::vector<std::string> area = CCCommonUtils::splitString(attribute("area"), "_");
    const std::string nextArea = getStepAttribute(attribute("next"), "area");
    if (area.size() >= 2 && area[0] == "MC" && skipsBuildingStep(area, nextArea)) return true;
    if (area.size() == 3 && area[0] == "BU" && area[2] == "cd" && !isBusy(QUEUE_BUILDING)) return true;
    if (nextArea == "UI_goods" && items()->getToolInfoById(itemIds::welcome).getCNT() < 1) return true;
    if (nextArea == "UI_leader" && hasFirstSkill()) return true;
    return isStoryPointless(attribute("plot"));
}

bool GuideController::skipsBuildingStep(const std::vector<std::string>& area, const std::string& nextArea) {
    const int place = text::toInt(area[1]), training = trainingQueueOf(place);
    if (holds(nextArea, "_soldier")) return training > 0 && queues()->getQueueNumByType(training) > 0;
    if (holds(nextArea, "_cd")) {
        m_scrollFirst = training > 0 && queues()->getCanRecQidByType(training) != QueueController::none;
        return m_scrollFirst;
    }
    if (holds(nextArea, "_up")) {
        m_scrollFirst = isBeingBuilt(place);
        return m_scrollFirst;
    }
    ImperialScene* city = ImperialScene::current();
    if (area.size() != 3 || !city || place >= plotLimit || city->getBuildById(place)) return false;
    if (hasBuilding(text::toInt(area[2]))) return true;
    m_changedAreas[m_currentStepId] = "MC_" + std::to_string(city->findCanBuildTile(place)) + "_" + area[2];
    return false;
}

}
