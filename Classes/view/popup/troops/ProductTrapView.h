#pragma once

#include <map>

#include "Classes/view/popup/troops/ProductionView.h"

namespace game {

class TrapCell;

/// Builds traps: the wall's kinds in a list, with the count and its costs, or a running job, under the row concerned.
class ProductTrapView : public ProductionView {
public:
    static ProductTrapView* create(int buildingId);
    bool init(int buildingId);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addList();
    /// The row of the current kind has its panel under it.
    void layOutRows();
    void showTrapBuildFun(Object* trapId);
    void showKind(bool keepsCount) override;
    void showJob() override;
    void onTrapsChanged(Object* object = nullptr);

    CCSafeObject<ScrollView> m_list;
    std::map<std::string, CCSafeObject<TrapCell>> m_rows;
    CCSafeObject<Node> m_infoList, m_mainBuildInfoNode, m_mainBuildingTrapNode;
    CCSafeObject<CCLabelZD> m_trapNewTitle, m_trapNewCount, m_trapNewMax, m_woodTxt, m_foodTxt, m_ironTxt;
};

}
