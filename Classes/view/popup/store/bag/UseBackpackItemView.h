/*
 * Declares a popup for a single item, in which using an owned item and buying a missing one both
 * end in the same private step.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog for an item of the backpack. Unused in the game.
class UseBackpackItemView : public LayoutPopup {
public:
    static UseBackpackItemView* create(int itemId);
    bool init(int itemId);
    std::function<void()> getReopening() const override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onUseClick(Object*, ControlEvent) { use(); }
    void onUseAndBuyClick(Object* sender, ControlEvent event);
    void onBought();
    void use();

    // Set by init after the layout has loaded; the later steps look the item up by it.
    int m_itemId = 0;
    CCSafeObject<Node> m_bg, m_iconNode, m_goldNode;
    CCSafeObject<CCLabelZD> m_titleText, m_desc, m_numTxt, m_btnMsgLabel, m_inBtnGoldNum;
    CCSafeObject<Button> m_useBtn, m_useAnBuyBtn;
};

}
