/*
 * Shows one march in as much detail as the watchtower building reveals, with estimates where exact
 * numbers are not known. Opening the view builds the sections once, from top to bottom, with
 * m_height as the shared offset of the next one; after that only the countdown changes, on every
 * frame. The view keeps the march's uid and type instead of a pointer, looks the record up again
 * each time, and closes itself when the record is gone. Its button sends a reinforcement home or
 * ignores a march: the local list changes at once, and a failed request undoes the change.
 */
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"

#include <algorithm>
#include <random>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/watchtower/EnemyDetailCells.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"
#include "Classes/view/popup/world/watchtower/warnings.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

using namespace warnings;

namespace {
// An estimate is wrong by at most a tenth in either direction.
constexpr float mostError = 0.1f, sectionGap = 5, barTextWidth = 570;
constexpr Color3 hostileColor{248, 192, 155}, peacefulColor{189, 223, 233};

int countOf(const Array* soldiers) {
    int total = 0;
    for (const Dictionary* kind : rowsOf(soldiers)) total = plus(total, kind->intForKey("count"));
    return total;
}

// A missing soldier array is replaced by an empty one, so code that reads "soldier" from an entry
// does not have to handle null.
Dictionary* entryOf(const std::string& name, const std::string& abbreviation, int level, int total, Array* soldiers) {
    return rowOf({{"name", name},
                  {"asn", abbreviation},
                  {"level", level},
                  {"total_num", total},
                  {"soldier", soldiers ? soldiers : Array::create()}});
}

/// Returns the entries for `ArmyInfoCell`: one for the leader and for each rally member, or one for each group of monsters.
std::vector<Dictionary*> entriesOf(const EnemyInfo& enemy) {
    const std::vector<Dictionary*> team = rowsOf(enemy.source ? enemy.source->arrayForKey("team") : nullptr);
    std::vector<Dictionary*> entries;
    // For monsters "team" holds groups with a monster id instead of players, so this case returns
    // before the code below reads names and alliances from it. Groups share the level of the
    // march, and their totals are counted from their soldiers.
    if (enemy.monsterCount > 0 && enemy.source && enemy.source->has("team")) {
        for (Dictionary* group : team) {
            Array* soldiers = group->arrayForKey("soldiers");
            entries.push_back(
                entryOf(CCCommonUtils::getNameById(group->stringForKey("monsterId")), "", enemy.level, countOf(soldiers), soldiers));
        }
        return entries;
    }
    // The record keeps its soldiers as a map from id to count. They become rows with "id" and
    // "count", the form that countOf reads: 107000 with 120 soldiers gives one row with these two
    // numbers.
    Array* own = listOf(enemy.soldiers, [](const auto& kind, Dictionary* row) { fill(row, {{"id", kind.first}, {"count", kind.second}}); });
    entries.push_back(entryOf(enemy.name, enemy.abbr, enemy.level, enemy.totalTroops, own));
    // A siege is shown by its leader's entry alone, even if the source has a team.
    if (enemy.type == siege) return entries;
    for (Dictionary* member : team)
        entries.push_back(entryOf(member->stringForKey("name"), member->stringForKey("abbr"), member->intForKey("level"),
                                  member->intForKey("totalTroops"), member->arrayForKey("soldiers")));
    return entries;
}

const char* stateText(int type) {
    switch (type) {
        case MethodScout: return texts::scouting;
        case MethodTrade: return texts::delivery;
        case MethodRally: return texts::incomingRally;
        case MethodJoinRally: return texts::rally;
        // Types without a case of their own end here, so a type that isAttack does not accept
        // still gets a neutral text.
        default: return isAttack(type) ? texts::incomingAttack : texts::onTheWay;
    }
}
}

bool NewEnemyInfoMoreView::init(const std::string& uid, int buildingId, int type) {
    if (!initWithLayout("EnemyInfoDetailView")) return false;
    setShowUItype(HudPage);
    addTiledBackground(this);
    stretchToWindow({m_infoList}, {m_downNode});
    // The uid, building and type must be stored before getEnemyInfo and the methods that build the
    // page, because these read them from the members.
    m_uid = uid;
    m_buildingId = buildingId;
    m_type = type;
    std::mt19937 chance(now());
    // The error is drawn once per view, so the total and the army rows are off by the same share
    // and do not jump while the page is open. A factor of 0.05 turns 1,000 soldiers into 1,050.
    m_factor = std::uniform_real_distribution(-mostError, mostError)(chance);
    // If the march has already left the list, the page opens without sections, and update closes
    // it.
    if (const EnemyInfo* enemy = getEnemyInfo()) {
        prepareButton(*enemy);
        addSections(*enemy);
        showCountdown(*enemy);
    }
    return true;
}

