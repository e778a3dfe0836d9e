#include "Classes/model/GlobalData.h"

#include <ctime>

#include "Classes/engine.h"

namespace game {

namespace {
GlobalData* s_instance = nullptr;
}

GlobalData* GlobalData::shared() {
    if (!s_instance) s_instance = new GlobalData;
    return s_instance;
}

void GlobalData::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

void GlobalData::setWorldTime(int time) {
    const std::time_t now = clock::seconds();
    std::tm local{};
    localtime_r(&now, &local);
    serverTime = time;
    localTimeAtSync = static_cast<int>(now);
    timeZoneHours = static_cast<int>(local.tm_gmtoff / 3600);
}

int GlobalData::getWorldTime() const { return serverTime + static_cast<int>(clock::seconds()) - localTimeAtSync; }

int GlobalData::getLocalTime() const { return getWorldTime() + timeZoneHours * 3600; }

std::int64_t GlobalData::changeTime(std::int64_t stamp) const { return stamp < 1 ? 0 : stamp + timeZoneHours * 3600; }

}
