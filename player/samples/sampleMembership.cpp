/*
 * Polled helpers that join an alliance and load its members. Both requests share `s_isAsking`, so
 * one open request holds back the other.
 */
#include "player/samples/sampleMembership.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"

namespace game::sampleMembership {

namespace {
bool s_isAsking = false;
}

bool join() {
    // Tested before membership, so `meetAlly` also waits here while its own request for the
    // members is open.
    if (s_isAsking) return false;
    if (data()->playerInfo.isInAlliance()) return true;
    request::joinAlliance(allianceId, Outcome().raising(s_isAsking));
    return false;
}

bool meetAlly() {
    if (!join()) return false;
    if (allysTile()) return true;
    (new GetAllianceRankCommand(data()->playerInfo.getAllianceId()))->sendAndRelease(Outcome().raising(s_isAsking));
    return false;
}

int allysTile() {
    // The player is in the list too and has to be passed over.
    for (const auto& [uid, member] : AllianceManager::getInstance()->members)
        if (uid != data()->playerInfo.uid) return member->pointId;
    return 0;
}

}
