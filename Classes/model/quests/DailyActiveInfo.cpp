/*
 * Loads a daily task from its table row, then applies the server's counts to decide whether it is
 * completed; reward boxes are read directly from the data passed in.
 */
#include "Classes/model/quests/DailyActiveInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/CCRapidXMLParser.h"

namespace game {

void DailyActiveItemInfo::initData(const std::string& rowId) {
    const Dictionary* row = CCRapidXMLParser::getInstance()->getObjectByKey(rowId);
    take(row, "id", id);
    if (row->has("name")) name = lang(row->stringForKey("name"));
    if (row->has("pic")) picture = row->stringForKey("pic") + ".png";
    // Without this column, the icon keeps its earlier value, at first the default from the
    // declaration.
    if (row->has("icon")) icon = row->stringForKey("icon") + ".png";
    take(row, "target", target);
    take(row, "desc", description);
    take(row, "desc2", descriptionNumber);
    take(row, "point", point);
    take(row, "accept1", unlockLevel);
    take(row, "gotype", targetKind);
    take(row, "go", targetParameter);
    take(row, "show", isShown);
}

void DailyActiveItemInfo::updateData(const Dictionary* data, bool fromPush) {
    take(data, "num", amount);
    take(data, "totalNum", totalAmount);
    take(data, "times", times);
    take(data, "totalTimes", totalTimes);
    // The server's own flag takes precedence; otherwise 3 of 3 completions, or 0 of 0, count as
    // completed.
    isCompleted = data->has("hasCom") ? data->boolForKey("hasCom") : times >= totalTimes;
    // Set only for pushed data without the server's flag, and not cleared here.
    if (!data->has("hasCom") && fromPush && isCompleted) isNewlyCompleted = true;
}

void DailyActiveBoxInfo::initData(const Dictionary* data) {
    take(data, "point", point);
    if (Array* info = data->arrayForKey("info")) rewards = info;
}

}
