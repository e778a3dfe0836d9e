#pragma once

#include "Classes/view/popup/store/use/ShopEntryCell.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

/// Row that sells one pack size of an item.
class BatchItemCell : public ShopEntryCell {
public:
    static BatchItemCell* create(int entryId, int packSize, float price);
    bool init(int entryId, int packSize, float price);
    void setData(int entryId, int packSize, float price);

private:
    using ShopEntryCell::init;
    void showCount() override;
    void onClickBuyBtn(Object* sender, ControlEvent event) override;

    float m_price = 0;
    double m_lastPurchase = 0;
};

/// Page that sells an item that another screen needs, in all pack sizes of the shop.
class BatchBuyItemView : public ShopEntryListView {
public:
    /// `returnView` and `returnParameter` select the dialog that opens when the player goes back; see `leadBackToCity`. The game passes
    /// neither.
    static BatchBuyItemView* create(int itemId, int needed, const std::string& returnParameter = "", const std::string& returnView = "");
    bool init(int itemId, int needed, const std::string& returnParameter, const std::string& returnView);
    void onEnter() override;
    void updateInfo();
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreashData(Object* = nullptr);

    int m_itemId = 0, m_needed = 0;
    std::vector<int> m_packSizes;
    std::vector<float> m_prices;
    CCSafeObject<CCLabelZD> m_nameLabel;
};

}
