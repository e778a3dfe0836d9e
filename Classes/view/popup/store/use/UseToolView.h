#pragma once

#include "Classes/view/popup/store/use/ShopEntryCell.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

/// An item that does what the player has just asked for.
class OneToolCell : public ShopEntryCell {
public:
    static OneToolCell* create(int entryId, const std::string& actionType, Dictionary* actionData, Node* listNode);
    bool init(int entryId, const std::string& actionType, Dictionary* actionData, Node* listNode);
    void setData(int entryId, const std::string& actionType, Dictionary* actionData);

private:
    using ShopEntryCell::init;
    void showCount() override;
    void showChosenPortrait();
    void onClickBuyBtn(Object* sender, ControlEvent event) override;
    void onYes() override;
    void onUseTool() override;
    void actOnWorldMap();

    std::string m_actionType;
    CCSafeObject<Dictionary> m_actionData;
    Weak<Node> m_listNode;
};

/// Offers the items for one action: "march.cancel", "march.cancel.rally", "city.move", "change.nickName", "change.pic",
/// "use.vip", "use.vip.activity", "use.mate.box", "lottery.buy1" or "lottery.buy2".
class UseToolView : public ShopEntryListView {
public:
    /// `actionData` is handed to whoever carries the action out.
    static UseToolView* create(const std::string& actionType, Dictionary* actionData, const std::string& titleTextId = "");
    bool init(const std::string& actionType, Dictionary* actionData, const std::string& titleTextId);
    void onEnter() override;
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void updateInfo();
    void refreashData(Object*) { updateInfo(); }
    void onTimer(float seconds);
    /// What the player has of that which the items bring; "" for most actions.
    std::string standing() const;

    std::string m_actionType;
    CCSafeObject<Dictionary> m_actionData;
    CCSafeObject<CCLabelZD> m_numTTF;
};

}
