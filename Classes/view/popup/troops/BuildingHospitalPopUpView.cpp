/*
 * Lets the player select wounded soldiers, shows what healing them costs, and sends the request to
 * heal them. The selection is the toHeal number in each record of the global treatList, so it is
 * shared with other code and outlasts the page. Changes to the list of wounded go through
 * refreshView, which rebuilds the rows and ends in the cost update; a change of numbers or
 * resources needs just refreshTreatNum. Healing runs from treat, through a confirmation if
 * resources are short, to sendCommand, which works out the price again before sending.
 */
#include "Classes/view/popup/troops/BuildingHospitalPopUpView.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/ConfirmDialogView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "Classes/view/popup/troops/BuildingHospitalCell.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int rowTag = 100;
constexpr float rowWidth = 640, rowHeight = 146, numberGap = 2;
constexpr Color3 shortColor{255, 0, 0}, costColor{250, 196, 17};

// The table's function takes no arguments, so the entry has to pick a building itself, here by
// asking for the hospital of the highest level.
const ViewEntry<BuildingHospitalPopUpView> s_entry("BuildingHospitalPopUpView", [] {
    return BuildingHospitalPopUpView::create(buildings()->getFunbuildById(buildings()->getMaxLvBuildByType(FUN_BUILD_HOSPITAL)));
});

/// The cost of healing the selected wounded.
struct Costs {
    // The fields are output arguments and all of them are int, so swapping two would still compile
    // and show wrong costs. Each new object is a fresh calculation; create another after the
    // selection or the resources change instead of keeping an old one.
    Costs() { CCCommonUtils::getCureArmyCostGoldCnt(food, wood, iron, stone, seconds, goldAtOnce, goldForResources); }
    int food = 0, wood = 0, iron = 0, stone = 0, seconds = 0, goldAtOnce = 0, goldForResources = 0;
};

// With a cost of 500 and 300 held this gives 200; with 800 held it gives 0, so a surplus never
// shows up as a negative shortage.
int shortfall(ResourceType resource, int cost) { return std::max(0, cost - data()->resourceInfo.amount(resource)); }

// Skips types with nothing selected, so an empty result means that there is nothing to heal. The
// buttons and sendCommand both rely on that.
request::Troops chosenWounded() {
    request::Troops troops;
    for (const auto& [id, wounded] : data()->treatList)
        if (wounded.toHeal > 0) troops.emplace_back(text::toInt(id), wounded.toHeal);
    return troops;
}

// A type without wounded counts as chosen (0 >= 0), and an empty list gives true. The caller must
// therefore also check that something is selected before it shows the tick.
bool isEverybodyChosen() {
    const auto& wounded = data()->treatList;
    return std::all_of(wounded.begin(), wounded.end(), [](const auto& kind) { return kind.second.toHeal >= kind.second.dead; });
}

// Changes just the shared records; the caller has to refresh the page if it is still on show.
void clearChoice() {
    for (auto& [id, wounded] : data()->treatList) wounded.toHeal = 0;
}

// The cost turns red when the player holds less than it. The held amount is placed last, because
// its position depends on the cost text that has just been set.
void showCost(CCLabelZD* costLabel, CCLabelZD* heldLabel, ResourceType resource, int cost) {
    costLabel->setString(CC_ITOA_K(cost));
    costLabel->setColor(shortfall(resource, cost) > 0 ? shortColor : costColor);
    heldLabel->setString("/" + CC_ITOA_K(data()->resourceInfo.amount(resource)));
    placeAfter(heldLabel, costLabel, numberGap);
}

void offerSupplies(ResourceType type) { popups()->openPage(UseResToolView::create(static_cast<int>(type))); }
}

BuildingHospitalPopUpView* BuildingHospitalPopUpView::create(FunBuildInfo& building) {
    return initialised(new BuildingHospitalPopUpView, building);
}

