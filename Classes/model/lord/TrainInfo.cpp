/*
 * Reads a training place from its table row and later adds the server's state to it.
 */
#include "Classes/model/lord/TrainInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"

namespace game {

// `isOpen` may use `cost` because the class declares `cost` first.
TrainInfo::TrainInfo(Dictionary* row)
    : id(row->stringForKey("id")),
      name(row->stringForKey("name")),
      icon(row->stringForKey("icon")),
      cost(row->intForKey("cost")),
      rateExp(row->intForKey("rate_exp")),
      totalTime(row->intForKey("total_time")),
      spending(row->intForKey("spending")),
      suddenly(row->intForKey("suddenly")),
      entryTime(row->intForKey("entry_time")),
      isOpen(cost == 0) {}

void TrainInfo::updateTrainInfo(Dictionary* data) {
    if (!data->stringForKey("genUid").empty()) genUid = data->stringForKey("genUid");
    if (!data->stringForKey("finish").empty()) finishTime = data->doubleForKey("finish");
    endTime = data->doubleForKey("end");
    // `endTime` is in milliseconds and the world time in seconds. This method can open a place but
    // does not close it.
    if (endTime == 0 || cost == 0 || endTime / 1000 > GlobalData::shared()->getWorldTime()) isOpen = true;
}

}
