#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/store/GoldExchangeItem.h"

namespace game {

class CCLabelZD;

/// Base of all cells and panels that sell one offer. Keeps its offer alive, also when the server replaces the list of offers.
class OfferNode : public Node, public LayoutOwner, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    /// Returns the buy button's size and, as the origin, its centre in the coordinates of this node.
    Rect getCostBtnRect() const;

protected:
    /// Loads the layout and gives the node the layout's size.
    bool initOffer(GoldExchangeItem* offer, const char* layout);
    /// Binds the members that several layouts share; no layout has all of them.
    void bindLayout(LayoutBinder& layout) override;
    /// Calls `tick` immediately, and then several times a second.
    void startCountdown();
    virtual void tick(float) {}
    /// Updates the remaining time, and closes all popups when the offer has ended.
    void countDownToEnd();
    virtual void onClickCostBtn(Object* sender, ControlEvent event);
    void onClickGivePackageBtn(Object* sender, ControlEvent event);
    /// Starts the purchase if the offer is still on sale: the server may have replaced or withdrawn it while this node shows it.
    void buy(const char* source);
    /// Lets a tap outside `m_touchNode` close the popup that holds this node.
    void closeOnTapBeside() { m_closesBeside = true; }
    void closePopup(Object* sender = nullptr, ControlEvent event = ControlEventTouchUpInside);
    void openContents();
    void widenCostBtn();
    void showGoldAndPercent();

    Ref<GoldExchangeItem> m_offer;
    CCSafeObject<Button> m_costBtn, m_btnGivePackage;
    CCSafeObject<CCLabelZD> m_getGoldNumText, m_percentLabel, m_timeLabel, m_moreLabel, m_getLabel, m_titleLabel;
    CCSafeObject<CCLabelZD> m_oldPriceLabel, m_newPriceLabel, m_worthLabel;
    CCSafeObject<Sprite> m_cellHongGang;
    CCSafeObject<Node> m_touchNode, m_countDownNode, m_priceNode, m_listNode;
    /// Areas in which a tap opens the contents of an offer, or buys the running monthly card again.
    std::vector<CCSafeObject<Node>> m_touchMoreNodes;

private:
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool m_closesBeside = false;
};

/// Invisible node that shows an error dialog after "pay_failed".
class PayFailureNotice : public Node {
public:
    static void addTo(Node* node) { node->addChild(initialised(new PayFailureNotice)); }
    void onEnter() override;
    void onExit() override;

private:
    void onPayFailed(Object*);
    void showError(float);
};

/// Loads the pictures of packs and offers. They are released when the view is removed.
void useOfferPictures(Node* view);
/// Returns the offer's price or, with `listPrice`, the price before the discount.
std::string priceText(const GoldExchangeItem* offer, bool listPrice = false);
void strikeThrough(Sprite* bar, const CCLabelZD* price);
/// Shows how often the offer can be bought.
void showLimit(CCLabelZD* label, int limitType);

}