bool BuildingHospitalPopUpView::init(FunBuildInfo& building) {
    // The members used below are bound from the layout in this step, so nothing may touch them
    // before it has succeeded.
    if (!initWithLayout("BuildingHospitalNew")) return false;
    m_buildingId = FunBuildController::getBuildKey(building.type, building.pos);
    setShowUItype(HudWithoutSides);
    stretchToWindow({m_listContainer}, {m_bottomNode});
    // The list area has been stretched, so the message for an empty hospital moves down by half
    // the added height to stay in its middle: 200 more units of height move it by 100.
    m_noHurtNode->setPositionY(m_noHurtNode->getPositionY() - getExtendHeight() / 2);
    m_troopTextTitle->setString(lang(texts::woundedTitle) + ": ");
    m_selectLabel->setString(lang(texts::selectAll));
    m_meanwhileLabel->setString(lang("client.costsOfHealing", lang(building.name)));
    m_healInstantBtnText->setString(lang(texts::healNow));
    m_healthLabel->setString(lang(texts::heal));
    m_noJnjureTxt->setString(lang(texts::noWoundedTroops));

    m_list = addGrid(m_listContainer, this);
    // The selection would otherwise outlast the page in the global data. The function captures
    // nothing, so it does not depend on the page still existing.
    setCleanFunction(&clearChoice);
    return true;
}

void BuildingHospitalPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_allBtn, m_instantBtn, m_healthBtn, m_listContainer, m_bottomNode, m_noHurtNode, m_yesSprite, m_ironNode,
                 m_stoneNode, m_troopTextTitle, m_troopText, m_troopFullText, m_meanwhileLabel, m_selectLabel, m_noJnjureTxt, m_goldText,
                 m_healInstantBtnText, m_healthLabel, m_timeText, m_woodText, m_foodText, m_ironText, m_stoneText, m_woodLabel, m_foodLabel,
                 m_ironLabel, m_stoneLabel);
    layout.selector("onAllClick", this, &BuildingHospitalPopUpView::onAllClick);
    layout.selector("onInstantClick", this, &BuildingHospitalPopUpView::onInstantClick);
    layout.selector("onHealthClick", this, &BuildingHospitalPopUpView::onHealthClick);
    layout.selector("onClickWoodIcon", this, &BuildingHospitalPopUpView::onClickWoodIcon);
    layout.selector("onClickFoodIcon", this, &BuildingHospitalPopUpView::onClickFoodIcon);
    layout.selector("onClickIronIcon", this, &BuildingHospitalPopUpView::onClickIronIcon);
    layout.selector("onClickStoneIcon", this, &BuildingHospitalPopUpView::onClickStoneIcon);
}

void BuildingHospitalPopUpView::onEnter() {
    PopupBaseView::onEnter();
    showBuildingTitle(this, m_buildingId);
    // These events can change which types have wounded, so they rebuild the list. The one
    // registered next, for a changed number in a row, needs just new costs and leaves the rows
    // alone.
    for (const char* name : {"armyNumChange", "msg_queue_remove", "msg_queue_add"})
        news()->addObserver(this, &BuildingHospitalPopUpView::onWoundedChanged, name);
    news()->addObserver(this, &BuildingHospitalPopUpView::refreshTreatNum, "treatNumChange");
    news()->addObserver(this, &BuildingHospitalPopUpView::onHealingBegun, "go.to.healthing");
    // FireSoldierView posts this before it dismisses wounded, so that the selection here starts
    // again from nothing.
    news()->addObserver(this, &BuildingHospitalPopUpView::resetTreatNum, "resetTreatNum");
    news()->addObserver(this, &BuildingHospitalPopUpView::onResourcesChanged, "city_resources_update");
    // Keep the player's selection when this page appears again, for example after buying resources.
    if (std::exchange(m_hasChosen, true))
        onWoundedChanged();
    else
        chooseWounded(true);
}

// Selecting the wounded and updating the page

void BuildingHospitalPopUpView::onWoundedChanged(Object*) { m_yesSprite->isVisible() ? chooseWounded(true) : refreshView(); }

// The order matters: the selection is limited and the ids are collected first, then the list
// reloads from those ids, and the costs are calculated from the corrected selection.
void BuildingHospitalPopUpView::refreshView() {
    m_ironNode->setVisible(buildings()->isUnlocked(ResourceType::Iron));
    m_stoneNode->setVisible(buildings()->isUnlocked(ResourceType::Stone));
    m_kindIds.clear();
    for (auto& [id, wounded] : data()->treatList) {
        // Wounded may have been healed or dismissed since they were selected: with 50 selected and
        // 30 left, the selection drops to 30.
        wounded.toHeal = std::min(wounded.toHeal, wounded.dead);
        if (wounded.dead > 0) m_kindIds.push_back(id);
    }
    setNumText();
    // The data source methods below read m_kindIds, so the ids must be complete before the list
    // reloads.
    reloadInPlace(m_list);
    refreshTreatNum();
    m_noHurtNode->setVisible(m_kindIds.empty());
    m_listContainer->setVisible(!m_kindIds.empty());
}

