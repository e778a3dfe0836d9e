/*
 * Declares the wall page, whose display is driven by updateInfo: a timer calls it through
 * onEnterFrame between onEnter and onExit, and it passes the current values on to showRepair and
 * showFire.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The city wall: its defence, the free repair, the price of extinguishing a fire, and the number of traps.
class CityDefenseView : public LayoutPopup {
public:
    static CityDefenseView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;
    bool needsLowerPart() const override { return true; }
    void updateInfo();

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onEnterFrame(float) { updateInfo(); }
    void showRepair(bool isWhole);
    void showFire();
    void changeST(bool isBurning);
    void fuFeiHandle();
    void onClickAddDefense(Object* sender, ControlEvent event);
    void onHelpClick(Object* sender, ControlEvent event);
    void onFuFeiClick(Object* sender, ControlEvent event);

    int m_buildingId = 0;
    // Whether the flames are on show now, not merely whether the model reports a fire. changeST
    // compares against it and is the one place that sets it, so change it through that method.
    bool m_isBurning = false;
    CCSafeObject<Button> m_defBtn, m_fufeiBtn;
    CCSafeObject<Node> m_wallBgKuang, m_skyNode, m_pictureNode, m_buildFireBG, m_smokeNode, m_middleNode, m_bottomNode, m_fufeiNode;
    CCSafeObject<Node> m_defbar, m_fullbar, m_timeIcon;
    CCSafeObject<CCLabelZD> m_defLabel, m_defbarLabel, m_defbarDes, m_fuFeiBtnTxt, m_fuFeiValue, m_fuFeiTimeValue, m_trapNewCount,
        m_trapNewMax;
};

}
