/*
 * Declares a page without input of its own; m_rights holds one label for each right, indexed like
 * the rows of ticks that addTicks() draws.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Table of the rights of each rank.
class AllianceRankAttrView : public LayoutPopup {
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
