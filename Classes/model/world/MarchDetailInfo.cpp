/*
 * Fills the data of the troop screen from a march message that may be partial. setInfo takes the
 * plain fields first and then rebuilds the soldier groups, because readSoldiers compares the
 * members with the user id just read.
 */
#include "Classes/model/world/MarchDetailInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"

namespace game {

void MarchDetailInfo::setInfo(const Dictionary* row) {
    if (!row) return;
    take(row, "uid", uid);
    take(row, "uuid", uuid);
    take(row, "name", name);
    take(row, "targetPointIndex", targetPointIndex);
    take(row, "marchState", marchState);
    take(row, "targetType", targetType);
    take(row, "marchType", marchType);
    take(row, "startStamp", startStamp);
    take(row, "endStamp", endStamp);
    take(row, "actionMax", actionMax);
    take(row, "pic", pic);
    take(row, "level", level);
    readSoldiers(row);

    // Without a "generals" list the earlier generals stay, while an empty list removes them.
    const Array* leaders = row->arrayForKey("generals");
    if (leaders) generals.clear();
    for (unsigned i = 0; leaders && leaders->dictAt(i); ++i)
        generals.push_back({leaders->dictAt(i)->stringForKey("genId"), leaders->dictAt(i)->intForKey("level")});
}

// Members get groups 2, 3 and so on in list order. Two members with 100 and 50 soldiers give a
// total of 150, and an owner who is not among them gets group 4.
void MarchDetailInfo::readSoldiers(const Dictionary* row) {
    soldiers.clear();
    int group = leadersGroup + 1;
    bool isAmongMembers = false;
    const Array* members = row->arrayForKey("members");
    if (members) totalTroops = 0;
    for (unsigned i = 0; members && members->dictAt(i); ++i) {
        const Dictionary* member = members->dictAt(i);
        isAmongMembers |= member->stringForKey("uid") == uid || member->has("monsterId");
        totalTroops = plus(totalTroops, addGroup(group++, member, member->stringForKey("name")));
    }
    // The owner's soldiers already stand in a member's group; adding the row's own list would show
    // them twice.
    if (isAmongMembers) return;
    // If the row has a total, it replaces the sum of the members.
    take(row, "totalTroops", totalTroops);
    addGroup(group, row, name);
}

int MarchDetailInfo::addGroup(int group, const Dictionary* sender, const std::string& senderName) {
    int total = 0;
    const Array* kinds = sender->arrayForKey("soldiers");
    for (unsigned i = 0; kinds && i < kinds->count(); ++i) {
        const Dictionary* kind = kinds->dictAt(i);
        if (!kind) continue;
        const MarchSoldierDetail detail{kind->stringForKey("armyId"), kind->intForKey("count"), senderName, kind->boolForKey("leader"),
                                        sender->stringForKey("monsterId")};
        // Soldiers marked as leader move to the shared group but still count in their sender's
        // total.
        soldiers[detail.leader ? leadersGroup : group].push_back(detail);
        total = plus(total, detail.count);
    }
    return total;
}

}
