#pragma once

#include "Classes/view/popup/troops/ProductionView.h"

namespace game {

class ProductionSoldiersSelectList;

/// Page for training soldiers: the types of one building, one at a time, above the count and its costs.
class ProductionSoldiersView : public ProductionView {
public:
    /// `buildingId` is the building that trains the soldiers. With the wall's id, the page shows traps; with −1, the types of the
    /// barracks. The game passes neither of these two.
    static ProductionSoldiersView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void fitToWindow();
    /// Returns the page of the unlocked type with the highest `unlockOrder`.
    int firstPage() const;
    /// Returns the number of the common sprite sheet with the types' images; −1 if there is none.
    int sheet() const;
    void addKindList();
    void onPageChosen();
    void showKind(bool keepsCount) override;
    void showJob() override;
    void onInfoBtnClick(Object* sender, ControlEvent event);

    CCSafeObject<ProductionSoldiersSelectList> m_kindList;
    CCSafeObject<Node> m_selectSoldierNode, m_soldierBackEffectNode, m_bottomNode, m_blueBgNode, m_bgOutLine;
    CCSafeObject<Node> m_makeResParentNode, m_sliderParentNode, m_lockNode;
    CCSafeObject<CCLabelZD> m_soidlerNameTxt, m_ownNumTxt, m_lockTxt, m_nameText, m_costTxt, m_productionCntTxt, m_meanwhileTxt;
};

}
