/*
 * Reads players from server rows. `parse` merges the common fields, and `listed` builds on it to
 * make a new record ready for display.
 */
#include "Classes/model/alliance/AllianceInfoMember.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/pictureNames.h"

namespace game {

void AllianceInfoMember::parse(const Dictionary* row) {
    take(row, "rank", rank);
    take(row, "name", name);
    take(row, "uid", uid);
    take(row, "pic", pic);
    take(row, "picVer", picVer);
    take(row, "power", power);
    take(row, "online", online);
    take(row, "mainCityLv", mainCityLv);
    take(row, "offLineTime", offLineTime);
    take(row, "pointId", pointId);
}

AllianceInfoMember AllianceInfoMember::listed(const Dictionary* row) {
    AllianceInfoMember member;
    member.parse(row);
    // The same "power" value fills both `power`, in `parse`, and `points`.
    take(row, "power", member.points);
    take(row, "kills", member.kills);
    take(row, "lang", member.lang);
    take(row, "abbr", member.abbr);
    // Must come before `pic` is overwritten with a file name, or the portrait's name would be
    // lost.
    member.head = member.pic;
    member.picIndex = CCCommonUtils::getIndexByPic(member.head);
    member.pic = portraitOrFirst(member.head) + ".png";
    return member;
}

}
