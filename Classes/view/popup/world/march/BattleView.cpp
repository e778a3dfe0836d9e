/*
 * Lets the player choose soldiers for a march and sends it. The selection is not kept in the page
 * but in the shared troops() object: generateData resets it, listSoldiers matches it with the
 * available soldiers, and the cells and the automatic selection change it through counts per
 * soldier id. Notifications then refresh the load, limit and travel time. march makes the final
 * checks and hands the order to the world map, or to send, which asks the server directly.
 * m_hasSetOut lets the page find out later whether such an order was carried out.
 */
#include "Classes/view/popup/world/march/BattleView.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/effects.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailPopupView.h"
#include "Classes/view/popup/store/effects/UseItemStatusView.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/march/SoldierCell.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int marchSizeItems = 14, staminaItems = 13;
/// Units that are added to the field's amount when the automatic selection calculates the necessary load.
constexpr int spareUnits = 3;
// For fields of this type the load is not shown, and the automatic selection does not stop at the
// field's amount.
constexpr int stoneField = 3;
constexpr const char* choiceDraft = "march";

constexpr Color3 boostedColor{86, 180, 29}, limitColor{255, 247, 255};

// Callers subtract the result from the remaining room, so they treat it as the number that is now
// selected, which may differ from the number requested.
int setChosen(const std::string& id, int count) { return troops()->updateTmpBattleData(id, count, id); }

/// Returns the total power of the selected soldiers, without bonuses.
int chosenPower() {
    // Added up as a double and cut to a whole number once at the end, so fractions are not lost
    // for each kind of soldier.
    double power = 0;
    for (const auto& [id, count] : troops()->battleSoldiers) power += data()->armyList[id].power * count;
    return static_cast<int>(power);
}

int armOf(const std::string& id) { return text::toInt(CCCommonUtils::getPropById(id, "arm")); }

// The page opened last, for the static keepChoice. It is weak, so it does not keep a closed page
// alive.
Weak<BattleView> s_latest;
}

BattleView* BattleView::create(unsigned startIndex, unsigned targetIndex, int haveOwner, int maxSoldiers, int marchType, int waitTimeIdx,
                               const std::string& teamId, int extraValue) {
    // The fields are set before init runs, because init already needs the march type, the target
    // and the soldier limit.
    auto* view = new BattleView;
    view->m_startIndex = startIndex;
    view->m_targetIndex = targetIndex;
    view->m_haveOwner = haveOwner;
    view->m_maxSoldiers = maxSoldiers;
    view->m_marchType = marchType;
    view->m_waitTimeIdx = waitTimeIdx;
    view->m_teamId = teamId;
    view->m_extraValue = extraValue;
    return initialised(view);
}

bool BattleView::init() {
    if (!initWithLayout("March02")) return false;
    addTiledBackground(this);
    setShowUItype(HudPage);
    stretchToWindow({m_infoList}, {m_downNode});
    m_hintNode->setPositionY(m_hintNode->getPositionY() - getExtendHeight() / 4);
    fitButtonTitle(m_quickBtn, lang(texts::allOrNone));
    fitButtonTitle(m_marchBtn, lang(titleId()));
    const bool isForAlliance = m_marchType == MethodRally || m_marchType == MethodJoinRally || m_marchType == MethodReinforce;
    m_timeText->setString(lang(isForAlliance ? titleId() : texts::marchingTime));
    // Must come before the table is created and before a selection is restored: it fills the rows
    // and clears the shared selection.
    generateData();
    m_tableView = addGrid(m_infoList, this);
    updateInfo();
    // A kept selection takes precedence. Otherwise this acts like a tap on the quick button.
    // generateData has set the total load to 0, so that tap selects soldiers instead of
    // deselecting them.
    if (!chooseAgain()) onClickQuickBtn(this, ControlEventTouchUpInside);
    s_latest = this;
    playSound("world_atcbutton");
    return true;
}

