#pragma once

namespace game {
/// The types of items in the table "goods" that the code treats specially.
enum ItemType { ITEM_SPEED_UP = 2, ITEM_SUPPLIES = 3, ITEM_STATUS = 4, ITEM_CHEST = 5 };
}

/// Ids, in the table "goods", of the items that the code treats specially.
namespace game::itemIds {

constexpr int randomMove = 200001, chosenMove = 200002, freeMove = 200005;
constexpr int recall = 200003, rallyRecall = 200006, fasterMarch = 200261;
constexpr int giftBox = 200010, herald = 200011, friendsGift = 200013, allianceGift = 200014;
constexpr int plans = 200020, rename = 200021, portrait = 200026, moveBuilding = 200032, shell = 200041;
constexpr int skillReset = 200040;
constexpr int firstQueue = 200100, lastQueue = 200105;
constexpr int stamina = 200381, fasterGathering = 200427, welcome = 200590, materialBox = 200603, socks = 209000, jestersBell = 209174;

}
