#pragma once

#include <string>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog to choose the alliance's flag from a grid. The game opens `AllianceCheckView` instead.
class ChangeAllianceFlagView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static ChangeAllianceFlagView* create();
    bool init() override;
    void onEnter() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return side; }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return side; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {100, 103}; }

private:
    static constexpr unsigned side = 6;
    void bindLayout(LayoutBinder& layout) override;
    void onPicClick(Object* name);
    void onChangeClick(Object* sender, ControlEvent event);

    std::string m_chosen;

    // Nodes from the layout
    CCSafeObject<Node> m_listContainer, m_viewBg, m_goldNode;
    CCSafeObject<CCLabelZD> m_titleText, m_goldTxt, m_btnTxt;
    CCSafeObject<Button> m_changeBtn;
};

/// A flag in the grid, with a frame while it is chosen.
class ChangeAllianceFlagCell : public TableViewCell {
public:
    static ChangeAllianceFlagCell* create(const std::string& name, bool isChosen);
    bool init(const std::string& name, bool isChosen);
    void onEnter() override;
    void onExit() override;

private:
    using TableViewCell::init;
    void onPicClick(Object* name);

    std::string m_name;
    CCSafeObject<NineSlice> m_frame;
};

}
