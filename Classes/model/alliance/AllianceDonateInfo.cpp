/*
 * Creates autoreleased ranking rows and fills them from the server's data.
 */
#include "Classes/model/alliance/AllianceDonateInfo.h"

namespace game {

// A caller that keeps the row must retain it, for example in a `Ref`.
AllianceDonateInfo* AllianceDonateInfo::create() {
    auto* row = new AllianceDonateInfo;
    row->autorelease();
    return row;
}

// Assigns all fields, so a reused object keeps nothing of its earlier row.
void AllianceDonateInfo::update(const Dictionary* row, double nextRefresh) {
    name = row->stringForKey("name");
    uid = row->stringForKey("uid");
    donation = row->intForKey("donation");
    x = row->intForKey("x");
    y = row->intForKey("y");
    allianceHonor = row->intForKey("alliance_honor");
    pic = row->stringForKey("pic");
    rank = row->intForKey("rank");
    picVer = row->intForKey("picVer");
    refreshTime = nextRefresh;
}

}
