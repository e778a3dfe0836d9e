#pragma once

// The rows in which screens list what a pack holds.

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class GoldExchangeItem;

/// One thing in a pack: icon, name and count. Ids up to 9 are resources; equipment has neither icon nor name.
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

/// In the popup with a pack's contents.
class GoldExchangeMoreListCell : public PackRow {
public:
    static GoldExchangeMoreListCell* create(int id, int count, int kind);
};

/// In the panel of an offer.
class GoldExchangeSaleCell : public PackRow {
public:
    static GoldExchangeSaleCell* create(int id, int count, const std::string& picture, int kind);
};

/// In the small panel of an event's offer.
class RechargeCell : public PackRow {
public:
    static RechargeCell* create(int id, int count, int kind);
};

/// In the list of a delivered pack.
class RechargeLargeCell : public PackRow {
public:
    static RechargeLargeCell* create(int id, int count, int kind);
};

/// Among the rewards of the first purchase.
class GoldFirstPayRewardCell : public PackRow {
public:
    static GoldFirstPayRewardCell* create(int id, int count, int kind);
};

struct PackEntry {
    int id, count, kind;
};

/// The last so many items of the pack, then the last so many pieces of equipment.
std::vector<PackEntry> entriesOf(const GoldExchangeItem& pack, std::size_t items = SIZE_MAX, std::size_t equipment = SIZE_MAX);

/// A picture, scaled to this side.
Sprite* fitted(const std::string& picture, float side);

/// A list in the area, with a row for each entry.
ScrollView* listEntries(Node* area, const std::vector<PackEntry>& entries,
                        const std::function<Node*(int id, int count, int kind)>& createRow, float step = 0);

}
