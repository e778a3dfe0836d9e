#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/Outcome.h"

namespace game {

class CCLabelZD;
class ToolInfo;

/// A row for one entry of the shop: its item, how many the player holds, and a button that uses one or buys one first.
class ShopEntryCell : public TableViewCell, public LayoutOwner {
public:
    void onEnter() override;
    void onExit() override;
    int getEntryId() const { return m_entryId; }
    /// For the tutorial: the use button, when it shows.
    Node* getGuideNode() const { return m_useBtn->isShown() ? m_useBtn.get() : nullptr; }

protected:
    bool load(const std::string& layout = "UseToolCell", float iconSize = 88);
    void bindLayout(LayoutBinder& layout) override;
    void showEntry(int entryId);
    /// What depends on how many are held.
    virtual void showCount();
    void offerUse(bool isHeld);
    ToolInfo& item() const;
    int price() const;

    virtual void onClickUseBtn(Object* sender, ControlEvent event);
    virtual void onClickBuyBtn(Object* sender, ControlEvent event) = 0;
    /// Uses the item; also the step after its purchase.
    virtual void onUseTool() {}
    /// Buys the entry.
    virtual void onYes() {}
    /// Leads the player to the gold store when he cannot pay.
    bool canPay() const;
    /// Asks with this text and the price; Yes is `onYes`.
    void askToBuy(const char* textId);
    /// `cover`, which may be null, waits for the answer.
    void buyAndUse(const std::string& source, Node* cover);
    /// Asks the server to use one; with `isConfirmed`, whatever effect it ends.
    void sendUse(Node* cover, bool isConfirmed = false);

    /// For a request: `cover` waits for the answer, and the row takes no tap.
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
