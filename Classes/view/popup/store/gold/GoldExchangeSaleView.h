#pragma once

#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

/// Panel that advertises one offer or the monthly card.
class GoldExchangeSaleView : public OfferNode {
public:
    /// `StandAlone` shows all contents of the offer, and a tap outside the panel closes its popup. `Fixed` shows only the last few items,
    /// and taps outside have no effect. The game uses only `StandAlone`.
    enum Mode { Fixed = 0, StandAlone = 1 };
    static GoldExchangeSaleView* create(GoldExchangeItem* offer, int mode);
    bool init(GoldExchangeItem* offer, int mode);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void showPrice();
    void showContents(bool isWhole);
    void showPicture();
    void tick(float seconds) override;
    void onClickCostBtn(Object* sender, ControlEvent event) override;

    CCSafeObject<Sprite> m_titleBg;
    CCSafeObject<Node> m_cutNode;
    CCSafeObject<CCLabelZD> m_normalPrice, m_monthDayLabel;
};

}