// Returns the note about what this march will mean for the player, or an empty string. The first
// matching case wins, so an attack on a city shows only the warning about losses, without the
// remark about the last march.
std::string BattleView::consequences() const {
    if (target().type == CityTile && m_marchType == -1) return lang("client.soldiersMayFall");
    // Counts the march being prepared: with 4 marches out and a maximum of 5, 4 + 1 >= 5 makes
    // this the last one.
    const bool isLast = world()->getCurrentMarchCount() + 1 >= WorldController::getMaxMarchCount();
    const std::string last = isLast ? lang("client.lastMarch") + " " : "";
    if (m_marchType == MethodGather) return last + lang("client.staysToGather", gatheringTime());
    if (m_marchType == MethodJoinRally) return last + lang("client.staysWithRally");
    if (target().type == FieldMonsterTile) return last + lang("client.powerOfMarch", CC_CMDITOA(chosenPower()));
    return last;
}

void BattleView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_marchBtn, m_quickBtn, m_addBtn, m_helpBtn, m_msg1Label, m_msg2Label, m_msg3Label, m_timeLabel, m_timeText,
                 m_hintText, m_stayText, m_infoList, m_downNode, m_hintNode, m_iconContainer, m_stamineNode);
    layout.selector("onClickQuickBtn", this, &BattleView::onClickQuickBtn);
    layout.selector("onClickMarchBtn", this, &BattleView::onClickMarchBtn);
    layout.selector("onHelpClick", this, &BattleView::onHelpClick);
    layout.selector("onAddClick", this, &BattleView::onAddClick);
    layout.selector("onAddStamineClick", this, &BattleView::onAddStamineClick);
}

void BattleView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(titleId()));
    for (const char* name : {"msg_troops_back", "armyNumChange"}) news()->addObserver(this, &BattleView::updateArmyNumber, name);
    news()->addObserver(this, &BattleView::updateLoadInfo, "msg_troops_battle_load");
    news()->addObserver(this, &BattleView::makeArrTime, "msg_troops_time");
    news()->addObserver(this, &BattleView::showLimit, "msg.item.status.time.change");
    // If the march has set out while another page covered this one, do not offer the same soldiers again.
    if (m_hasSetOut && m_hasSetOut()) {
        // Cleared, so that returning to the page once more does not discard a new selection.
        m_hasSetOut = nullptr;
        unselectAll();
    }
    // Update the list, because the available soldiers may have changed while another page covered this one.
    updateArmyNumber();
}

Node* BattleView::getGuideNode(const std::string& name) const {
    return name == "attack" ? m_marchBtn.get() : name == "quick" ? m_quickBtn.get() : nullptr;
}

// Switches the warning instead of setting it, so a second call brings it back.
void BattleView::notice() { troops()->warnDefenceHero = !troops()->warnDefenceHero; }

// Looks the tile up on each call. The page therefore sees changes on the map that happen while it
// is open, which hasTargetLeft relies on.
const WorldCityInfo& BattleView::target() const { return world()->tileAt(static_cast<int>(m_targetIndex)); }

const char* BattleView::titleId() const {
    return m_marchType == MethodRally || m_marchType == MethodJoinRally ? texts::rally
           : m_marchType == MethodReinforce                             ? texts::sendReinforcements
                                                                        : texts::marchTitle;
}

// Tells whether a march in world()->marches has this target. With onlyOutbound, marches that are
// not on their way out are ignored.
bool BattleView::isMarchedOn(bool onlyOutbound) const {
    return std::any_of(world()->marches.begin(), world()->marches.end(), [&](const auto& entry) {
        return entry.second.dp == static_cast<int>(m_targetIndex) && (!onlyOutbound || entry.second.sType == MarchInfo::Out);
    });
}

// Applies to attacks on a target that had an owner when the page was created. If the tile has
// since become empty land, a resource field or a monster's tile, the attacked lord is no longer
// there.
bool BattleView::hasTargetLeft() const {
    const bool attacksLord = m_haveOwner && (m_marchType == -1 || m_marchType == MethodOccupy);
    const int type = target().type;
    return attacksLord && (type == OriginTile || type == ResourceFieldTile || type == FieldMonsterTile);
}

// The list of available soldiers

void BattleView::generateData() {
    troops()->resetGeneralToSend();
    troops()->selectedHeroCount = 0;
    troops()->totalLoad = 0;
    troops()->marchSpeed = 0;
    troops()->battleSoldiers.clear();
    troops()->freeSoldiers.clear();
    // With an empty snapshot, the listSoldiers call below counts the free soldiers from zero.
    troops()->freeSnapshot.clear();
    listSoldiers();
}

