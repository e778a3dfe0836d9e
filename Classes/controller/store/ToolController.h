#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/store/ToolInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Kind of city move that the client has requested.
enum class CityMoveType { None = 0, Random = 1, Chosen = 2 };

/// Controller of all items: their records, how many the player holds, buying and using them.
class ToolController : public Object {
public:
    static ToolController* getInstance();
    static void purgeData();

    // Records and counts
    /// Returns the record of an item; an empty record for an unknown id.
    ToolInfo& getToolInfoById(int itemId);
    /// Sets how many of an item the player holds, and posts "msg.tool.change".
    void addTool(int itemId, int count, const std::string& uuid = "");
    /// Returns the number of different items that the player holds.
    static int getTotalCountInBag();
    /// Returns the first held item that speeds up queues of this kind, see `rules::speedUpKind`; −1 if there is none.
    int getSPDItem(int queueKind) const;
    int getMateCntByType(int baseId) const;
    /// Returns how many items of this kind the player can give away. Sending a gift also uses up one item `wrapping`, which therefore
    /// cannot be the gift itself.
    int countToGive(int itemId, int wrapping) { return getToolInfoById(itemId).getCNT() - (itemId == wrapping); }
    void addItemToList(const ToolInfo& item);
    void addToNewGoodsList(int itemId);
    void removeFromNewGoodsList(int itemId);
    /// Whether the item needs a newer client. Unused in the game.
    bool isNewVersionGoods(const std::string& version);
    /// Returns the rewards of a chest; null if they are unknown. No server message contains them.
    const std::vector<ToolRewardInfo>* findToolRewards(int itemId) const;

    // Buying and using
    /// Buys entries of the shop's table. Returns false if the player has less gold than `totalPrice` or, if that is 0, than the table's
    /// price. `source` is the screen's name for analytics.
    bool buyTool(int type, int shopId, int count, const Outcome& outcome, float totalPrice = 0, bool = true, bool = false,
                 const std::string& source = "");
    /// Buys entries of the shop's table at the table's price.
    bool buy(int entryId, int count, const Outcome& outcome = {}, const std::string& source = "") {
        return buyTool(1, entryId, count, outcome, 0, true, false, source);
    }
    /// Removes one item on the client, after the server has already taken it.
    void consume(int itemId);
    /// Uses an item. Without `send`, only removes it on the client, because another request uses it.
    bool useTool(int itemId, int count, bool send = true, bool skipCheck = false, const Outcome& outcome = {});
    /// If the item would end another effect, asks the player first and returns true.
    bool checkUseStateTool(int itemId, Callback* callback);
    void onOkUse();
    /// `useItemChnageName` and `useItemChangePic` remove the used item on the client when the server has agreed.
    void useItemChnageName(int itemId, const std::string& nickName, int gold, Outcome outcome = {});
    void useItemChangePic(int itemId, const std::string& pic);
    /// If the item is a shield, and nobody can attack the city yet or the player's troops are at war, shows a hint and returns true.
    static bool warnIfShieldRefused(const ToolInfo& item);
    /// If the item would restore stamina that is already full, or bring VIP points at the highest level, shows a hint and returns true.
    static bool warnIfNotNeeded(const ToolInfo& item);
    CityMoveType getCityMoveType() const { return cityMoveType; }
    void setCityMoveType(CityMoveType kind) { cityMoveType = kind; }

    // Hot sales, the travelling merchant and making items, in ToolControllerOffers.cpp
    bool buyHotTool(int itemId, int count, const Outcome& outcome, float totalPrice, const std::string& source);
    /// Buys the offer `selectedOffer`. Unused in the game.
    void buyMerchantTool(int itemId, int itemNum, int price, int priceType, const Outcome& outcome, int num);
    void saveMerchanteIndex() const;
    static bool sortMerchantItemsByOder(const MerchantToolInfo& a, const MerchantToolInfo& b) { return a.order < b.order; }
    virtual bool getMerchante_animation() const { return m_merchantAnimation; }
    virtual void setMerchante_animation(bool plays) { m_merchantAnimation = plays; }
    virtual int getMerchante_state() const { return m_merchantState; }
    virtual void setMerchante_state(int state) { m_merchantState = state; }
    bool startMakeTool(int itemId);
    bool getMakeTool(const std::string& quuid);
    /// Shows the item in the middle of the window.
    void flyToolReward(int itemId);

