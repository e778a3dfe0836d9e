#pragma once

#include "Classes/view/popup/store/use/ShopEntryCell.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

/// Supplies of one size.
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

/// Covers a shortage of a resource or of stamina with items, held or bought.
class UseResToolView : public ShopEntryListView {
public:
    static constexpr int stamina = 13;
    /// `resType` is a resource code or `stamina`. With the origin "ResBuildUpgradeView", "ResBuildCreateView" or
    /// "ResTileOpenView", that dialog opens for `returnId` when the player goes back.
    static UseResToolView* create(int resType, const std::string& returnId = "", const std::string& origin = "");
    bool init(int resType, const std::string& returnId, const std::string& origin);
    void onEnter() override;
    void onExit() override;
    /// For the tutorial, on the food tab: the use button of the entry with this id.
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
    Tab m_tabs[4];  // by resource code
    CCSafeObject<Sprite> m_itemIcon;
    CCSafeObject<CCLabelZD> m_sourceLabel;
};

}
