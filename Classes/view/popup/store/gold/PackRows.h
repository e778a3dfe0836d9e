#pragma once

// Rows that list the contents of a pack, one class for each kind of screen.

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class GoldExchangeItem;

/// Row with the icon, name and count of one thing in a pack. An id up to 9 is a resource code, a greater one an item id. For equipment,
/// only the count is shown.
class PackRow : public Node, public LayoutOwner {
public:
    enum Kind { Goods = 0, Equipment = 1 };
    struct Look {
        const char* layout;
        float icon, resourceIcon;
        bool framesResources = true;
    };
    bool init(const Look& look, int id, int count, int kind);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<CCLabelZD> m_nameLabel, m_numLabel;
    CCSafeObject<Node> m_iconNode;
};

/// Row in the popup with a pack's contents.
class GoldExchangeMoreListCell : public PackRow {
public:
    static GoldExchangeMoreListCell* create(int id, int count, int kind);
};

/// Row in the panel of an offer.
class GoldExchangeSaleCell : public PackRow {
public:
    static GoldExchangeSaleCell* create(int id, int count, const std::string& picture, int kind);
};

/// Row in the small panel of an event's offer. Unused in the game.
class RechargeCell : public PackRow {
public:
    static RechargeCell* create(int id, int count, int kind);
};

/// Row in the list of a delivered pack.
class RechargeLargeCell : public PackRow {
public:
    static RechargeLargeCell* create(int id, int count, int kind);
};

/// Row in the list of rewards for the first purchase. Unused in the game.
class GoldFirstPayRewardCell : public PackRow {
public:
    static GoldFirstPayRewardCell* create(int id, int count, int kind);
};

struct PackEntry {
    int id, count, kind;
};

/// Returns the last `items` items of the pack, then the last `equipment` pieces of equipment.
std::vector<PackEntry> entriesOf(const GoldExchangeItem& pack, std::size_t items = SIZE_MAX, std::size_t equipment = SIZE_MAX);

/// Creates a sprite that is scaled to `side` points.
Sprite* fitted(const std::string& picture, float side);

/// Fills `area` with a scrollable list that has one row for each entry.
ScrollView* listEntries(Node* area, const std::vector<PackEntry>& entries,
                        const std::function<Node*(int id, int count, int kind)>& createRow, float step = 0);

}
