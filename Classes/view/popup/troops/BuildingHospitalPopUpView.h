#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/net/request/troops.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;

/// The hospital: a list of the wounded by type, the cost of healing the selected ones, and buttons to heal them in time or at once.
class BuildingHospitalPopUpView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static BuildingHospitalPopUpView* create(FunBuildInfo& building);
    bool init(FunBuildInfo& building);
    void onEnter() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView* table) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreshView();
    /// Updates the page. While "All" is ticked, also selects soldiers who have been wounded since.
    void onWoundedChanged(Object* object = nullptr);
    void setNumText();
    void refreshTreatNum(Object* object = nullptr);
    void selectAllHandler();
    /// Selects all wounded, or none.
    void chooseWounded(bool all);
    void resetTreatNum(Object* object = nullptr);
    void onResourcesChanged(Object* object);
    void onHealingBegun(Object* object);

    void treat(request::Finish finish);
    void sendCommand(request::Finish finish, int agreedGold);
    /// Selects only these soldiers, as far as they are still wounded.
    void choose(const request::Troops& troops);
    void onAllClick(Object* sender, ControlEvent event);
    void onInstantClick(Object* sender, ControlEvent event);
    void onHealthClick(Object* sender, ControlEvent event);
    void onClickWoodIcon(Object* sender, ControlEvent event);
    void onClickFoodIcon(Object* sender, ControlEvent event);
    void onClickIronIcon(Object* sender, ControlEvent event);
    void onClickStoneIcon(Object* sender, ControlEvent event);

    int m_buildingId = 0;
    bool m_hasChosen = false, m_isSending = false;
    std::vector<std::string> m_kindIds;  // the types that have wounded soldiers
    CCSafeObject<CCMultiColTableView> m_list;
    CCSafeObject<Button> m_allBtn, m_instantBtn, m_healthBtn;
    CCSafeObject<Node> m_listContainer, m_bottomNode, m_noHurtNode, m_yesSprite, m_ironNode, m_stoneNode;
    CCSafeObject<CCLabelZD> m_troopTextTitle, m_troopText, m_troopFullText, m_selectLabel, m_noJnjureTxt, m_meanwhileLabel;
    CCSafeObject<CCLabelZD> m_healInstantBtnText, m_goldText, m_healthLabel, m_timeText;
    CCSafeObject<CCLabelZD> m_woodText, m_foodText, m_ironText, m_stoneText, m_woodLabel, m_foodLabel, m_ironLabel, m_stoneLabel;
};

}
