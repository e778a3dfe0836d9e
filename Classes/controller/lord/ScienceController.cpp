#include "Classes/controller/lord/ScienceController.h"

#include "Classes/controller/account/LogOut.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/net/request/research.h"

namespace game {

namespace {
ScienceController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&ScienceController::purgeData);

const EnterInitStep s_catalogue(36, [](Dictionary*) {
    ScienceInfo& science = GlobalData::shared()->scienceInfo;
    science.initSelf();
    science.isStateKnown = false;
});

// The log-in state does not hold the levels.
const EnterInitStep s_levels(44, [](Dictionary*) {
    if (!GlobalData::shared()->scienceInfo.isStateKnown) request::researchStates();
});
}

ScienceController* ScienceController::getInstance() {
    if (!s_instance) s_instance = new ScienceController;
    return s_instance;
}

void ScienceController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

ScienceController::ScienceController() {
    for (const std::string& id : CCRapidXMLParser::getInstance()->getGroupByKey("scienceType")->keys())
        categories.push_back(text::toInt(id));
    std::sort(categories.begin(), categories.end());
}

int ScienceController::getScienceLevel(int typeId) const {
    const ScienceItemInfo* science = GlobalData::shared()->scienceInfo.find(typeId);
    return science ? science->level : 0;
}

float ScienceController::getAllianceEffect(int effect) const {
    const auto found = allianceEffects.find(effect);
    return found == allianceEffects.end() ? 0 : found->second;
}

}
