#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"

namespace game {

/// Page with the alliance's settings that the player's rank may change. At most one row is open.
class UpdateAllianceInfoView : public LayoutPopup {
public:
    /// `openIndex` is the section that is open at first; −1 for none.
    static UpdateAllianceInfoView* create(int openIndex);
    bool init(int openIndex);
    void onEnter() override;
    void askServer() override;

    /// Closes all rows except the section given by the integer `opened`, and arranges the rows.
    void updatePosition(Object* opened);
    AllianceChangeFunCell* getAllianceCellByIndex(int index) const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void addRows();
    void followRank();
    void followRecord(Object* = nullptr);
    void scrollTo(int opened, float total);

    CCSafeObject<ScrollView> m_list;
    std::vector<CCSafeObject<AllianceChangeFunCell>> m_rows;

    // Nodes from the layout
    CCSafeObject<Node> m_funNode;
};

}
