#pragma once

#include "ExBaseData.pb.h"

namespace server {

/// Adds `count` of an item to a reward.
inline void addItem(ExReward& reward, int itemId, int count) {
    ExBagItem& item = *reward.add_item();
    item.set_id(itemId);
    item.set_count(count);
}

}
