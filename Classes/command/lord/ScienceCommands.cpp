/*
 * Applies the server's answers about research. The commands derived from ScienceCommand pass their
 * answers to ScienceController, and refusals take the same path because the base class routes them
 * into handleAnswer. The initial load and the instant finish change the science data in GlobalData
 * themselves and announce this with posted messages.
 */
#include "Classes/command/lord/ScienceCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

void ScienceResearchCommand::handleAnswer(Dictionary* params) { research()->doRetResearchScience(params); }

void ScienceDirectlyCommand::handleAnswer(Dictionary* params) { research()->doRetDirResearchScience(params); }

void ScienceResearchFinishCommand::handleAnswer(Dictionary* params) { research()->doRetFinishScience(params); }

void ScienceDataInitCommand::handleAnswer(Dictionary* params) {
    // Runs even if the answer has no "science"; then nothing is loaded after it and no refresh is
    // posted.
    data()->scienceInfo.initSelf();
    if (params->has("science")) {
        data()->scienceInfo.initScienceState(params->arrayForKey("science"));
        post("msg.science.data.refresh");
    }
    research()->initAllianceScienceData(params->arrayForKey("allianceScience"));
}

void ScienceInstantFinishCommand::handleAnswer(Dictionary* params) {
    // An answer about another research is dropped before gold, levels or effects are touched.
    if (params->stringForKey("itemId") != m_scienceId) return;
    updateGold(params, "GOLD");
    if (ScienceItemInfo* science = data()->scienceInfo.find(text::toInt(m_scienceId))) science->initItemInfo(params);
    const auto effect = data()->scienceValues.find(params->stringForKey("effect"));
    // Only an effect that already has an entry gets the new value; `find` adds none.
    if (effect != data()->scienceValues.end()) {
        effect->second = params->intForKey("value");
        if (effect->first == "205") buildings()->updateAllOutPut();
    }
    post("_science_research_finish");
}

void ScienceInstantFinishCommand::handleError(Dictionary* params) {
    if (params->stringForKey("itemId") != m_scienceId) return;
    if (params->stringForKey("errorCode") == texts::notEnoughGold)
        YesNoDialog::gotoPayTips();
    else
        showError(params);
}

}
