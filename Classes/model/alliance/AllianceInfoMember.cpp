#include "Classes/model/alliance/AllianceInfoMember.h"

#include "Classes/Ext/Shorthand.h"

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

}
