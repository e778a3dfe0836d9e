#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// What the city produces in an hour, and where that comes from. Kinds are those of ProductionKind.
class MainCityView : public PopupBaseView, public LayoutOwner {
public:
    static MainCityView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;

    void setProductionShow(int kind, int amount);
    /// What the running boosts of a type's buildings add in an hour.
    static int getGoodsAdd(int buildingType);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void updateInfo();

    int m_buildingId = 0;
    CCSafeObject<Node> m_infoList, m_bg;
    CCSafeObject<CCLabelZD> m_foodNumTTF, m_woodNumTTF, m_ironNumTTF, m_silverNumTTF, m_infoTTF;
};

/// One resource's base production, and what VIP, the lord's skills, research and boosts add. A finger on a sign names it.
class ResInfoCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    /// The view, if any, hears the sum.
    static ResInfoCell* create(int kind, int buildingId, MainCityView* view);
    bool init(int kind, MainCityView* view);
    void onEnter() override;
    void onExit() override;
    void updateInfo(Object* = nullptr);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    int m_kind = 0;
    Weak<MainCityView> m_view;
    CCSafeObject<Node> m_iconNode, m_info2Node, m_tipNode, m_lockNode;
    CCSafeObject<CCLabelZD> m_baseTTF, m_effectTTF, m_baseInfoTTF, m_effectInfoTTF, m_tipTTF, m_lockInfoLabel;
    CCSafeObject<CCLabelZD> m_scienceETTF, m_talentETTF, m_buildETTF, m_weaponETTF, m_vipETTF;
    CCSafeObject<NineSlice> m_tipScaleP;
    std::vector<CCSafeObject<Node>> m_icons;
};

}
