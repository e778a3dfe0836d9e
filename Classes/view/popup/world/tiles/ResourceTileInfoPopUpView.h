/*
 * Declares the popup about the gathering on a field and the cell for one type of soldier. The
 * popup is the data source of its own grid: the number of rows and the contents of the cells come
 * from m_troops, so the grid must be reloaded whenever that list changes.
 */
#pragma once

#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// One type of soldier in the march that is gathering.
class ResourceTroopInfo : public TableViewCell, public LayoutOwner {
public:
    static ResourceTroopInfo* create(Dictionary* troop) { return initialised(new ResourceTroopInfo, troop); }
    bool init(Dictionary* troop);
    void setData(Dictionary* troop);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt;
    CCSafeObject<Node> m_iconNode, m_levelNode;
};

/// Details about the gathering on a field: the amounts, the speed and the soldiers.
class ResourceTileInfoPopUpView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static ResourceTileInfoPopUpView* create(WorldCityInfo& tile) { return initialised(new ResourceTileInfoPopUpView, tile); }
    bool init(const WorldCityInfo& tile);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    void update(float seconds) override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    // Rounds up to whole rows of two: 5 soldiers give (5 + 1) / 2 = 3 rows, and none give 0.
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return (m_troops.size() + 1) / 2; }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 2; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {278, 122}; }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    bool isGold() const;
    void refreshView();
    void showSpeed();
    void getTroopData();
    void troopDataBack(Object* marches);
    void onToolUseBtnClick(Object* sender, ControlEvent event);
    void onClickClose(Object*, ControlEvent) { closeSelf(); }

    // A copy, because the tile's menu that opens this popup closes right afterwards.
    WorldCityInfo m_tile;
    // The rows are kept beyond the answer that brought them, since scrolling fills cells from them
    // at any later time.
    std::vector<Ref<Dictionary>> m_troops;
    CCSafeObject<Node> m_buildBG, m_icon, m_totalNode, m_listContainer;
    CCSafeObject<CCLabelZD> m_nameTTF, m_levelTTF, m_capText, m_speedText, m_speedAddText, m_speedTimeText, m_alreadyGetText,
        m_troopTitleText;
    CCSafeObject<Button> m_toolUseBtn;
    // Stays null unless the field is the player's own; update and askServer rely on that.
    CCSafeObject<CCMultiColTableView> m_grid;
};

}