    // The server's answers
    void initToolData(Dictionary* data);
    void initToolReward(Dictionary* data);
    /// Handles the answer to a purchase. `itemCount` is how many of the item the player now holds.
    void retBuyToool(int ret, int shopId, int itemId, int shopCount, int itemCount, bool silent);
    void retUseTool(Dictionary* answer);
    void retBuyTool(Dictionary* answer, bool silent, int count);
    void retHotItems(Dictionary* answer);
    void initMerchanteInfo(Dictionary* data);
    void retMerchantItems(Dictionary* answer);
    void retBuyMerchantTool(Dictionary* answer);
    void retMakeTool(Dictionary* answer);
    void retGetMakeTool(Dictionary* answer);
    /// `pushAddTool` and `pushDelTool` both set how many of the item the player holds.
    void pushAddTool(Dictionary* item);
    void pushDelTool(Dictionary* item) { pushAddTool(item); }

    /// Stores the start and end of an effect in `statusTimes`. Ignores effects that no item can cause.
    void setStatusTime(int effect, int startTime, int endTime);
    /// "startTime" and "endTime" of effects, by the `type2` of the items that cause them.
    std::map<int, Ref<Dictionary>> statusTimes;

    std::map<int, ToolInfo> items;
    /// Item ids: all of them in the order of the table, and those of each type in display order.
    std::vector<int> allItemIds;
    std::map<int, std::vector<int>> typeLists;
    std::vector<int> type7Items, allianceShopItems;
    /// Item ids by tab of the bag. Unused in the game.
    std::vector<int> groupLists[4];
    std::vector<int> makeList;
    /// Ids of the items that the bag marks as new, because their number has grown.
    std::vector<int> newItems;
    /// Ids of the rows in the table "status", by group. Unused in the game.
    std::map<int, std::vector<int>> statusGroups;

    // State that screens share until log-out
    int bagSelection = 0;
    CityMoveType cityMoveType = CityMoveType::None;
    std::map<int, Ref<Array>> kindCache;

    /// How many of an item the player can buy at once; 0 for no limit.
    int buyCountLimit = 0;

    // The travelling merchant
    std::vector<MerchantToolInfo> merchantOffers;
    MerchantToolInfo bestItem;
    int selectedOffer = 0;  // position in `merchantOffers`, from 1; 0 for none
    double refreshTime = 0;
    int goldCost = 0;  // gold that the player pays to replace the offers by new ones

private:
    ToolController();
    /// If the item cannot be used now, shows the player the reason and returns true.
    bool warnIfRefused(const ToolInfo& item) const;
    void consume(ToolInfo& item, int number);
    static void reportPurchase(const ToolInfo& item, int count, int total, const std::string& source);
    static void setGold(int gold);
    void openChest(Dictionary* answer);
    bool restoreMerchantOrder();
    void takeStatuses(const ToolInfo& item, const Array* statuses);
    void takeTotals(const Dictionary* effect);

    std::map<int, std::vector<ToolRewardInfo>> m_chests;
    int m_pendingItem = 0;
    bool m_merchantAnimation = false;
    int m_merchantState = 0;
};

inline ToolController* items() { return ToolController::getInstance(); }

inline ToolInfo& toolInfo(int itemId) { return items()->getToolInfoById(itemId); }
/// Sorts the items that the workshop can make. Unused in the game.
inline bool sortMakeTool(int a, int b) { return toolInfo(b).make1 < toolInfo(a).make1; }

}