void NewEnemyInfoMoreView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_picContainer, m_coordTextNode, m_progress, m_statusFlgBar, m_downNode, m_nameText, m_stateText,
                 m_coordText, m_progressText, m_labEnemyLv, m_goHomeBtn, m_adviceText, m_coordTextNode2, m_coordText2);
    layout.selector("onGoHomeClick", this, &NewEnemyInfoMoreView::onGoHomeClick);
}

void NewEnemyInfoMoreView::onEnter() {
    PopupBaseView::onEnter();
    showBuildingTitle(this, m_buildingId);
    // Updates run only while the view is on stage; onExit stops them again.
    scheduleUpdate();
}

void NewEnemyInfoMoreView::onExit() {
    unscheduleUpdate();
    PopupBaseView::onExit();
}

// The building's parameter 1 is a list separated by semicolons. It is split and compared item by
// item, because a plain text search would find "1" in "2;12". An unknown building or a missing
// parameter reveals nothing.
bool NewEnemyInfoMoreView::isContains(const std::string& item, int buildingId) {
    const FunBuildInfo* building = findBuilding(buildingId);
    if (!building || !building->paras.count(1)) return false;
    const std::vector<std::string> items = CCCommonUtils::splitString(building->paras.at(1), ";");
    return std::find(items.begin(), items.end(), item) != items.end();
}

// Both uid and type must match, so a march that changes its type counts as gone for this view. The
// pointer leads into the watchtower's vector: use it at once and do not keep it across a change of
// the list.
EnemyInfo* NewEnemyInfoMoreView::getEnemyInfo() const {
    for (EnemyInfo& enemy : watchtower()->enemies)
        if (enemy.uid == m_uid && enemy.type == m_type) return &enemy;
    return nullptr;
}

// The sections with the details of the march

void NewEnemyInfoMoreView::addSections(const EnemyInfo& enemy) {
    // The sections hang downwards from y = 0 at negative positions, because their total height is
    // known only at the end. This node must exist before the resource and army sections add their
    // children to it.
    m_sections = Node::create();
    addMarchInfo(enemy);
    addResourceInfo(enemy);
    addArmyInfo(enemy);
    // Lifting the node by the total height brings the first section to the top edge of the page.
    // With a height of 300, a title at 0 ends up at 300 and the lowest edge at 0.
    m_sections->setPositionY(m_height);
    Node* page = Node::create();
    page->setContentSize(m_infoList->getContentSize().width, m_height);
    page->addChild(m_sections);
    RowList* list = RowList::create(m_infoList->getContentSize());
    list->setRows({page});
    m_infoList->addChild(list);
}

// Places the title at the current lower end but does not advance m_height. The caller does that
// once it has set the height of the title's background.
TitleCell* NewEnemyInfoMoreView::addTitleCell(const std::string& title, const std::string& subtitle) {
    TitleCell* cell = TitleCell::create(title, subtitle);
    cell->setPositionY(-m_height);
    m_sections->addChild(cell);
    return cell;
}

void NewEnemyInfoMoreView::addMarchInfo(const EnemyInfo& enemy) {
    // Without this knowledge the head, name, level and state stay as the layout has them.
    if (reveals(m_buildingId, Attacker)) {
        const bool isHostile = isAttack(m_type) || m_type == MethodScout;
        PlayerHead::showIn(m_picContainer, 100, enemy.pic, enemy.uuid, enemy.picVer);
        m_nameText->setString(nameWithAlliance(enemy.name, enemy.abbr));
        m_labEnemyLv->setString(lang(texts::levelText, CC_ITOA(enemy.level)));
        m_stateText->setString(lang(stateText(m_type)));
        m_stateText->setColor(isHostile ? hostileColor : peacefulColor);
        m_statusFlgBar->setVisible(!isHostile);
    }
    // The places of a siege are shown at every tower level. The check above makes no such
    // exception for the attacker.
    if (m_type != siege && !reveals(m_buildingId, Origin)) return;
    showPlace(m_coordTextNode, m_coordText, enemy.attPointText, enemy.attPoint);
    showPlace(m_coordTextNode2, m_coordText2, lang(texts::targetOfMarch, enemy.defPointText), enemy.defPoint);
}