void BuildingHospitalPopUpView::setNumText() {
    const int wounded = armies()->getTotalDead(), beds = armies()->getMaxNumByType(ArmyController::Hospital);
    m_troopText->setString(CC_CMDITOA(wounded));
    m_troopFullText->setString("/" + CC_CMDITOA(beds));
    placeAfter(m_troopText, m_troopTextTitle, numberGap);
    placeAfter(m_troopFullText, m_troopText, numberGap);
    // The smaller number decides, so the button is off when there are no wounded and also when the
    // hospital has no capacity.
    m_allBtn->setEnabled(std::min(wounded, beds) > 0);
}

void BuildingHospitalPopUpView::refreshTreatNum(Object*) {
    const Costs costs;
    showCost(m_woodText, m_woodLabel, ResourceType::Wood, costs.wood);
    showCost(m_foodText, m_foodLabel, ResourceType::Food, costs.food);
    showCost(m_ironText, m_ironLabel, ResourceType::Iron, costs.iron);
    showCost(m_stoneText, m_stoneLabel, ResourceType::Stone, costs.stone);
    m_timeText->setString(CCCommonUtils::timeLeftToCountDown(costs.seconds));
    m_goldText->setString(CC_CMDITOA(costs.goldAtOnce));
    const bool hasChoice = !chosenWounded().empty();
    // The visibility of the tick also serves as state: onWoundedChanged and selectAllHandler read
    // it to learn whether everybody was selected at the last update.
    m_yesSprite->setVisible(hasChoice && isEverybodyChosen());
    // While a request is under way the buttons stay off even with soldiers selected, so the same
    // healing is not ordered twice.
    for (Button* button : {m_instantBtn.get(), m_healthBtn.get()}) button->setEnabled(hasChoice && !m_isSending);
}

// A partial selection shows no tick, so the first tap completes it and the next one empties it.
void BuildingHospitalPopUpView::selectAllHandler() { chooseWounded(!m_yesSprite->isVisible()); }

// Needs the full refresh, since the numbers in the rows change along with the costs.
void BuildingHospitalPopUpView::chooseWounded(bool all) {
    for (auto& [id, wounded] : data()->treatList) wounded.toHeal = all ? wounded.dead : 0;
    refreshView();
}

void BuildingHospitalPopUpView::resetTreatNum(Object*) { chooseWounded(false); }

void BuildingHospitalPopUpView::onResourcesChanged(Object*) {
    // Close the page if healing has started. Usually the server's reply closes it, but the reply may have been lost with the connection.
    if (queues()->getQueueNumByType(QUEUE_HEALING) > 0) return onHealingBegun(nullptr);
    // The red colouring and the gold price depend on what the player holds, so they are
    // recalculated even though the selection is the same.
    refreshTreatNum();
}

void BuildingHospitalPopUpView::onHealingBegun(Object*) { popups()->removePopupView(this); }

unsigned BuildingHospitalPopUpView::numberOfCellsInTableView(CCMultiColTableView*) { return static_cast<unsigned>(m_kindIds.size()); }

Size BuildingHospitalPopUpView::gridSizeForTable(CCMultiColTableView*) { return {rowWidth, rowHeight}; }

// Looks the record up by id each time instead of keeping a pointer, and reuses a row that has
// scrolled out of view if the table offers one. Creation can fail, hence the check before the tag
// is set.
TableViewCell* BuildingHospitalPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= m_kindIds.size()) return nullptr;
    TreatInfo* wounded = ArmyController::findWounded(m_kindIds[index]);
    auto* row = dynamic_cast<BuildingHospitalCell*>(table->dequeueGrid());
    if (row)
        row->setData(wounded);
    else
        row = BuildingHospitalCell::create(wounded, m_buildingId);
    if (row) row->setTag(rowTag);
    return row;
}

// Healing the selected wounded

