#include "Classes/model/lord/GeneralInfo.h"

namespace game {

GeneralInfo::GeneralInfo(Dictionary* data)
    : uuid(data->stringForKey("uuid")),
      generalId(data->stringForKey("generalId")),
      pos(data->intForKey("pos")),
      num(data->intForKey("num")) {
    updateGeneralData(data);
}

void GeneralInfo::updateGeneralData(Dictionary* data) {
    const std::pair<const char*, int*> values[] = {
        {"maxForces", &maxForces}, {"level", &level},   {"exp", &exp}, {"maxExp", &maxExp}, {"att", &att},
        {"defence", &defence},     {"status", &status}, {"hp", &hp},   {"color", &color},   {"rank", &rank}};
    for (const auto& [key, value] : values)
        if (!data->stringForKey(key).empty()) *value = data->intForKey(key);
}

}
