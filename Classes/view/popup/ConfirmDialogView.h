#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that offers to pay for missing resources and items with gold.
class ConfirmDialogView : public LayoutPopup, public TouchDelegate {
public:
    /// How much the player lacks of each resource, and how many items.
    struct Missing {
        int food = 0, wood = 0, iron = 0, stone = 0, silver = 0, items = 0;
    };
    /// Each amount is the part that the player lacks; `gold` is the price of all of them together.
    static ConfirmDialogView* create(int food, int wood, int iron, int stone, int silver, int gold, int items, Callback* confirm,
                                     const std::string& tip = "", const std::string& button = "");
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    bool init(const Missing& missing, int gold, Callback* confirm, const std::string& tip, const std::string& button);

private:
    using PopupBaseView::init;
    void addAmounts(const Missing& missing);
    void bindLayout(LayoutBinder& layout) override;
    void keyPressedBtnOk(Object* sender, ControlEvent event);
    void keyPressedBtnCancel(Object* sender, ControlEvent event);

    CCSafeObject<Callback> m_confirm;
    CCSafeObject<CCLabelZD> m_tipTxt, m_needTip, m_btnTxt, m_useGoldTxt, m_titleText;
    CCSafeObject<Node> m_resNode, m_touchNode;
    CCSafeObject<Button> m_btnOk;
};

}
