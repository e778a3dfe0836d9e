/*
 * Builds the alliance's settings menu and carries out the entry that the player taps. `init`
 * prepares an empty grid; `onEnter` then draws the flag and lists the entries, and observed
 * notices refresh both. The grid asks the view for cells by position in `m_entries`, and each cell
 * turns its entry into a title, an icon and, after a tap, a screen. The last entry asks for
 * confirmation, sends a request to leave or disband, and closes all popups once that is granted.
 */
#include "Classes/view/popup/alliance/AllianceFunView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceUnlockView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/research/AllianceDonateRankView.h"
#include "Classes/view/popup/alliance/settings/AllianceCheckView.h"
#include "Classes/view/popup/alliance/settings/UpdateAllianceInfoView.h"

namespace game {

namespace {
constexpr int cellPriority = 2, gridPriority = 3;
constexpr unsigned columns = 3;
constexpr Size cellSize{190, 150};
constexpr float flagGrowsFrom = 982, pressedScale = 1.05f;

/// Text id and icon of each menu entry, indexed by `Entry`.
const struct {
    const char *textId, *icon;
} looks[] = {{texts::allianceSettingsButton, "lianmeng_icon_shezhi1.png"},
             {texts::allianceFlag, "lianmeng_icon_shezhi2.png"},
             {texts::otherAlliances, "lianmeng_icon_shezhi3.png"},
             {texts::ourAlliancePage, "lianmeng_icon_shezhi4.png"},
             {texts::donations, ""},
             {texts::leaveNote, ""},
             {texts::blockList, "lianmeng_icon_shezhi5.png"},
             {texts::leaveAlliance, "lianmeng_icon_shezhi6.png"}};

// A leader with a member count of 0 or 1 counts as alone. The last entry's title, its question and
// its request all depend on this test.
bool leadsAlone() { return ownAlliance().rank == RANK_LEADER && ownAlliance().curMember <= 1; }

// Looks for one of the player's own marches that takes part in a rally. Marches whose uuid is
// empty or "0" don't count and can't keep the player from leaving.
bool isInRally() {
    const auto& marches = world()->marches;
    return std::any_of(marches.begin(), marches.end(), [](const auto& each) {
        const MarchInfo& march = each.second;
        return march.isOwn() && !march.uuid.empty() && march.uuid != "0" && march.isInRally();
    });
}
}

AllianceFunView* AllianceFunView::create() { return initialised(new AllianceFunView); }

bool AllianceFunView::init() {
    if (!initWithLayout("AlliancefunView")) return false;
    setShowUItype(HudPage);
    addTiledBackground(this, "tongyong_di.png");
    stretchToWindow({m_funList, m_listBg});
    m_grid = addGrid(m_funList, this);
    m_grid->setTouchPriority(gridPriority);
    RankWatch::addTo(this, [this] { showEntries(); });
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void AllianceFunView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_icon, m_funList, m_listBg); }

void AllianceFunView::followRecord(Object*) {
    refreshFlag();
    showEntries();
}

void AllianceFunView::showEntries() {
    using Cell = AllianceFunBtnCell;
    // Keeps the old list for the comparison below. The order of insertion is the order in the
    // grid. An officer with the language right gets six entries; a player below officer without it
    // gets four.
    const std::vector<int> before = std::exchange(m_entries, {});
    if (alliances()->hasRight(RIGHT_LANGUAGE)) m_entries.push_back(Cell::Settings);
    m_entries.insert(m_entries.end(), {Cell::Flag, Cell::OtherAlliances, Cell::OwnPage});
    if (ownAlliance().rank >= RANK_OFFICER) m_entries.push_back(Cell::BlockList);
    m_entries.push_back(Cell::Leave);
    // The title is compared separately, because it can change while the entries stay the same:
    // when the last other member goes, the leader's "Leave" becomes "Disband".
    const std::string titleBefore = std::exchange(m_leaveTitle, Cell::leaveTitle());
    // Reload only after a change, because reloading interrupts a tap on one of the buttons.
    if (m_entries != before || m_leaveTitle != titleBefore) m_grid->reloadData();
}

void AllianceFunView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::manageAlliance));
    followRecord();
    for (const char* change : {"msg_change_alliance_icon", "alliance_get_notify_count"})
        news()->addObserver(this, &AllianceFunView::followRecord, change);
}

void AllianceFunView::askServer() { request::allianceState(); }

void AllianceFunView::refreshFlag() {
    // An unchanged flag stays, because `addTo` would replace it with a new one and start its
    // effects afresh.
    if (m_shownFlag == ownAlliance().getAllianceIcon()) return;
    m_shownFlag = ownAlliance().getAllianceIcon();
    AllianceFlagPar::addTo(m_icon, m_shownFlag, flagGrowsFrom);
}

TableViewCell* AllianceFunView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // Rows are declared as full ones, so with four entries the indexes 4 and 5 have no entry; such
    // places stay empty.
    if (index >= m_entries.size()) return nullptr;
    // A cell handed back for reuse needs only new data. If there is none, the cast gives null and
    // a new cell is created.
    auto* cell = dynamic_cast<AllianceFunBtnCell*>(table->dequeueGrid());
    if (!cell) return AllianceFunBtnCell::create(m_entries[index], m_funList);
    cell->setData(m_entries[index]);
    return cell;
}

