#pragma once

namespace game {

/// Kind of a list of items. `StoreView` and `BackpackView` ignore it.
enum StoreType { STORE_TYPE = 0, BAG_TYPE = 1 };
/// The tabs of `BackpackView`, which the game does not use.
enum StoreResourceType { STORE_WAR = 1, STORE_SPEED_UP = 2, STORE_RESOURCE = 3, STORE_OTHER = 4 };

}
