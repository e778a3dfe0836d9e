#pragma once

#include "Classes/view/popup/troops/ProductionView.h"

namespace game {

class ProductionSoldiersSelectList;

/// Trains soldiers: the kinds of one barracks, page by page, over the count and its costs.
class ProductionSoldiersView : public ProductionView {
public:
    /// −1 shows the foot soldiers without a building; the wall's id shows its traps.
    static ProductionSoldiersView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void fitToWindow();
    /// The first of the best kinds that are unlocked.
    int firstPage() const;
    /// The common sheet with the kinds' pictures; −1 for none.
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
