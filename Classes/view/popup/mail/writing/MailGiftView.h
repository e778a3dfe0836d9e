#pragma once

#include <array>

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// Shows the icon of an item in gift mails.
struct MailGiftView {
    static void addToolIcon(int itemId, Node* node, CCLabelZD* name = nullptr, CCLabelZD* description = nullptr);
};

/// The gift of a mail that is being written. A tap opens the dialog for choosing a gift. Sending a gift uses up an item with the id
/// `giftKind`; if the player has none, the tap has no effect.
class MailGiftCell : public ReportCell {
public:
    static MailGiftCell* create(Size chooserSize, int giftKind, int itemId);
    void onEnter() override;
    void onExit() override;

    /// Shows the chosen gift. `choice` is the item's id, or a list of the id and the count.
    void refreshData(Object* choice);
    /// Returns the id of the chosen item; below 1 if there is none.
    int getItemID() const { return m_itemId; }
    void setItemID(int itemId) { m_itemId = itemId; }
    int getItemCount() const { return m_itemCount; }
    void setItemCount(int count);
    void onChooseItem();
    void addEffect();
    void removeEffect() { m_effectLayer->removeAllChildren(); }

private:
    void bindLayout(LayoutBinder& layout) override;
    /// Shows how many items with the id `m_giftKind` the player has.
    void showStock(Object* = nullptr);

    int m_itemId = -1, m_itemCount = 0, m_giftKind = 0;
    Size m_chooserSize;
    CCSafeObject<Node> m_headNode, m_sprChoose, m_nodeCount, m_effectLayer;
    CCSafeObject<CCLabelZD> m_lblTitle, m_lblDes, m_lblName, m_lblInfo, m_numLabel;
};

/// A row of up to four items in `MailGiftItemView`.
class MailGiftItemCell : public TableViewCell, public LayoutOwner {
public:
    /// Item ids; −1 for an empty slot.
    using Row = std::array<int, 4>;

    static MailGiftItemCell* create(const Row& row, Node* listNode, int giftKind);
    void setData(const Row& row);
    void updateSelectState(Object* itemId);

private:
    void bindLayout(LayoutBinder& layout) override;
    void choose(int itemId) const;

    Row m_slotIds{};
    int m_giftKind = 0;
    std::vector<CCSafeObject<Node>> m_picBGs, m_itemNodes, m_picNodes;
    std::vector<CCSafeObject<CCLabelZD>> m_numLabels;
    CCSafeObject<Node> m_selectSpr;
};

/// Dialog for choosing one of the items that the player can give away. The choice is posted as "msg.mail.gift.choose".
class MailGiftItemView : public LayoutPopup, public TableViewDataSource {
public:
    static MailGiftItemView* create(Size size, int giftKind) { return initialised(new MailGiftItemView, size, giftKind); }
    bool init(Size size, int giftKind);
    void onEnter() override;
    void refreshData(Object* = nullptr);
    void onChooseBack(Object* choice);
    static bool sortByUseOder(int first, int second);

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rows.size()); }
    Size cellSizeForTable(TableView*) override { return {605, 145}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void generateData();

    int m_giftKind = 0;
    std::vector<MailGiftItemCell::Row> m_rows;
    CCSafeObject<Node> m_bgSpr, m_nodeList;
    CCSafeObject<TableView> m_tableView;
};

}
