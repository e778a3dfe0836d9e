/*
 * Sends orders about generals and their skills, and applies the answers to the client's data. The
 * handlers combine the answer with what was sent: the general's id, the position of the tree or
 * the skill's id says which record to change. They write to the shared GeneralManager, GlobalData
 * and tool counts, and report through notifications or callbacks.
 */
#include "Classes/command/lord/GeneralCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/command/answers.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetResult.h"

namespace game {

GeneralFireCommand::GeneralFireCommand(const std::string& uuid) : CommandBase("general.fire") { putParam("uuid", uuid); }

// Skill trees

GeneralAbilityChooseCommand::GeneralAbilityChooseCommand(const std::string& generalUid, int index, const std::string&)
    : CommandBase("ability.confirm") {
    putParam("gUid", generalUid);
    putParam("aIndex", index);
}

GeneralAbilityResetCommand::GeneralAbilityResetCommand(const std::string& generalUid, const std::string&, int index,
                                                       const std::string& reset)
    : CommandBase("ability.random") {
    putParam("gUid", generalUid);
    // The key is left out for −1, and its absence later tells the answer's handler that no tree
    // was replaced.
    if (index != -1) putParam("index", index);
    if (!reset.empty()) putParam("reset", reset);
}

void GeneralAbilityResetCommand::handleAnswer(Dictionary* params) {
    GeneralManager* manager = generals();
    manager->abilityResetFlag = false;
    // Looks up the general by the id in the request. If the client no longer has that general, the
    // new trees are dropped, but the gold is still updated.
    const auto general = data()->generals.find(getMsgContent()->stringForKey("gUid"));
    if (general != data()->generals.end()) manager->resetGeneralAbility(*general->second, params->stringForKey("ids"));
    // Reads the request again: with index 2 the notification is posted, with −1 the key was never
    // added and nothing is posted.
    if (getMsgContent()->has("index")) post("generalAbilityReset");
    updateGold(params);
}

void GeneralAbilityResetCommand::handleError(Dictionary* params) { showError(params); }

// Skills of generals

void GeneralSkillSaveCommand::handleAnswer(Dictionary* params) {
    post("saveSkillSuccess");
    CommandBase::handleAnswer(params);
}

void GeneralSkillSaveCommand::handleError(Dictionary* params) {
    showError(params);
    if (m_undoesRefused) {
        // The level is undone before the notification, so listeners see the restored state.
        generals()->saveSkillFail();
        post("saveSkillFAIL");
    }
    CommandBase::handleError(params);
}

void GeneralSkillResetCommand::handleAnswer(Dictionary* params) {
    updateGold(params);
    ToolInfo& item = toolInfo(itemIds::skillReset);
    // An empty `m_item` means that no item was used. Otherwise the count drops by one but not
    // below zero: 3 becomes 2, and 0 stays 0. The text of `m_item` does not matter, as the item is
    // fixed above.
    if (!m_item.empty()) item.setCNT(std::max(0, item.getCNT() - 1));
    CommandBase::handleAnswer(params);
}

void GeneralSkillResetCommand::handleError(Dictionary* params) { showError(params); }

UseSkillCommand::UseSkillCommand(const std::string& skillId, const std::string& generalUid) : CommandBase("skill.use"), m_skillId(skillId) {
    putParam("skillId", skillId);
    putParam("gUid", generalUid);
}

void UseSkillCommand::handleAnswer(Dictionary* params) {
    // The reference points into the map, where a skill used for the first time gets an empty
    // entry. Assigning the new record through it therefore stores the record for later uses.
    Ref<SkillCDInfo>& record = generals()->cdRecords[m_skillId];
    if (!record) record = SkillCDInfo::create();
    record->parse(params);
    // Answers without "effectState" leave the protection value alone.
    if (const Dictionary* states = params->dictForKey("effectState")) take(states, "501051", data()->playerInfo.protectParam);
    callSuccess(NetResult::createWithSuccess(params));
}

void UseSkillCommand::handleError(Dictionary* params) {
    showError(params);
    // The caller gets a result without data, so a failure callback must not expect the error's
    // details there.
    callFail(NetResult::createWithSuccess(nullptr));
}

}
