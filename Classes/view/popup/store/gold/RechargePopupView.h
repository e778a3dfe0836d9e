#pragma once

#include <map>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class GoldExchangeItem;

/// Row for one payment method: its picture and its name.
class Recharge : public TableViewCell {
public:
    static Recharge* create(const std::string& channel, const std::string& name);
    const std::string& getChannel() const { return m_channel; }

private:
    std::string m_channel;
};

/// Page in which the player chooses how to pay for a pack. Unused in the game.
class RechargePopupView : public LayoutPopup, public TableViewDataSource, public TableViewDelegate {
public:
    /// The payment methods, as "channel,name". The key is the position in the list, counted from 1.
    static std::map<int, std::string>& channels();
    static RechargePopupView* create(GoldExchangeItem* pack, const std::string& source);
    bool init(GoldExchangeItem* pack, const std::string& source);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_listContainer); }
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(channels().size()); }
    Size cellSizeForTable(TableView*) override { return Size(604, 159); }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell) override;

    CCSafeObject<GoldExchangeItem> m_pack;
    std::string m_source;
    CCSafeObject<Node> m_listContainer;
};

}
