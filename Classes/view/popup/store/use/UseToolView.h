#pragma once

#include "Classes/view/popup/store/use/ShopEntryCell.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

/// Row for an item on `UseToolView`. Using the item carries out the page's action.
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

/// Page with the items for one action. The game uses the action types "march.cancel", "march.cancel.rally", "change.pic", "use.vip" and
/// "use.vip.activity".
class UseToolView : public ShopEntryListView {
public:
    /// `actionData` has the action's parameters, such as the id of the march.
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
    /// Returns a text with the player's current value that the items raise, such as the VIP points; "" for most actions.
    std::string standing() const;

    std::string m_actionType;
    CCSafeObject<Dictionary> m_actionData;
    CCSafeObject<CCLabelZD> m_numTTF;
};

}
