#include "Classes/receive/lord/ScienceListReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/net/DataManager.h"
#include "DseScienceLst.pb.h"

namespace game {

static ReplyEntry<DseScienceLst> s_entry(&ScienceListReceive::handleResponse);

void ScienceListReceive::handleResponse(const DseScienceLst& reply) {
    Array* states = Array::create();
    for (const ExScience& each : reply.science())
        states->addObject(rowOf({{"type", each.id()}, {"cd", each.updatetime()}, {"level", each.level()}}));
    ScienceInfo& science = data()->scienceInfo;
    science.initSelf();
    // Clear all end times first. The list lacks research that is at level 0 and not running, so it would not clear the end time of a
    // cancelled one.
    for (auto& [type, item] : science.items) item.endTime = 0;
    science.initScienceState(states);
    science.isStateKnown = true;
    post("msg.science.data.refresh");
}

}
