#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/Outcome.h"

namespace game {

class CCLabelZD;
class ToolInfo;

/// Base class of rows for one entry of the shop: its item, how many the player has, and a button that uses the item or buys it.
class ShopEntryCell : public TableViewCell, public LayoutOwner {
public:
    void onEnter() override;
    void onExit() override;
    int getEntryId() const { return m_entryId; }
    /// For the tutorial: returns the use button; null while it is hidden.
    Node* getGuideNode() const { return m_useBtn->isShown() ? m_useBtn.get() : nullptr; }

protected:
    bool load(const std::string& layout = "UseToolCell", float iconSize = 88);
    void bindLayout(LayoutBinder& layout) override;
    void showEntry(int entryId);
    /// Updates everything that depends on the number of items held.
    virtual void showCount();
    void offerUse(bool isHeld);
    ToolInfo& item() const;
    int price() const;

    virtual void onClickUseBtn(Object* sender, ControlEvent event);
    virtual void onClickBuyBtn(Object* sender, ControlEvent event) = 0;
    /// Uses the item. Also called after the item has been bought.
    virtual void onUseTool() {}
    /// Buys the entry and uses its item.
    virtual void onYes() {}
    /// Returns whether the player has enough gold; if not, offers to open the gold store.
    bool canPay() const;
    /// Asks the player this question and shows the entry's price. If the player agrees, calls `onYes`.
    void askToBuy(const char* textId);
    /// Buys the entry and then uses its item. `cover`, which may be null, is shaded during the purchase.
    void buyAndUse(const std::string& source, Node* cover);
    /// Asks the server to use one item. With `isConfirmed`, replaces a running effect without asking the player.
    void sendUse(Node* cover, bool isConfirmed = false);

    /// Outcome that sets `m_isWaiting` and shades `cover` while a request is in progress.
    Outcome waiting(Node* cover);

    bool m_isWaiting = false;
    CCSafeObject<Button> m_useBtn, m_buyBtn;
    CCSafeObject<Node> m_picNode, m_useNode, m_buyNode, m_lockNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_desLabel, m_des2Label, m_numLabel, m_btnMsgLabel, m_inBtnGoldNum;

private:
    void refreashData(Object*);

    int m_entryId = 0;
    float m_iconSize = 0;
};

}
