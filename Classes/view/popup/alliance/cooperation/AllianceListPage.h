#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Base class of the alliance's full-screen pages with one list. The taller the window, the taller the list.
class AllianceListPage : public LayoutPopup, public TableViewDataSource {
public:
    bool offersMembership() const override { return m_noAllianeNode && m_noAllianeNode->isVisible(); }
    TableView* getTable() const { return m_table; }

protected:
    bool load(const std::string& layoutName);
    void bindLayout(LayoutBinder& layout) override;
    /// Returns whether the player is in an alliance. If not, shows the text that explains what the page offers to members.
    bool requireAlliance(const std::string& tipId);
    void openJoinAlliance(Object* sender, ControlEvent event);

    /// Returns a reused row of the list, or a new one, filled with this data.
    template <class Row, class... Data>
    Row* rowWith(const Data&... values) {
        // `m_table` is null at first, because the table requests its first rows while it is being created.
        auto* row = m_table ? dynamic_cast<Row*>(m_table->dequeueCell()) : nullptr;
        if (!row) return Row::create(values...);
        row->setData(values...);
        return row;
    }

    CCSafeObject<TableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_infoList, m_bottomNode, m_noAllianeNode;
    CCSafeObject<CCLabelZD> m_noAllianceTip, m_noAllianceTip1, m_btnJoinTitle;
};

}
