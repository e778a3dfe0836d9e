#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class GoldExchangeItem;

/// Dialog that lists the contents of an offer and sells it. Closes when a purchase has been delivered.
class GoldExchangeMoreListView : public LayoutPopup {
public:
    /// Creates the dialog; returns null if there is no offer with this id.
    static GoldExchangeMoreListView* create(int offerId);
    bool init(int offerId);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void closeView(Object*) { closeSelf(); }
    void tick(float);
    void onClickCostBtn(Object* sender, ControlEvent event);
    void onClickCloseBtn(Object* sender, ControlEvent event);

    CCSafeObject<GoldExchangeItem> m_offer;
    CCSafeObject<CCLabelZD> m_nameLabel, m_goldNumText, m_oldPriceLabel, m_newPriceLabel, m_timeLabel;
    CCSafeObject<Node> m_infoList, m_countDownNode, m_touchNode;
    CCSafeObject<Sprite> m_cellHongGang;
};

}
