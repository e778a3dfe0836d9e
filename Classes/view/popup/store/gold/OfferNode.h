#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/store/GoldExchangeItem.h"

namespace game {

class CCLabelZD;

/// What all cells and panels that sell one offer share. It keeps its offer, also when the server replaces the list.
class OfferNode : public Node, public LayoutOwner, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    /// In the node's own points.
    Rect getCostBtnRect() const;

protected:
    /// Loads the layout and takes its size.
    bool initOffer(GoldExchangeItem* offer, const char* layout);
    /// Binds what most layouts have; none has all.
    void bindLayout(LayoutBinder& layout) override;
    /// Runs `tick` now and each second.
    void startCountdown();
    virtual void tick(float) {}
    /// For a popup that ends with its offer.
    void countDownToEnd();
    virtual void onClickCostBtn(Object* sender, ControlEvent event);
    void onClickGivePackageBtn(Object* sender, ControlEvent event);
    void buy(const char* source);
    /// A tap beside `m_touchNode` closes the popup that holds this node.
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
    /// Taps on these open the offer's contents or buy it.
    std::vector<CCSafeObject<Node>> m_touchMoreNodes;

private:
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool m_closesBeside = false;
};

/// While the node that it is added to is on stage, tells the player of a purchase that failed in the store.
class PayFailureNotice : public Node {
public:
    static void addTo(Node* node) { node->addChild(initialised(new PayFailureNotice)); }
    void onEnter() override;
    void onExit() override;

private:
    void onPayFailed(Object*);
    void showError(float);
};

/// Loads the pictures of packs and offers for as long as the view lives.
void useOfferPictures(Node* view);
/// The price to pay, or the one before the discount.
std::string priceText(const GoldExchangeItem* offer, bool listPrice = false);
void strikeThrough(Sprite* bar, const CCLabelZD* price);
/// How often the offer may be bought.
void showLimit(CCLabelZD* label, int limitType);
/// The monthly card never does.
bool hasEnded(const GoldExchangeItem& offer);

}