// Rebuilds the rows from the army and brings the shared selection into line. It can be called
// repeatedly, because it applies only what has changed since the last call.
void BattleView::listSoldiers() {
    m_soldierIds.clear();
    for (const auto& [id, kind] : data()->armyList) {
        if (!kind.isArmy) continue;
        // Deselect soldiers who are no longer available, for example because they have died at home.
        if (troops()->battleSoldiers[id] > kind.free) setChosen(id, std::max(0, kind.free));
        // Adds just the change since the last snapshot, so other adjustments to freeSoldiers
        // survive. If the snapshot was 100 and 120 are free now, a freeSoldiers value of 70
        // becomes 90. On the first call the snapshot is 0, so the full number is added.
        troops()->freeSoldiers[id] += kind.free - std::exchange(troops()->freeSnapshot[id], kind.free);
        if (kind.free > 0) m_soldierIds.push_back(id);
    }
    // Use a stable sort, because the rows must not change places when the list is updated while the player uses it.
    const auto place = [](const std::string& id) { return std::pair(armOf(id), -tierOf(id)); };
    std::stable_sort(m_soldierIds.begin(), m_soldierIds.end(),
                     [&place](const std::string& a, const std::string& b) { return place(a) < place(b); });
}

void BattleView::updateArmyNumber(Object*) {
    listSoldiers();
    // Limit the selection again, because a bonus to the march size may have expired.
    int room = SoldierCell::limitOf(m_marchType, m_maxSoldiers);
    // Rows are served in display order, and each takes from the room that is left. With a limit of
    // 100 and selections of 80 and 50, the first stays at 80 and the second is cut to 20.
    for (const std::string& id : m_soldierIds) room -= setChosen(id, std::min(room, troops()->battleSoldiers[id]));
    updateInfo();
    showLimit();
    troops()->changeArrTime();
}

void BattleView::updateInfo() {
    reloadInPlace(m_tableView);
    m_hintNode->setVisible(m_soldierIds.empty());
    m_hintText->setString(m_soldierIds.empty() ? lang(texts::noTroopsAtHome) : "");
}

TableViewCell* BattleView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The grid may ask for places beyond the last soldier; these stay empty.
    if (index >= m_soldierIds.size()) return nullptr;
    const std::string& id = m_soldierIds[index];
    auto* cell = static_cast<SoldierCell*>(table->dequeueGrid());
    if (!cell) return SoldierCell::create(id, troops()->battleSoldiers[id], m_marchType, m_maxSoldiers);
    // A reused cell may have shown another kind of soldier, so it gets all its data again.
    cell->setData(id, troops()->battleSoldiers[id], m_marchType, m_maxSoldiers);
    return cell;
}

// Selecting soldiers automatically, and restoring a selection

void BattleView::onClickQuickBtn(Object*, ControlEvent) {
    if (m_soldierIds.empty()) return;
    // Works as a switch: any load at all counts as a selection and is cleared, otherwise soldiers
    // are selected.
    troops()->totalLoad ? unselectAll() : selectAll();
    troops()->changeArrTime();
    reloadInPlace(m_tableView);
}

void BattleView::unselectAll() {
    for (const std::string& id : m_soldierIds) setChosen(id, 0);
}

