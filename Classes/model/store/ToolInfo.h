#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/store/ItemIds.h"

namespace game {

/// An item: its data from the goods table, and how many the player holds.
class ToolInfo : public Object {
public:
    ToolInfo() = default;
    explicit ToolInfo(const Dictionary* row);

    virtual int getCNT() const { return count; }
    /// Sets the count. A higher count marks the item as new; 0 removes the mark.
    virtual void setCNT(int number);
    virtual std::string getPara() const { return para; }
    virtual std::string getVersion() const { return version; }
    /// Returns the name in the player's language; for supplies, with the amount that they contain.
    virtual std::string getName() const;
    /// Sets the count without changing the mark for new items.
    void setItemCnt(int number) { count = number; }
    void SetInfoFromServer(const Dictionary* data, bool raw);
    /// Returns the item as a table for Lua scripts.
    Dictionary* toDic() const;
    /// Seconds that a speed-up item saves.
    int savedSeconds() const { return params.size() > 2 ? params[2] : 0; }
    /// Returns the item's tab in `StoreBagView`: 1 resources, 2 war, 3 boosts, 4 the rest.
    int tab() const { return group >= 1 && group <= 3 ? group : 4; }
    std::string picture() const { return icon + ".png"; }

    int itemId = 0;
    std::string uuid, icon, description;
    int page = 0, type = 0, type2 = 0, use = 0, orderNum = 0, color = 0, extra = 0;
    float price = 0, priceAll = 0;  // `price`: in the store; `priceAll`: in the alliance's store
    int lvLimit = 0;                // level of the castle that is required to use the item
    int allianceStock = 0, onsale = 0;
    std::string sales;
    int useAll = 0;  // 1: several can be used at once, 0: only one
    int hotPrice = 0, priceHot = 0, hotNum = 0;
    bool isHot = false, hotActive = false;
    int isShow = 0;
    bool giftable = true;
    int make1 = -1, make2 = -1, make3 = -1;
    int group = 0;
    std::map<int, std::string> paraText;
    std::vector<int> params;
    int pages = 0, allianceOrder = 0;
    int count = 0;
    std::string para, version, name;
};

/// An offer of the travelling merchant. Unused in the game.
class MerchantToolInfo : public Object {
public:
    MerchantToolInfo() = default;
    explicit MerchantToolInfo(const Dictionary* data) { take(data); }
    virtual void SetInfoFromServer(const Dictionary* data) { take(data); }

    int itemId = 0, num = 0, itemNum = 0, price = 0;
    int priceType = 0;  // what the player pays with: the code of a resource or currency, up to 7, or else the id of an item
    int priceHot = 0, order = 0, color = 0, kind = 1;

private:
    void take(const Dictionary* data);
};

/// A possible content of a chest. No screen of the game shows it.
class ToolRewardInfo : public Object {
public:
    explicit ToolRewardInfo(const Dictionary* data);
    int type = 0, itemId = 0, num = 0;
};

}