void NewEnemyInfoMoreView::addResourceInfo(const EnemyInfo& enemy) {
    constexpr Size frame{100, 100};
    if (m_type != MethodTrade || !enemy.source || !enemy.source->has("tradeRes")) return;
    TitleCell* title = addTitleCell(lang(texts::incomingResources), "");
    title->hideTitleBG();
    Point place(100, -m_height - 100);
    for (const Dictionary* load : rowsUnder(enemy.source, "tradeRes")) {
        const int type = load->intForKey("t"), amount = load->intForKey("v");
        // An empty load is skipped before `place` moves, so it leaves no gap: amounts of 500, 0
        // and 20 give icons at x = 100 and 231.
        if (amount < 1) continue;
        placePlate(m_sections, "item_bg_gold.png", place, frame);
        placeSprite(m_sections, CCCommonUtils::getResourceIconByType(type), place);
        placeLabel(m_sections, CCCommonUtils::getResourceNameByType(type), place - Point(0, 68), 20, {220, 183, 135});
        // The kinds of resources are shown in any case; only the amounts depend on what the tower
        // reveals.
        if (reveals(m_buildingId, Attacker)) placeLabel(m_sections, CC_CMDITOA(amount), place + Point(40, -36), 18, {209, 215, 217}, 1);
        place.x += frame.width + 31;
    }
    title->setBGHeight(120);
    m_height += title->getBGHeight() + sectionGap;
}

void NewEnemyInfoMoreView::addArmyInfo(const EnemyInfo& enemy) {
    const auto knows = [this](Item item) { return reveals(m_buildingId, item); };
    const bool hasSoldiers = isAttack(m_type) || m_type == MethodJoinRally || m_type == MethodReinforce || m_type == siege;
    // A siege shows its soldier kinds at every tower level. Knowing exact numbers also implies
    // showing the kinds.
    const bool showsKinds = m_type == siege || knows(Kinds) || knows(ExactNumbers);
    if (!hasSoldiers || !(showsKinds || knows(RoughTotal) || knows(Total) || knows(Leaders))) return;
    const std::vector<Dictionary*> entries = entriesOf(enemy);
    double total = 0;
    // The total is summed from the soldier rows of the entries and not from their "total_num". A
    // double can hold the sum of several large armies that would exceed an int.
    for (const Dictionary* entry : entries) total += countOf(entry->arrayForKey("soldier"));
    // With 10,000 soldiers and a factor of -0.04 the title shows 9,600, marked with "~" as an
    // estimate.
    if (!knows(ExactNumbers)) total += total * m_factor;
    const std::string roughly = knows(ExactNumbers) ? "" : "~";
    TitleCell* title = addTitleCell(lang(texts::allTroops) + " " + roughly + CC_CMDITOA(wholeNumber(total)), "");
    const bool several = entries.size() > 1;
    // addArmyRows positions its cells from m_height, so it must run before the section's height is
    // added below. If neither kinds nor several leaders may be shown, the section consists of the
    // title alone.
    title->setBGHeight(showsKinds || (several && knows(Leaders)) ? addArmyRows(entries) : 0);
    if (several) title->hideBG();
    m_height += title->getBGHeight() + sectionGap;
}

float NewEnemyInfoMoreView::addArmyRows(const std::vector<Dictionary*>& entries) {
    const bool several = entries.size() > 1, showsKinds = reveals(m_buildingId, Kinds) || reveals(m_buildingId, ExactNumbers);
    // Gaps are needed only between several armies: 75 below rows with soldier kinds, 10 where only
    // the leaders are listed.
    const float spacing = !several ? 0 : showsKinds ? 75 : reveals(m_buildingId, Leaders) ? 10 : 0;
    float height = 0;
    for (Dictionary* entry : entries) {
        ArmyInfoCell* cell = ArmyInfoCell::create(entry, m_buildingId, several, m_type == siege, entry == entries.front(), m_factor);
        cell->setPositionY(-m_height - height);
        m_sections->addChild(cell);
        height += spacing + cell->getH();
    }
    // The loop also adds a gap after the last cell, and this takes it back. Two cells of 200 with
    // a gap of 75 return 550 while m_height drops by 75, so a caller that adds 550 advances by
    // 475, which is 200 + 75 + 200.
    m_height -= spacing;
    return height;
}

// The countdown to the march's arrival

