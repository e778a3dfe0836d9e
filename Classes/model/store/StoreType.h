#pragma once

namespace game {

/// Kind of a list of items: those for sale, or those that the player holds.
enum StoreType { STORE_TYPE = 0, BAG_TYPE = 1 };
/// The tab of a list of items.
enum StoreResourceType { STORE_WAR = 1, STORE_SPEED_UP = 2, STORE_RESOURCE = 3, STORE_OTHER = 4 };

}