// Fills the march from the top of the list, up to the march limit. For a resource field it stops
// earlier, once the soldiers can carry the whole field with a small reserve.
void BattleView::selectAll() {
    // Start from nothing, because the loop compares the running total load with the load that is
    // needed.
    unselectAll();
    const WorldCityInfo& field = target();
    // The cap is dropped if a march already has this target, and the selection then goes up to the
    // march limit.
    const bool isCapped = field.type == ResourceFieldTile && field.resourceType != stoneField && !isMarchedOn(false);
    // The load needed for the field's amount plus the spare units. With 1000 units left and a load
    // of 2 per unit, this is (1000 + 3) * 2 = 2006.
    const double enough =
        (field.resourceAmount + spareUnits) * static_cast<double>(CCCommonUtils::getResourceLoadByType(field.resourceType));
    int room = SoldierCell::limitOf(m_marchType, m_maxSoldiers);
    for (const std::string& id : m_soldierIds) {
        if (room <= 0 || (isCapped && troops()->totalLoad >= enough)) break;
        double count = std::min(troops()->freeSnapshot[id], room);
        const double each = armies()->getLoad(data()->armyList[id], !troops()->generalsToSend.empty(), 1);
        // Rounds up, so that the last soldier covers the remainder. If 2006 is needed and 150
        // soldiers with a load of 10 already carry 1500, a kind that carries 8 adds ceil(506 / 8)
        // = 64. A load of 0 skips this step, which would divide by it.
        if (isCapped && each > 0) count = std::min(count, std::ceil((enough - troops()->totalLoad) / each));
        room -= setChosen(id, static_cast<int>(count));
    }
    post("guide_index_change", String::create("ED_quick"));
}

// Saves the selection as the name of the march followed by pairs of id and count, all separated by
// "|", for example "5012,-1,|a|50|b|20". chooseAgain reads this format, so change both together.
void BattleView::keepChoice() {
    if (!s_latest) return;
    std::string choice = s_latest->marchName();
    for (const auto& [id, count] : troops()->battleSoldiers) choice += "|" + id + "|" + std::to_string(count);
    drafts::keep(choiceDraft, choice);
}

void BattleView::forgetChoice() { drafts::keep(choiceDraft, ""); }

// Identifies a march by target, type and rally. A kept selection is restored only if this name is
// the same.
std::string BattleView::marchName() const { return text::format("%u,%d,", m_targetIndex, m_marchType) + m_teamId; }

// Restores the selection that keepChoice has saved, and returns whether any soldiers were
// selected.
bool BattleView::chooseAgain() {
    const std::vector<std::string> choice = CCCommonUtils::splitString(drafts::get(choiceDraft), "|");
    // Forgotten before it is compared, so a kept selection is offered at most once, even if it
    // belongs to another march.
    forgetChoice();
    if (choice.empty() || choice[0] != marchName()) return false;
    int room = SoldierCell::limitOf(m_marchType, m_maxSoldiers);
    // Entry 0 is the name, so the pairs start at 1. The condition i + 1 < size skips an id without
    // a count. The limit may be lower than when the selection was saved, so each count is cut to
    // the room left.
    for (std::size_t i = 1; i + 1 < choice.size(); i += 2) room -= setChosen(choice[i], std::min(room, text::toInt(choice[i + 1])));
    // If nothing could be selected, init falls back to the automatic selection.
    if (!SoldierCell::chosenTotal()) return false;
    troops()->changeArrTime();
    reloadInPlace(m_tableView);
    return true;
}

// The load, the march size and the travel time

void BattleView::updateLoadInfo(Object*) {
    const bool isMonster = target().type == FieldMonsterTile;
    // False only for a resource field of the stone type.
    const bool showsLoad = isMonster || target().type != ResourceFieldTile || target().resourceType != stoneField;
    showPictureIn(m_iconContainer, isMonster ? "icon_tili.png" : "icon_fuzhong.png", 36);
    m_iconContainer->setVisible(showsLoad);
    m_msg2Label->setVisible(showsLoad);
    m_helpBtn->setVisible(showsLoad && !isMonster);
    m_stamineNode->setVisible(isMonster);
    // For a monster, the second label shows the stamina cost in place of the load.
    isMonster ? m_msg2Label->setString(lang(texts::staminaCost) + CC_ITOA(data()->worldConfig.monsterDecrement)) : showLoad();
    m_msg1Label->setString(" " + CC_CMDITOA(SoldierCell::chosenTotal()));
    m_msg3Label->setString("/" + CC_CMDITOA(SoldierCell::limitOf(m_marchType, m_maxSoldiers)));
    // Moved only after both texts are set, because the place of the limit depends on the width of
    // the total before it.
    placeAfter(m_msg3Label, m_msg1Label, 1);
    // Updated with the load, because the gathering time and the power in this note depend on the
    // selection.
    m_stayText->setFittingString(consequences(), 16, {550, 0});
}

