#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class SacrificeCell;

/// Page of the wishing well. A wish brings an amount of one resource, multiplied if the player is lucky.
class SacrificePopUpView : public LayoutPopup {
public:
    static SacrificePopUpView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void askServer() override { getData(); }

    /// Requests the current state of the wishes from the server.
    void getData();
    /// For the tutorial: returns the button for the food wish, or null until the server has answered.
    Node* getGuideNode() const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTipBtnClick(Object* sender, ControlEvent event);
    void refresh();
    void showHoldings();
    void showWishes(Object* = nullptr);
    void askAnew(float) { getData(); }

    // Showing the result of a wish
    void onWishGranted(Object* result);
    void stirPool(int kind, int multiplier);
    void showAmount(int amount);
    void showMultiplier(int multiplier);
    void shake();

    int m_buildingId = 0, m_level = 0;
    CCSafeObject<SacrificeCell> m_row;
    CCSafeObject<Node> m_node3, m_node4, m_totalNode, m_picture, m_infoList, m_doSacriceficeNode;
    CCSafeObject<Node> m_leftNode, m_rightNode, m_middleNode, m_topNode, m_dropNode, m_hintNode, m_getNumNode, m_middleRewardNode;
    CCSafeObject<CCLabelZD> m_desText, m_getNumText;
    CCSafeObject<CCLabelZD> m_useWoodTxt, m_useFoodTxt, m_useIronTxt, m_useSliverTxt, m_useWoodTxt1, m_useFoodTxt1, m_useSliverTxt1;
};

}
