#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/store/ToolInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Which move of the city the server is being asked for.
enum class CityMoveType { None = 0, Random = 1, Chosen = 2 };

/// All items: what each is, how many the player holds, buying and using them.
class ToolController : public Object {
public:
    static ToolController* getInstance();
    static void purgeData();

    // Records and counts
    /// An id that no table knows gives an empty record.
    ToolInfo& getToolInfoById(int itemId);
    /// The new total. Tells the screens.
    void addTool(int itemId, int count, const std::string& uuid = "");
    /// How many different items the player holds.
    static int getTotalCountInBag();
    /// The first held item that speeds this kind of queue up; −1 when there is none.
    int getSPDItem(int queueType) const;
    int getMateCntByType(int baseId) const;
    void addItemToList(const ToolInfo& item);
    void addToNewGoodsList(int itemId);
    void removeFromNewGoodsList(int itemId);
    /// Whether the item asks for a newer client; tells the player.
    bool isNewVersionGoods(const std::string& version);
    /// Null when nothing is known of the chest.
    const std::vector<ToolRewardInfo>* findToolRewards(int itemId) const;

    // Buying and using
    /// Buys entries of the shop's table; false when the gold does not suffice. A price above 0 counts instead of the table's;
    /// `source` is the screen's name for analysis.
    bool buyTool(int type, int shopId, int count, const Outcome& outcome, float totalPrice = 0, bool = true, bool = false,
                 const std::string& source = "");
    /// One entry of the shop's table, or several.
    bool buy(int entryId, int count, const Outcome& outcome = {}, const std::string& source = "") {
        return buyTool(1, entryId, count, outcome, 0, true, false, source);
    }
    /// Takes one that the server has taken already, so nothing is asked any more.
    void consume(int itemId);
    /// Without `send` the item is only taken here, as part of another request.
    bool useTool(int itemId, int count, bool send = true, bool skipCheck = false, const Outcome& outcome = {});
    /// Asks first when the item would end another effect; true when it asks.
    bool checkUseStateTool(int itemId, Callback* callback);
    void onOkUse();
    /// Both take the item when the server has agreed.
    void useItemChnageName(int itemId, const std::string& nickName, int gold, Outcome outcome = {});
    void useItemChangePic(int itemId, const std::string& pic);
    /// Whether the item is a shield, which troops on the march would break; tells the player.
    static bool isShieldRefused(const ToolInfo& item);
    /// Whether the item brings stamina that would be wasted; tells the player.
    static bool isStaminaRefused(const ToolInfo& item);
    CityMoveType getCityMoveType() const { return cityMoveType; }
    void setCityMoveType(CityMoveType kind) { cityMoveType = kind; }

    // Hot sales, the travelling merchant and making items, in ToolControllerOffers.cpp
    bool buyHotTool(int itemId, int count, const Outcome& outcome, float totalPrice, const std::string& source);
    /// Buys the offer `selectedOffer`.
    void buyMerchantTool(int itemId, int itemNum, int price, int priceType, const Outcome& outcome, int num);
    void saveMerchanteIndex() const;
    static bool sortMerchantItemsByOder(const MerchantToolInfo& a, const MerchantToolInfo& b) { return a.order < b.order; }
    virtual bool getMerchante_animation() const { return m_merchantAnimation; }
    virtual void setMerchante_animation(bool plays) { m_merchantAnimation = plays; }
    virtual int getMerchante_state() const { return m_merchantState; }
    virtual void setMerchante_state(int state) { m_merchantState = state; }
    bool startMakeTool(int itemId);
    bool getMakeTool(const std::string& quuid);
    /// Holds the item up in the middle of the window.
    void flyToolReward(int itemId);

    // The server's answers
    void initToolData(Dictionary* data);
    void initToolReward(Dictionary* data);
    /// `itemCount` is the new total.
    void retBuyToool(int ret, int shopId, int itemId, int shopCount, int itemCount, bool silent);
    void retUseTool(Dictionary* answer);
    void retBuyTool(Dictionary* answer, bool silent, int count);
    void retHotItems(Dictionary* answer);
    void initMerchanteInfo(Dictionary* data);
    void retMerchantItems(Dictionary* answer);
    void retBuyMerchantTool(Dictionary* answer);
    void retMakeTool(Dictionary* answer);
    void retGetMakeTool(Dictionary* answer);
    /// Both take the item's new total.
    void pushAddTool(Dictionary* item);
    void pushDelTool(Dictionary* item) { pushAddTool(item); }

    /// When an item's effect runs; effects that no item brings are left out.
    void setStatusTime(int effect, int startTime, int endTime);
    /// "startTime" and "endTime" by the kind of the items that bring the effect.
    std::map<int, Ref<Dictionary>> statusTimes;

    std::map<int, ToolInfo> items;
    /// Ids in the order of the table; by kind in the order of the shelves; those of the alliance's shop.
    std::vector<int> allItemIds;
    std::map<int, std::vector<int>> typeLists;
    std::vector<int> type7Items, allianceShopItems;
    /// By the items' group: 1, 2, 3 and any other.
    std::vector<int> groupLists[4];
    std::vector<int> makeList;
    /// Held items whose number grew.
    std::vector<int> newItems;
    /// Status rows by group.
    std::map<int, std::vector<int>> statusGroups;

    // What screens leave here for one another until log-out
    int bagSelection = 0;
    CityMoveType cityMoveType = CityMoveType::None;
    std::map<int, Ref<Array>> kindCache;

    /// The most that can be bought at once; 0 for no limit.
    int buyCountLimit = 0;

    // The travelling merchant
    std::vector<MerchantToolInfo> merchantOffers;
    MerchantToolInfo bestItem;
    int selectedOffer = 0;  // counted from 1
    double refreshTime = 0;
    int goldCost = 0;  // of new offers

private:
    ToolController();
    /// Tells the player why an item cannot be used now; false when it can.
    bool isRefused(const ToolInfo& item) const;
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
/// The order of the items that can be made.
inline bool sortMakeTool(int a, int b) { return toolInfo(b).make1 < toolInfo(a).make1; }

}