unsigned AllianceFunView::numberOfCellsInTableView(CCMultiColTableView*) {
    // Rounds up to whole rows of three: four entries give (4 + 3 - 1) / 3 = 2 rows, three would
    // give 5 / 3 = 1.
    return (static_cast<unsigned>(m_entries.size()) + columns - 1) / columns;
}

unsigned AllianceFunView::numberOfGridsInCell(CCMultiColTableView*) { return columns; }

Size AllianceFunView::gridSizeForTable(CCMultiColTableView*) { return cellSize; }

AllianceFunBtnCell* AllianceFunBtnCell::create(int entry, Node* list) { return initialised(new AllianceFunBtnCell, entry, list); }

bool AllianceFunBtnCell::init(int entry, Node* list) {
    if (!CCBLoadFile("AllianceFunBtnCell", this, this)) return false;
    m_list = list;
    setContentSize(cellSize);
    setData(entry);
    return true;
}

void AllianceFunBtnCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nodeClick1, m_btnNode1, m_nameText1); }

void AllianceFunBtnCell::setData(int entry) {
    constexpr float iconSize = 76, fontSize = 20, textWidth = 166;
    m_entry = entry;
    m_nameText1->setFittingString(entry == Leave ? leaveTitle() : lang(looks[entry].textId), fontSize, {textWidth, 0});
    m_btnNode1->removeAllChildren();
    m_btnNode1->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(looks[entry].icon), iconSize, true));
}

void AllianceFunBtnCell::onEnter() {
    TableViewCell::onEnter();
    // The cell's priority is the lower number, so it sees a touch before the grid. With false, the
    // touch isn't swallowed, and the grid can still scroll when a drag begins on a button.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, cellPriority, false);
}

void AllianceFunBtnCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    TableViewCell::onExit();
}

// A button that is partly scrolled out of the list reacts only where it lies inside the list.
bool AllianceFunBtnCell::isHit(const Touch* touch) const { return isTouchInside(m_nodeClick1, touch) && isTouchInside(m_list, touch); }

bool AllianceFunBtnCell::ccTouchBegan(Touch* touch) {
    // After a refusal, the dispatcher sends this cell no further events of the touch, so nothing
    // would restore a button enlarged before this test.
    if (!isHit(touch)) return false;
    m_btnNode1->setScale(pressedScale);
    return true;
}

void AllianceFunBtnCell::ccTouchCancelled(Touch*) { m_btnNode1->setScale(1); }

void AllianceFunBtnCell::ccTouchEnded(Touch* touch) {
    // Comes before the checks, so the button shrinks back even if the finger has left it.
    m_btnNode1->setScale(1);
    if (!isHit(touch) || !isTap(touch)) return;
    playTapSound();
    act();
}

void AllianceFunBtnCell::act() {
    switch (m_entry) {
        case Settings: return allianceScreens::open(UpdateAllianceInfoView::create(-1));
        case Flag: popups()->addPopupView(AllianceCheckView::create(), true); break;
        case OtherAlliances: return allianceScreens::open(JoinAllianceView::create(11));
        case OwnPage: return allianceScreens::open(CheckAllianceInfoView::create(&ownAlliance()));
        case Donations: return allianceScreens::open(AllianceDonateRankView::create(0));
        case Board: return allianceScreens::openBoard(ownAlliance().uid);
        case BlockList:
            // The rank is tested again because it can drop between the last build of the list and
            // the tap.
            if (ownAlliance().rank >= RANK_OFFICER) allianceScreens::open(AllianceUnlockView::create());
            return;
        default: return askToLeave();
    }
}

// Leaving or disbanding the alliance

std::string AllianceFunBtnCell::leaveTitle() { return lang(leadsAlone() ? texts::disband : looks[Leave].textId); }

void AllianceFunBtnCell::askToLeave() {
    // A leader with other members is turned away here, so past this line a leader is alone and
    // disbands, while everybody else leaves. With 5 members the leader gets the hint, with 1 the
    // question.
    if (ownAlliance().rank == RANK_LEADER && !leadsAlone()) return flyHintById(texts::transferLeadershipFirst);
    if (isInRally()) return flyHintById(texts::cannotLeaveDuringRally);
    // The request and the question below hang on the same test, so they match. The handlers are
    // static and need no cell, so they don't depend on this button still existing when the player
    // answers.
    Callback* yes = Callback::create(leadsAlone() ? &jieXianAlliance : &sendChatFirst);
    YesNoDialog::showVariableTitle(lang(leadsAlone() ? texts::askToDisbandAlliance : texts::askToLeaveAlliance), yes, lang(texts::ok));
}

void AllianceFunBtnCell::sendChatFirst(Object*) { exitAlliance(nullptr); }

void AllianceFunBtnCell::exitAlliance(Object*) {
    const PlayerInfo& player = data()->playerInfo;
    // The player may have lost the alliance while the question was open; then there is nothing to
    // leave.
    if (!player.isInAlliance()) return;
    request::leaveAlliance(player.getAllianceId(), player.uid, Outcome().granted(&leavelSuccess));
}

void AllianceFunBtnCell::jieXianAlliance(Object*) {
    const PlayerInfo& player = data()->playerInfo;
    request::disbandAlliance(player.getAllianceId(), player.uid, Outcome().granted(&leavelSuccess));
}

/// Called when the player has left or disbanded the alliance. The alliance's record and chat have already been cleared.
void AllianceFunBtnCell::leavelSuccess(Object*) {
    popups()->removeAllPopupView();
    ChatServiceLumo::resetPlayerIsInAlliance();
    defaults()->setStringForKey("alliance_member_btn_status", "");
}

}
