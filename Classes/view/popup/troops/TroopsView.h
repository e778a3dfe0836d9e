#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class TroopMoreInfoCell;

/// Overview of the player's troops: the totals, and below them the soldiers or traps, grouped by category.
class TroopsView : public LayoutPopup, public TouchDelegate {
public:
    /// `mode` is a TroopsMode.
    static TroopsView* create(int mode);
    bool init(int mode);
    void onEnter() override;
    void onExit() override;
    void updateInfo(int mode);

    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTroopsChanged(Object* object = nullptr);
    /// Shows two tips about the numbers in the list. Unused in the game.
    void onTipsAsked(Object* points);
    void showNextTip();
    void onArmyClick(Object* sender, ControlEvent event);
    void onTrapClick(Object* sender, ControlEvent event);

    int m_mode = 0;
    int m_tipsShown = 0;
    Point m_tipPoints[2];
    CCSafeObject<ScrollView> m_list;
    CCSafeObject<TroopMoreInfoCell> m_summary;
    CCSafeObject<Node> m_infoList, m_topNode;
    CCSafeObject<Button> m_armyBtn, m_trapBtn;
};

}
