#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Page with the city's hourly production and its sources. In this file, each `kind` is one of the resource numbers in `ProductionKind`.
class MainCityView : public LayoutPopup {
public:
    static MainCityView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;

    void setProductionShow(int kind, int amount);
    /// Returns the additional hourly output from the running boosts of all buildings of this type.
    static int getGoodsAdd(int buildingType);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void updateInfo();

    int m_buildingId = 0;
    CCSafeObject<Node> m_infoList, m_bg;
    CCSafeObject<CCLabelZD> m_foodNumTTF, m_woodNumTTF, m_ironNumTTF, m_silverNumTTF, m_infoTTF;
};

/// Row with one resource's base production and the additions from VIP, the lord's skills, research and boosts. Touching an icon shows its
/// name.
class ResInfoCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    /// Creates the row. If `view` is not null, the row reports its total output to `view`.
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