// For a resource field, returns how many units of the resource the soldiers can carry; for other
// targets, their plain load. A total load of 2006 at 2 per unit gives 1003. The unit is at least
// 1, which rules out a division by zero.
std::int64_t BattleView::chosenLoad() const {
    const bool isField = target().type == ResourceFieldTile;
    const int unit = isField ? std::max(1, static_cast<int>(CCCommonUtils::getResourceLoadByType(target().resourceType))) : 1;
    return static_cast<std::int64_t>(troops()->totalLoad) / unit;
}

std::string BattleView::gatheringTime() const {
    const WorldCityInfo& field = target();
    // Without a known pace there is no time to show, and the division below would not work.
    if (!field.resourcePace) return "";
    // The soldiers stop when they are full or the field is empty, whichever comes first. With room
    // for 1003 units, 1000 left and a pace of 3, this is 1000 / 3, rounded up to 334 seconds.
    return " (" + CC_SECTOA(static_cast<int>(std::ceil(std::min<double>(chosenLoad(), field.resourceAmount) / field.resourcePace))) + ")";
}

void BattleView::showLoad() {
    const std::int64_t load = chosenLoad();
    // The load is in whole units here, so the warning also appears if soldiers are selected who
    // cannot carry even one unit.
    const bool warns = target().type == ResourceFieldTile && !load;
    m_msg2Label->setString(CC_CMDITOA(load));
    // End the blinking from an earlier call and restore full opacity. Otherwise the label could
    // stay half faded, and repeated calls would stack animations.
    m_msg2Label->stopAllActions();
    m_msg2Label->setOpacity(255);
    m_msg2Label->setColor(warns ? RED : WHITE);
    if (warns)
        m_msg2Label->runAction(
            RepeatForever::create(Sequence::create(FadeTo::create(0.6f, 127), FadeTo::create(0.6f, 255), DelayTime::create(2))));
}

void BattleView::showLimit(Object*) {
    showSizeBoost();
    updateLoadInfo();
}

void BattleView::showSizeBoost() {
    const bool isBoosted = CCCommonUtils::getEffectValueByNum(effects::MarchSizePercent) > std::numeric_limits<float>::epsilon();
    // Offer the item that raises the player's march size, unless the free room at the target is the lower limit. The item does not change
    // that room.
    const bool isOwnLimit = SoldierCell::limitOf(m_marchType, m_maxSoldiers) == TroopsController::getMaxSoilder();
    m_addBtn->setVisible(!isBoosted && isOwnLimit);
    m_msg3Label->setColor(isBoosted ? boostedColor : limitColor);
    if (!isBoosted) getAnimationManager()->runAnimationsForSequenceNamed("Default Timeline");
}

void BattleView::makeArrTime(Object*) {
    // The type -1 is passed as 0, because the calculation takes a march method.
    const double seconds = world()->getMarchTime(m_startIndex, m_targetIndex, WorldCityType(target().type),
                                                 MarchMethodType(std::max(0, m_marchType)), false, false);
    // Without soldiers there is no march, so the time shown is 0.
    m_timeLabel->setString(CC_SECTOA(SoldierCell::chosenTotal() ? static_cast<int>(seconds) : 0));
}

void BattleView::onHelpClick(Object*, ControlEvent) {
    popups()->addPopupView(TipsView::create(lang(texts::whatLoadMeans), TextAlign::Center));
}

void BattleView::onAddClick(Object*, ControlEvent) {
    popups()->openPage(UseItemStatusView::create(marchSizeItems, lang(texts::largerMarches), lang(texts::whatLargerMarchesDo)));
}

void BattleView::onAddStamineClick(Object*, ControlEvent) { popups()->openPage(UseResToolView::create(staminaItems)); }

// Sending the march