void NewEnemyInfoMoreView::update(float) {
    if (const EnemyInfo* enemy = getEnemyInfo()) return showCountdown(*enemy);
    // The march is no longer in the list, so close this view. If a dialog covers it, wait until the player has closed the dialog.
    if (popups()->getCurrentPopupView() != this) return;
    popups()->goBackPopupView();
    // An open WatchtowerView observes this message and reloads its list.
    post("msg_watch_tower");
}

void NewEnemyInfoMoreView::showCountdown(const EnemyInfo& enemy) {
    // The arrival of a siege is known at every tower level.
    const bool isRevealed = m_type == siege || reveals(m_buildingId, Arrival);
    const bool hasNoWords = m_type == MethodGather || m_type == MethodOccupy;
    m_progressText->setString(isRevealed ? countdownText(enemy) : hasNoWords ? lang(texts::arrivalUnknown) : vagueText(enemy));
    m_progressText->setMaxWidth(barTextWidth);
    m_progress->setColor(isRevealed ? WHITE : BLACK);
    // An unknown arrival gives a full black bar, so its length tells nothing about the progress.
    m_progress->setScaleX(isRevealed ? progress(enemy) : 1);
}

// Taps on coordinates and buttons

void NewEnemyInfoMoreView::showPlace(Node* area, CCLabelZD* label, const std::string& text, int tile) {
    // The tile is captured by value, because the tap comes long after this method has returned.
    const auto jump = [tile] { jumpToTile(tile); };
    label->setString(text);
    area->setVisible(true);
    TapArea::addTo(area, jump, steadyFinger, 1);
}

void NewEnemyInfoMoreView::prepareButton(const EnemyInfo& enemy) {
    m_goHomeBtn->setVisible(isAttack(m_type) || m_type == MethodScout || m_type == MethodReinforce);
    // A march that is already ignored keeps its button disabled, so the request is not sent again
    // when the view is reopened.
    m_goHomeBtn->setEnabled(!enemy.hasIgnoredEnemy);
    fitButtonTitle(m_goHomeBtn, lang(m_type == MethodReinforce ? texts::sendReinforcementsHome : texts::ignoreMarch));
    if (!isAttack(m_type)) return m_adviceText->setString("");
    // The hint about a higher tower is left out once the tower reveals both the arrival and a
    // rough total. The advice on defence is shown for every attack.
    const bool tellsMuch = reveals(m_buildingId, Arrival) && reveals(m_buildingId, RoughTotal);
    m_adviceText->setString((tellsMuch ? "" : lang("client.higherTowerTells") + " ") + lang("client.whatHelpsInAnAttack"));
}

void NewEnemyInfoMoreView::sendFriendHome(const EnemyInfo& friendly) {
    std::vector<EnemyInfo>& marches = watchtower()->enemies;
    // `friendly` refers to an element of the list that is erased below, so the callback captures a
    // copy of the whole record. It needs that copy to put the march back after a failure.
    request::sendReinforcementHome(m_uid, Outcome().failed([friendly] {
        EnemyInfoController* tower = watchtower();
        // The list may have received the march again in the meantime, so it is added only if it is
        // absent.
        if (!tower->find(friendly.uid)) tower->enemies.push_back(friendly);
        post("enemy_info_list_change");
    }));
    // The distance from the start of the array is the index of the element, so `friendly` must be
    // a reference into this very vector. The erase comes last because the reference no longer
    // denotes this march afterwards.
    marches.erase(marches.begin() + (&friendly - marches.data()));
}

void NewEnemyInfoMoreView::ignore(EnemyInfo& enemy) {
    enemy.hasIgnoredEnemy = true;
    // The callback captures only a copy of the uid and searches again, because by the time of the
    // reply the list may have changed and `enemy` may no longer refer to this march.
    request::ignoreMarch(m_uid, Outcome().failed([uid = m_uid] {
        if (EnemyInfo* present = watchtower()->find(uid)) present->hasIgnoredEnemy = false;
        post("enemy_info_list_change");
    }));
}

void NewEnemyInfoMoreView::onGoHomeClick(Object*, ControlEvent) {
    // Disabling the button first keeps a second tap from sending the request twice.
    m_goHomeBtn->setEnabled(false);
    // The march may have vanished since the last frame. In that case neither request is sent.
    EnemyInfo* enemy = getEnemyInfo();
    if (enemy && m_type == MethodReinforce)
        sendFriendHome(*enemy);
    else if (enemy)
        ignore(*enemy);
    popups()->removeAllPopupView();
    popups()->openPage(WatchtowerView::create(m_buildingId));
}

}
