/*
 * Holds the lord's talents and the points left to spend on them. The configuration supplies the
 * talents, the log-in state their levels, and `makeEndowment` derives the free points from both.
 * Raising a talent changes only the client until `saveTalentData` sends the levels. A reset takes
 * effect on the client at once and is undone if its request fails.
 */
#include "Classes/controller/lord/TalentController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/command/lord/TalentCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/InitSteps.h"

namespace game {

namespace {
TalentController* s_instance = nullptr;

const PurgeAtLogOut s_purge([] {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
});

const InitStepEntry s_levels(37, [](Dictionary* state) {
    if (state->has("talent")) TalentController::getInstance()->initController(state);
});
}

TalentController* TalentController::getInstance() {
    if (!s_instance) s_instance = new TalentController;
    return s_instance;
}

TalentController::TalentController() {
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("endowment");
    for (const std::string& id : rows->keys()) talents[text::toInt(id)] = TalentInfo(rows->dictForKey(id));
}

TalentInfo* TalentController::getInfoById(int talentId) {
    const auto found = talents.find(talentId);
    return found == talents.end() ? nullptr : &found->second;
}

void TalentController::initController(Dictionary* state) {
    const Array* levels = state->arrayForKey("talent");
    for (unsigned i = 0; levels && i < levels->count(); ++i) {
        const Dictionary* told = levels->dictAt(i);
        // Ids that the configuration does not have are skipped.
        if (TalentInfo* talent = told ? getInfoById(told->intForKey("id")) : nullptr) talent->level = told->intForKey("level");
    }
    makeEndowment();
}

void TalentController::makeEndowment() {
    freePoints = totalPoints = GeneralManager::pointsOfPlayerLevel();
    // Each level costs one point: with 20 points and talents at levels 3 and 5, 12 remain free.
    for (const auto& [id, talent] : talents) freePoints -= talent.level;
}

void TalentController::updateTalentLevel(int talentId) {
    TalentInfo* talent = getInfoById(talentId);
    // Does nothing, without a message, for an unknown talent, at the highest level or without a
    // free point.
    if (!talent || talent->level >= talent->maxLevel || freePoints < 1) return;
    ++talent->level;
    --freePoints;
    post("talentStatusChange", Integer::create(talentId));
}

void TalentController::saveTalentData() {
    std::string levels;
    // Talents 101 at level 2 and 105 at level 1 give "101;2|105;1". Talents at level 0 are left
    // out.
    for (const auto& [id, talent] : talents)
        if (talent.level > 0) levels += text::format("%s%d;%d", levels.empty() ? "" : "|", id, talent.level);
    (new TalentSaveCommand(levels))->sendAndRelease();
}

void TalentController::reSetTalentData(const std::string& goodsUid, Outcome outcome) {
    // The copy has to be made before the loop below clears the levels. The reference keeps the
    // controller alive until the request is over, even after a log-out.
    const auto restoreTalents = [self = Ref<TalentController>(this), before = talents] {
        self->talents = before;
        self->makeEndowment();
        for (const auto& [id, talent] : before) post("talentStatusChange", Integer::create(id));
    };
    (new TalentClearCommand(goodsUid))->sendAndRelease(outcome.failed(restoreTalents));
    for (auto& [id, talent] : talents) {
        if (talent.level < 1) continue;
        talent.level = 0;
        post("talentStatusChange", Integer::create(id));
    }
    makeEndowment();
    // Posted again without an id, because the messages in the loop went out before the free points
    // were recalculated.
    post("talentStatusChange");
}

}