void BuildingHospitalPopUpView::treat(request::Finish finish) {
    const Costs costs;
    // Without a free healing queue nothing is sent; the player sees a message and the selection
    // stays as it is.
    if (queues()->canMakeItemByType(QUEUE_HEALING, costs.seconds) == QueueController::none)
        return CCCommonUtils::flyText(lang(texts::anotherJobInProgress));
    ConfirmDialogView::Missing missing;
    missing.food = shortfall(ResourceType::Food, costs.food);
    missing.wood = shortfall(ResourceType::Wood, costs.wood);
    missing.iron = shortfall(ResourceType::Iron, costs.iron);
    missing.stone = shortfall(ResourceType::Stone, costs.stone);
    const bool isShort = missing.food || missing.wood || missing.iron || missing.stone;
    // Healing at once has a gold price of its own, so missing resources do not matter and the
    // confirmation for them is skipped.
    if (finish == request::Finish::AtOnce) return sendCommand(finish, costs.goldAtOnce);
    // With all resources at hand the agreed price is 0, which also keeps sendCommand from charging
    // gold if a shortage appears by then.
    if (!isShort) return sendCommand(finish, 0);
    // The price and the troops are copied now, because the shared selection can change while the
    // dialog is open. The player gets what was shown, not what is selected later.
    const auto healAsAgreed = [=, gold = costs.goldForResources, troops = chosenWounded()](Object*) {
        // More wounded may have arrived and been selected while the confirmation was open.
        choose(troops);
        sendCommand(finish, gold);
    };
    popups()->addPopupView(ConfirmDialogView::create(missing.food, missing.wood, missing.iron, missing.stone, 0, costs.goldForResources, 0,
                                                     Callback::create(healAsAgreed, this), lang(texts::cannotAffordHealing),
                                                     lang(texts::heal)));
}

// Takes the price that the player agreed to as an upper limit. If 100 was agreed and the price is
// now 80, it charges 80; if it is now 130, it still charges 100.
void BuildingHospitalPopUpView::sendCommand(request::Finish finish, int agreedGold) {
    const Costs costs;
    // Calculate the price again, because the player's resources may have changed while the confirmation was open.
    const int gold = std::min(agreedGold, finish == request::Finish::AtOnce ? costs.goldAtOnce : costs.goldForResources);
    if (!affords(gold)) return;
    const request::Troops troops = chosenWounded();
    // The agreed soldiers may no longer be wounded by the time the player confirms, which leaves
    // nothing to send.
    if (troops.empty()) return;
    Outcome outcome(this);
    // m_isSending is raised for the time of the request. After a failure the update runs again, so
    // the buttons can follow the selection once more.
    outcome.raising(m_isSending).failed(&BuildingHospitalPopUpView::refreshTreatNum).granted([this] {
        // The reply usually closes this page, and another one may be open now, which has a selection of its own.
        if (isRunning()) resetTreatNum();
    });
    request::healWounded(troops, gold, finish, outcome);
    // Comes after the request has been started, so that it sees m_isSending raised and turns both
    // buttons off.
    refreshTreatNum();
}

void BuildingHospitalPopUpView::choose(const request::Troops& troops) {
    clearChoice();
    // The ids were turned into numbers for the request and become text again for the lookup. Types
    // that have gone are skipped, and counts are limited: of 40 agreed with 25 still wounded, 25
    // are selected.
    for (const auto& [kind, count] : troops)
        if (TreatInfo* wounded = ArmyController::findWounded(std::to_string(kind))) wounded->toHeal = std::min(count, wounded->dead);
    refreshView();
}

void BuildingHospitalPopUpView::onAllClick(Object*, ControlEvent) { selectAllHandler(); }

void BuildingHospitalPopUpView::onInstantClick(Object*, ControlEvent) { treat(request::Finish::AtOnce); }

void BuildingHospitalPopUpView::onHealthClick(Object*, ControlEvent) { treat(request::Finish::InTime); }

void BuildingHospitalPopUpView::onClickWoodIcon(Object*, ControlEvent) { offerSupplies(ResourceType::Wood); }

void BuildingHospitalPopUpView::onClickFoodIcon(Object*, ControlEvent) { offerSupplies(ResourceType::Food); }

void BuildingHospitalPopUpView::onClickIronIcon(Object*, ControlEvent) { offerSupplies(ResourceType::Iron); }

void BuildingHospitalPopUpView::onClickStoneIcon(Object*, ControlEvent) { offerSupplies(ResourceType::Stone); }

}
