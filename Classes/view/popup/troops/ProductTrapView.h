#pragma once

#include <map>

#include "Classes/view/popup/troops/ProductionView.h"

namespace game {

class TrapCell;

/// Page for building traps: a list of the trap types. The panel below the current type's row shows the count and its costs, or the running
/// job.
class ProductTrapView : public ProductionView {
public:
    static ProductTrapView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    /// Opens the panel for the trap type whose id is in this `String`.
    void showTrapBuildFun(Object* trapId);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addList();
    /// Arranges the rows, with the panel below the row of the current type.
    void layOutRows();
    void showKind(bool keepsCount) override;
    void showJob() override;
    void onTrapsChanged(Object* object = nullptr);

    CCSafeObject<ScrollView> m_list;
    std::map<std::string, CCSafeObject<TrapCell>> m_rows;
    CCSafeObject<Node> m_infoList, m_mainBuildInfoNode, m_mainBuildingTrapNode;
    CCSafeObject<CCLabelZD> m_trapNewTitle, m_trapNewCount, m_trapNewMax, m_woodTxt, m_foodTxt, m_ironTxt;
};

}
