#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// A full-screen page of the alliance around one list, which takes all the room that a tall window adds.
class AllianceListPage : public PopupBaseView, public LayoutOwner, public TableViewDataSource {
public:
    void onExit() override;
    TableView* getTable() const { return m_table; }

protected:
    bool load(const std::string& layoutName);
    void bindLayout(LayoutBinder& layout) override;
    void showTitle(const std::string& textId, int hudLook = HudPlainPage);
    /// Tells a player without an alliance what he misses. True for a member.
    bool requireAlliance(const std::string& tipId);
    void openJoinAlliance(Object* sender, ControlEvent event);

    /// A row that the list has spare, or a new one; either way with this data.
    template <class Row, class... Data>
    Row* rowWith(const Data&... values) {
        // The first rows are asked for while the table is being made.
        auto* row = m_table ? dynamic_cast<Row*>(m_table->dequeueCell()) : nullptr;
        if (!row) return Row::create(values...);
        row->setData(values...);
        return row;
    }

    CCSafeObject<TableView> m_table;

    // From the layout
    CCSafeObject<Node> m_infoList, m_bottomNode, m_noAllianeNode;
    CCSafeObject<CCLabelZD> m_noAllianceTip, m_noAllianceTip1, m_btnJoinTitle;
};

}
