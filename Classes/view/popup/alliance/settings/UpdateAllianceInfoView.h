#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"

namespace game {

/// The alliance's settings that the player's rank may change, as rows of which one at a time is open.
class UpdateAllianceInfoView : public PopupBaseView, public LayoutOwner {
public:
    /// With the row of this section open; −1 for none.
    static UpdateAllianceInfoView* create(int openIndex);
    bool init(int openIndex);
    void onEnter() override;
    void onExit() override;
    void askServer() override;

    /// Closes all rows but the one of the section that the integer names, and lines them up.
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

    // From the layout
    CCSafeObject<Node> m_funNode;
};

}
