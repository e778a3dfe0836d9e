/*
 * Declares the page for appointing and listing moderators, with the two kinds of cell it shows.
 * The page is both data source and delegate of its kingdom grid: the grid asks it for ServerCell
 * objects and reports touches to it. A ServerCell in turn calls showModerators on the page, which
 * fills a list with MODCell rows.
 */
#pragma once

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/popup/chat/moderators/ModeratorPage.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// Page on which a manager appoints or lists moderators. Unused in the game.
class MODManagerPopUpView : public ModeratorPage, public CCMultiColTableViewDataSource, public CCMultiColTableViewDelegate {
public:
    // The values also serve as positions in the button list that showTab passes to selectTab, so
    // both must keep the same order.
    enum Tab { Appoint = 0, List = 1 };

    static MODManagerPopUpView* create(int tab);
    bool init(int tab);
    void showModerators(const Array* players);

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    // Sets the number of columns, and numberOfCellsInTableView derives the number of rows from it.
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 3; }
    Size gridSizeForTable(CCMultiColTableView* table) override;
    void gridTouched(CCMultiColTableView* table, TableViewCell* grid) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTab(int tab);
    bool checkInputs() const;
    void onAddClick(Object*, ControlEvent) { showTab(Appoint); }
    void onListClick(Object*, ControlEvent) { showTab(List); }
    void onClickSearch(Object* sender, ControlEvent event);
    void onClickAssignment(Object* sender, ControlEvent event);

    // Matches no tab, so that the first call of showTab takes effect.
    int m_tab = -1;
    bool m_isFirstLoad = true;
    // Null until a search succeeds. A later successful search replaces it.
    CCSafeObject<PlayerInfo> m_found;
    CCSafeObject<CCMultiColTableView> m_servers;
    CCSafeObject<EditBox> m_nameBox, m_serverBox;
    CCSafeObject<Node> m_tabNode1, m_tabNode2, m_infoNode, m_listContainer, m_modContainer, m_modGround, m_kingdomInputNode,
        m_nameInputNode;
    CCSafeObject<CCLabelZD> m_kingdomText, m_nameText, m_nameHintText;
    CCSafeObject<Button> m_assignmentBtn, m_addBtn, m_listBtn;
};

/// A player's portrait, name, kingdom, level and experience.
class MODCell : public Node, public LayoutOwner {
public:
    static MODCell* create(const PlayerInfo* player);
    bool init(const PlayerInfo* player);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_head, m_expBar;
    CCSafeObject<CCLabelZD> m_searchNameText, m_serverTxt, m_levelTxt, m_expTxt;
};

/// The button of a kingdom in the list of `MODManagerPopUpView`. The button of the selected kingdom is disabled.
class ServerCell : public TableViewCell {
public:
    static ServerCell* create(int serverId, const std::string& name);
    void onEnter() override;
    void onExit() override;

    // Also gives a recycled cell its new kingdom, so the id of a cell can change during its life.
    void setData(int serverId, const std::string& name);
    /// Selects the kingdom, and makes the page show its moderators.
    void getData(MODManagerPopUpView* view);

private:
    void refreshBtnStates(Object* = nullptr);

    int m_serverId = 0;
    CCSafeObject<Button> m_button;
};

}
