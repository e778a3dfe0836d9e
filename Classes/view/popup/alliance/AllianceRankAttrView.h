#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Table of the rights of each rank.
class AllianceRankAttrView : public PopupBaseView, public LayoutOwner {
public:
    static AllianceRankAttrView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void addTicks();

    std::vector<CCSafeObject<CCLabelZD>> m_rights;
    CCSafeObject<Node> m_listContainer, m_rankNode, m_scrollNode;
    CCSafeObject<CCLabelZD> m_tip;
};

}
