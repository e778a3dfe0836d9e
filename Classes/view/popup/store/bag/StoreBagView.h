#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ToolInfo;

/// The bag: the player's items by tab, the details of the selected item, and the button that uses it.
class StoreBagView : public Node, public LayoutOwner, public TableViewDataSource {
public:
    static StoreBagView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    /// For the tutorial: returns the first slot for "GD_first", the use button for "GD_use", and the back button for "GD_out".
    Node* getGuideNode(const std::string& name) const;
    const std::vector<int>& getItems() const { return m_tabItems; }
    TableView* getTable() const { return m_table; }

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rows.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickTab(Object* sender, ControlEvent event);
    void generateData();
    void refreashData(Object* object);
    void onCountChanged(Object*);
    void showCounts(float);
    void rebuild();
    void selectDefault();
    void revealRow(const std::string& row);
    void setDetailByInfo();
    /// Plays the animation for a used item. Returns false if the item is not visible.
    bool startEffect(int itemId);
    void endEffect();

    // Using the selected item, in StoreBagViewUse.cpp
    void onClickUseBtn(Object* sender, ControlEvent event);
    void sureToUseTool(int itemId);
    void onUseTool(int itemId);
    void sendUse(int itemId, bool isConfirmed);
    void replaceEffect(int itemId) { sendUse(itemId, true); }
    void askToBoost(int itemId, int buildingType);
    void onBoostBuild(int itemId);
    /// Asks the question, and calls `step` with `itemId` if the player agrees.
    void ask(const std::string& question, void (StoreBagView::*step)(int), int itemId);

    int m_currentTab = 0, m_boostBuildingId = 0;
    std::vector<int> m_tabItems;
    std::vector<std::string> m_rows;
    CCSafeObject<TableView> m_table;
    std::vector<CCSafeObject<Button>> m_tabs{5};
    CCSafeObject<Button> m_useBtn;
    CCSafeObject<Node> m_infoList, m_desBaseNode, m_picNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_desLabel, m_numLabel;
};

}
