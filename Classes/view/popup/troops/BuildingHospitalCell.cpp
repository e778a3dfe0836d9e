/*
 * Lets the player choose how many wounded soldiers of one kind to heal. The number chosen is
 * written straight into the shared entry for that kind, and a "treatNumChange" message tells
 * listeners about it. The cell remembers the kind by its id and looks the entry up again for each
 * action, so it keeps no pointer to an entry that may have gone. Reuse for another kind goes
 * through setData.
 */
#include "Classes/view/popup/troops/BuildingHospitalCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/view/popup/city/BuildMoreInfoView.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "Classes/view/popup/troops/FireSoldierView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float pictureSide = 110;
}

BuildingHospitalCell* BuildingHospitalCell::create(TreatInfo* wounded, int buildingId) {
    return initialised(new BuildingHospitalCell, wounded, buildingId);
}

bool BuildingHospitalCell::init(TreatInfo* wounded, int buildingId) {
    Node* root = TableViewCell::init() ? CCBLoadFile("BuildingHospitalCellView", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_buildingId = buildingId;
    // The chooser must exist before setData, which sets its range and count.
    m_count = CountChooser::addTo(m_sliderContainer, m_editBoxNode, [this] { onChosen(); });
    setData(wounded);
    return true;
}

void BuildingHospitalCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_armyIconContainer, m_nameText, m_sliderContainer, m_editBoxNode, m_numMaxText);
    layout.selector("onAddClick", this, &BuildingHospitalCell::onAddClick);
    layout.selector("onSubClick", this, &BuildingHospitalCell::onSubClick);
    layout.selector("onInfoClick", this, &BuildingHospitalCell::onInfoClick);
    layout.selector("onFireClick", this, &BuildingHospitalCell::onFireClick);
}

void BuildingHospitalCell::setData(TreatInfo* wounded) {
    const ArmyInfo* kind = wounded ? ArmyController::findSoldiers(wounded->armyId) : nullptr;
    // An empty id marks a row without a known kind. The id is set before the chooser is changed
    // below, so that a choice is written to the new kind's entry and not to that of the row's
    // former one.
    m_kindId = kind ? wounded->armyId : "";
    m_bg->setVisible(kind != nullptr);
    // The row is hidden here and its other contents stay as they were, to be replaced when it next
    // gets a known kind.
    if (!kind) return;
    m_nameText->setString(kind->getName());
    m_numMaxText->setFittingString("/" + CC_CMDITOA(wounded->dead), 18, {72, 0});
    showPictureIn(m_armyIconContainer, kind->getHeadIcon(), pictureSide);
    // The range comes before the count, because a reused chooser still has the limits of the
    // former kind. With 40 wounded and 15 marked for healing, it runs from 0 to 40 and stands at
    // 15.
    m_count->setRange(0, wounded->dead);
    m_count->setCount(wounded->toHeal);
}

void BuildingHospitalCell::onChosen() {
    // The entry may no longer exist, and then only the message is sent.
    if (TreatInfo* wounded = ArmyController::findWounded(m_kindId)) wounded->toHeal = m_count->getCount();
    post("treatNumChange");
}

// The buttons step by one from the current count and leave the limits to the chooser's range.
void BuildingHospitalCell::onAddClick(Object*, ControlEvent) { m_count->choose(m_count->getCount() + 1); }

void BuildingHospitalCell::onSubClick(Object*, ControlEvent) { m_count->choose(m_count->getCount() - 1); }

void BuildingHospitalCell::onInfoClick(Object*, ControlEvent) {
    // The info button is about the building, so it gives the same page for every kind of soldier.
    popups()->addPopupView(BuildMoreInfoView::create(m_buildingId, false, -1));
}

void BuildingHospitalCell::onFireClick(Object*, ControlEvent) {
    popups()->addPopupView(FireSoldierView::create(ArmyController::findWounded(m_kindId)), false, false);
}

}
