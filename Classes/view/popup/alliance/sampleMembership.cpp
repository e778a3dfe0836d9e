/*
 * Brings the player into one particular alliance and finds another member's position. `join` and
 * `meetAlly` are meant to be called repeatedly: a call sends at most one request and returns false
 * until the goal is reached.
 */
#include "Classes/view/popup/alliance/sampleMembership.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"

namespace game::sampleMembership {

namespace {
/// A request keeps its callback for as long as it is under way.
Weak<Callback> s_unanswered;
}

bool join() {
    // This also holds while `meetAlly` waits for the member list.
    if (s_unanswered) return false;
    if (data()->playerInfo.isInAlliance()) return true;
    s_unanswered = Callback::create([](Object*) {});
    request::joinAlliance(allianceId, s_unanswered);
    return false;
}

bool meetAlly() {
    if (!join()) return false;
    if (allysTile()) return true;
    s_unanswered = Callback::create([](Object*) {});
    auto* command = new GetAllianceRankCommand(data()->playerInfo.getAllianceId());
    command->setSuccessCallback(s_unanswered);
    command->sendAndRelease();
    return false;
}

int allysTile() {
    for (const auto& [uid, member] : AllianceManager::getInstance()->members)
        if (uid != data()->playerInfo.uid) return member->pointId;
    // Zero stands for no other member, which makes `meetAlly` request the list.
    return 0;
}

}
