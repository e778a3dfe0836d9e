#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/store/ToolInfo.h"

namespace game {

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
    void addToNewGoodsList(int itemId);
    void removeFromNewGoodsList(int itemId);
    /// Whether the item asks for a newer client; tells the player.
    bool isNewVersionGoods(const std::string& version);
    /// Null when nothing is known of the chest.
    const std::vector<ToolRewardInfo>* findToolRewards(int itemId) const;

    // Buying and using
    /// Buys entries of the shop's table; false when the gold does not suffice. The callback runs when they are bought.
    /// A price above 0 counts instead of the table's; `source` is the screen's name for analysis.
    bool buyTool(int shopId, int count, Callback* callback = nullptr, int totalPrice = 0, const std::string& source = "");
    /// Without `send` the item is only taken here, as part of another request.
    bool useTool(int itemId, int count, bool send = true, bool skipCheck = false);
    /// Asks first when the item would end another effect; true when it asks.
    bool checkUseStateTool(int itemId, Callback* callback);
    void onOkUse();
    void useItemChnageName(const std::string& name, int gold);
    void useItemChangePic(const std::string& picture);

    // The server's answers
    void initToolData(Dictionary* data);
    void initToolReward(Dictionary* data);
    /// `itemCount` is the new total.
    void retBuyToool(int shopId, int itemId, int shopCount, int itemCount);
    void retUseTool(Dictionary* answer);

    /// When an item's effect runs; effects that no item brings are left out.
    void setStatusTime(int effect, int startTime, int endTime);
    /// "startTime" and "endTime" by the kind of the items that bring the effect.
    std::map<int, Ref<Dictionary>> statusTimes;

    std::map<int, ToolInfo> items;
    /// Ids in the order of the table; by kind in the order of the shelves; those of the alliance's shop.
    std::vector<int> allItemIds;
    std::map<int, std::vector<int>> typeLists;
    std::vector<int> type7Items, allianceShopItems;
    /// Held items whose number grew.
    std::vector<int> newItems;
    /// Status rows by group.
    std::map<int, std::vector<int>> statusGroups;

    // What screens leave here for one another until log-out
    int bagSelection = 0;
    int cityMoveType = 0;
    std::map<int, Ref<Array>> kindCache;

    /// The most that can be bought at once; 0 for no limit.
    int buyCountLimit = 0;

private:
    ToolController();
    /// Tells the player why an item cannot be used now; false when it can.
    bool isRefused(const ToolInfo& item) const;
    void consume(ToolInfo& item, int number);
    void showChest(Array* rewards);
    void takeStatuses(const ToolInfo& item, const Array* statuses);
    void takeTotals(const Dictionary* effect);

    std::map<int, std::vector<ToolRewardInfo>> m_chests;
    int m_pendingItem = 0;
};

}