void BattleView::onClickMarchBtn(Object*, ControlEvent) {
    const double farthest = data()->worldConfig.march[WorldConfig::Farthest];
    if (world()->getDistance(WorldController::getPointByIndex(target().mainIndex()), false, false) > farthest)
        return CCCommonUtils::flyText(lang(texts::tooFarForMarch));
    Callback* setOut = Callback::create(this, &BattleView::march);
    if (troops()->isHaveDefHeroInBattle() && troops()->warnDefenceHero) {
        YesNoDialog::show(lang(texts::askToSendWallDefenders), setOut, 0, false, nullptr, Callback::create(this, &BattleView::notice));
        return;
    }
    // The field has no owner yet, but a march is already on its way to it, so a fight may await on
    // arrival.
    if (target().type == ResourceFieldTile && target().owner.empty() && isMarchedOn(true))
        YesNoDialog::marchAlertShow(lang(texts::askToRiskFight), setOut, Callback::create(this, &PopupBaseView::closeSelf));
    else
        march();
}

void BattleView::march() {
    post("guide_index_change", String::create("ED_attack"));
    // Checked here and not on the button tap, because a question may have been open in between and
    // the target may have changed.
    if (hasTargetLeft()) {
        closeSelf();
        return CCCommonUtils::flyText(lang(texts::targetIsGone));
    }
    const int total = SoldierCell::chosenTotal();
    if (!total) return CCCommonUtils::flyText(lang(texts::chooseTroopsFirst));
    // For these two types, m_maxSoldiers is the free room at the rally or in the city, and the
    // message names it.
    if ((m_marchType == MethodJoinRally || m_marchType == MethodReinforce) && total > m_maxSoldiers)
        return CCCommonUtils::flyText(
            lang(m_marchType == MethodJoinRally ? texts::rallyHasRoomForOnly : texts::cityHasRoomForOnly, CC_CMDITOA(m_maxSoldiers)));
    WorldMapView* map = WorldMapView::instance();
    // Without a world map, a march of type -1 is not sent: send is used only for the other types.
    if (!map && m_marchType == -1) return;
    Dictionary* soldiers = troops()->saveBattle();
    playSound("world_march");
    // A rally goes straight to the server even if the map exists, because callSuccess needs the
    // answer to open the page of the new rally.
    if (!map || m_marchType == MethodRally) return send(soldiers);
    Dictionary* order =
        rowOf({{"soldier", soldiers}, {"targetIndex", m_targetIndex}, {"haveOwner", m_haveOwner}, {"generals", Array::create()}});
    map->doAfterMarchDeploy(order, m_marchType, m_marchType == MethodJoinRally ? m_teamId : "", m_extraValue);
    popups()->removeAllPopupView();
}

void BattleView::send(const Dictionary* soldiers) {
    request::March order;
    order.tile = target().mainIndex();
    order.kind = request::March::Kind(m_marchType);
    order.gatheringTime = m_waitTimeIdx;
    order.rallyId = m_teamId;
    // The dictionary has the soldier ids as text keys, while the request takes numbers.
    for (const std::string& id : soldiers->keys()) order.troops.emplace_back(text::toInt(id), soldiers->intForKey(id));
    // Set before the request goes out, so that onEnter and askServer can recognise the departure
    // even if the reply never reaches this page.
    m_hasSetOut = world()->watchFor(order);
    request::startMarch(order, world()->outcomeOfMarch(Outcome(this).disabling(m_marchBtn).granted(&BattleView::callSuccess)));
}

/// Closes the page if the server has carried out its order, although the answer was lost.
void BattleView::askServer() {
    // There is no answer to pass on. For a rally, callSuccess then closes the popups without
    // opening the rally's page.
    if (m_hasSetOut && m_hasSetOut()) callSuccess(nullptr);
}

void BattleView::callSuccess(Object* answer) {
    // If the player has left this page meanwhile, do not change the scene.
    if (!isRunning()) return;
    popups()->removeAllPopupView();
    // Other marches end on the world map. A rally continues below to its detail page.
    if (m_marchType != MethodRally) return scenes()->gotoSceneById(SCENE_ID_WORLD);
    // The cast gives null for a missing answer and for one of another type, and both cases end at
    // the check of `row`.
    const auto* result = dynamic_cast<Dictionary*>(answer);
    const Dictionary* row = result ? result->dictForKey("allianceBattleTeam") : nullptr;
    if (!row) return;
    AllianceTeamInfo* rally = AllianceTeamInfo::create();
    rally->parseInfo(row);
    popups()->openPage(AllianceWarDetailPopupView::create(rally, true));
}

}
