#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class ArmyInfo;
class CCLabelZD;
class CountChooser;

/// The attributes of one type of soldier or trap. A second panel dismisses some of the units.
class SoldierInfoView : public LayoutPopup {
public:
    static SoldierInfoView* create(ArmyInfo* kind);
    bool init(ArmyInfo* kind);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showAttributes();
    /// Hides the attributes that traps do not have: defence, health and load.
    void arrangeForTrap();
    void showDismissal(bool shown);
    void refreshCounts();
    void dismiss();
    void oncloseClick(Object* sender, ControlEvent event);
    void onOkclick(Object* sender, ControlEvent event);
    void onInfoDetailClick(Object* sender, ControlEvent event);
    void onFireClick(Object* sender, ControlEvent event);

    ArmyInfo* m_kind = nullptr;
    CCSafeObject<CountChooser> m_count;
    CCSafeObject<Button> m_okBtn, m_fireBtn;
    CCSafeObject<Node> m_touchNode, m_picNode, m_sliderContainer, m_jieguNode, m_fireNode;
    CCSafeObject<Node> m_attackNode, m_defenseNode, m_lifeNode, m_rangeNode, m_weightNode, m_fightPointNode;
    CCSafeObject<CCLabelZD> m_nameTxt, m_descTxt, m_numValue, m_fireNumTxt;
    CCSafeObject<CCLabelZD> m_attackTxt, m_defTxt, m_lifeTxt, m_rangeTxt, m_weihtTxt, m_fightPointTxt;
    CCSafeObject<CCLabelZD> m_attackValue, m_defValue, m_lifeValue, m_rangeValue, m_weihtValue, m_fightPointValue;
};

}
