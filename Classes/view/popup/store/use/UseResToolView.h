#pragma once

#include "Classes/view/popup/store/use/ShopEntryCell.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

/// Row for an item that brings a resource or stamina.
class UseResToolCell : public ShopEntryCell {
public:
    static UseResToolCell* create(int resType, int entryId, Node* listNode);
    bool init(int resType, int entryId, Node* listNode);
    void setData(int resType, int entryId);

private:
    using ShopEntryCell::init;
    void showCount() override;
    void onClickBuyBtn(Object* sender, ControlEvent event) override;
    void onYes() override;
    void onUseTool() override;

    Weak<Node> m_listNode;
};

/// Page that covers a shortage of a resource or of stamina with items from the bag or the shop.
class UseResToolView : public ShopEntryListView {
public:
    static constexpr int stamina = 13;
    /// `resType` is a resource code or `stamina`. `origin` and `returnId` select the dialog that opens when the player goes back; see
    /// `leadBackToCity`. The game passes neither.
    static UseResToolView* create(int resType, const std::string& returnId = "", const std::string& origin = "");
    bool init(int resType, const std::string& returnId, const std::string& origin);
    void onEnter() override;
    void onExit() override;
    /// For the tutorial: returns the use button of the shop entry with this id on the food tab; null if it is not shown.
    Node* getGuideNode(const std::string& name) const;
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;

private:
    struct Tab {
        CCSafeObject<Node> node, info;
        CCSafeObject<Button> button;
        CCSafeObject<CCLabelZD> amount;
    };
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void placeTabs();
    std::string sourceText() const;
    void onClickTab(Object* sender, ControlEvent event);
    void updateInfo();
    void updateResInfo(Object* = nullptr);
    void refreashData(Object* = nullptr);
    std::vector<int> offeredEntries() const;

    int m_resType = 0;
    Tab m_tabs[4];  // the tabs of the resources, indexed by resource code
    CCSafeObject<Sprite> m_itemIcon;
    CCSafeObject<CCLabelZD> m_sourceLabel;
};

}
