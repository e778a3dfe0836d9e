/*
 * Keeps the alliance's research tree, the effects that its levels add up to, and the state of the
 * player's donations. The tree comes from the configuration when the controller is created, and
 * the server's states then fill in the progress. Answers and pushes about donations update the
 * record concerned and post messages for open pages. Leaving the alliance clears progress and
 * effects but keeps the tree.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/command/answers.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"

// The alliance's research, and the player's donations to it.

namespace game {

namespace {

void takeDonationPause(const Dictionary* answer) {
    take(answer, "donateAvailable", ownAlliance().donateAvailable);
    // A missing or zero time leaves the old pause in place, so `endCDDonate` has to reset it
    // before it calls this.
    if (answer->intForKey("donateCDTime") > 0) ownAlliance().donateCDTime = answer->intForKey("donateCDTime");
}
}

void ScienceController::loadAllianceSciences() {
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("alliancescience");
    for (const std::string& key : rows->keys()) {
        const AllianceScienceInfo science(rows->dictForKey(key));
        // Hidden research gets into neither map, so `findAllianceScience` returns null for it and
        // states from the server skip it.
        if (science.hide) continue;
        allianceSciences[science.id] = science;
        allianceFloors[science.floor].push_back(science.id);
    }
}

void ScienceController::initAllianceScienceData(Array* states) {
    for (unsigned i = 0; states && i < states->count(); ++i) {
        Dictionary* state = states->dictAt(i);
        AllianceScienceInfo* science = state ? findAllianceScience(state->intForKey("scienceId")) : nullptr;
        if (!science) continue;
        // Subtract the old value first: the server may send the list again, and the effect must not count twice.
        science->addToEffects(-static_cast<float>(text::toDouble(science->para2)));
        science->SetInfoFromServer(state, false);
        // Reads `para2` again, because the new state may have changed it. An old value of 5 and a
        // new one of 8 raise the effect by 3 in total.
        science->addToEffects(static_cast<float>(text::toDouble(science->para2)));
    }
}

AllianceScienceInfo* ScienceController::findAllianceScience(int id) {
    const auto found = allianceSciences.find(id);
    // The pointer leads into the map itself, so changes through it are kept. It stays valid as
    // long as the entry is not erased.
    return found == allianceSciences.end() ? nullptr : &found->second;
}

float ScienceController::getAllianceEffect(int effect) const {
    const auto found = allianceEffects.find(effect);
    return found == allianceEffects.end() ? 0 : found->second;
}

int ScienceController::getTotalAllScPoints() const {
    int points = 0;
    // Each level counts as one point: levels 3, 0 and 2 give 5.
    for (const auto& [id, science] : allianceSciences) points += science.level;
    return points;
}

// A research runs as long as its finish time is in the future, so no flag has to be reset when it
// ends.
int ScienceController::findResearchingAlSc() const {
    for (const auto& [id, science] : allianceSciences)
        if (science.finishTime > now()) return id;
    return 0;
}

void ScienceController::onQuitAlliance() {
    allianceEffects.clear();
    for (auto& [id, science] : allianceSciences) science.clearProgress();
}

// Requests

bool ScienceController::doResearchAllSc(int id) {
    // One research at a time: while another runs, nothing is sent and the caller gets false.
    if (findResearchingAlSc() > 0) {
        showHint(lang(texts::allianceResearchesOtherThing, ""));
        return false;
    }
    (new AllScienceResearchCommand(id))->sendAndRelease(Outcome().blocking());
    return true;
}

void ScienceController::startDonate(int id, int option, Outcome outcome) {
    (new AllScienceDonateCommand(id, option))->sendAndRelease(outcome.blocking());
}

void ScienceController::startDonateRefresh(int id) { (new AllScienceDonateRefreshCommand(id))->sendAndRelease(); }

void ScienceController::costCDDonate() { (new AllScienceDonateCDCommand)->sendAndRelease(Outcome().blocking()); }

// Answers

void ScienceController::endDonate(Dictionary* answer) {
    if (showsError(answer)) return;
    // Affects all research, not only the one donated to. It has to come before
    // `SetInfoFromServer`, so that it cannot clear the options from this answer.
    for (auto& [id, science] : allianceSciences) science.clearDonations();
    take(answer, "point", ownAlliance().point);
    take(answer, "accPoint", ownAlliance().accPoint);
    if (answer->has("accPoint")) post("msg_al_science_point");
    takeDonationPause(answer);
    takeTotals(answer);

    const int id = answer->intForKey("scienceId");
    if (AllianceScienceInfo* science = findAllianceScience(id)) {
        if (Dictionary* offers = answer->dictForKey("options")) science->SetInfoFromServer(offers, true);
        science->UpdatePushInfo(answer);
    }
    post("msg_science_donate");
    post("msg_al_science_push", Integer::create(id));
}

void ScienceController::endCDDonate(Dictionary* answer) {
    // After an error or without an answer, the state stays as it was, but the message below is
    // still posted.
    if (answer && !showsError(answer)) {
        updateGold(answer);
        // Reset first, so that `takeDonationPause` can still set a new time if the answer has one.
        ownAlliance().donateCDTime = 0;
        takeDonationPause(answer);
        ownAlliance().donateAvailable = 1;
    }
    post("msg_science_donate");
}

void ScienceController::endDonateRefresh(Dictionary* answer) {
    if (showsError(answer)) return;
    // Here the offers are in the answer itself, whereas `endDonate` finds them under "options".
    if (AllianceScienceInfo* science = findAllianceScience(answer->intForKey("scienceId"))) science->SetInfoFromServer(answer, true);
    takeDonationPause(answer);
    post("msg_science_donate");
}

void ScienceController::pushUpdateAllInfo(Dictionary* state) {
    const int id = state->intForKey("scienceId");
    if (AllianceScienceInfo* science = findAllianceScience(id)) science->UpdatePushInfo(state);
    // Posted even if the id is unknown and no record has changed.
    post("msg_al_science_push", Integer::create(id));
}

}
