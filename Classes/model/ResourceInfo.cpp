/*
 * Merges the resource amounts of a server message into the city's stock and tells the screens.
 */
#include "Classes/model/ResourceInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void ResourceInfo::setResourceData(Dictionary* data) {
    const std::pair<const char*, int*> amounts[] = {{"wood", &wood},   {"silver", &silver}, {"iron", &iron},      {"food", &food},
                                                    {"steel", &steel}, {"chip", &chip},     {"diamond", &diamond}};
    bool isTold = false;
    for (const auto& [key, amount] : amounts) {
        // An absent or empty value keeps the old amount, while a sent "0" is stored.
        if (data->stringForKey(key).empty()) continue;
        *amount = data->intForKey(key);
        isTold = true;
    }
    // Counts once per message, however many amounts it held, so that refund() can tell that newer
    // amounts have arrived.
    if (isTold) ++news;
    post("city_resources_update");
}

}
