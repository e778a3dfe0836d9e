/*
 * Shows a popup about the throne or a trebuchet, with tabs for the war and its holder, past
 * battles and former kings, plus a dialog with the rules. showTab resets the table and asks the
 * server for what the tab needs; the answers fill m_fights or m_kings and reload the table. The
 * first tab is filled by updateWarInfo from the map or by dataBack from a notification. Both set
 * m_phase and then call showWar, which reads it and sets m_endTime for the countdown in update.
 */
#include "Classes/view/popup/world/throne/WarBuildInfoPopUpView.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/throne/FightInfoCell.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float rowWidth = 540;

const WorldViewEntry<WarBuildInfoPopUpView> s_info(
    "WarBuildInfoPopUpView",
    [] {
        // The tile is a reference into the world's own data, so opening this entry changes the
        // map: the player becomes the throne's holder and the war gets times around the present.
        WorldCityInfo& throne = world()->tileAt(ways::frontTileOf(WorldController::throneIndex));
        throne.type = ThroneSeatTile;
        throne.owner = player().name;
        throne.pic = player().pic;
        world()->updateWorldActivityTime(FIGHT_OF_KING, now() - 100, now() - 50, now() + 3600);
        return WarBuildInfoPopUpView::create(throne);
    },
    true);
const ViewEntry<WarNoticeInfoView> s_notice("WarNoticeInfoView", WarNoticeInfoView::create, true);

Node* paragraph(const std::string& text, float width) {
    constexpr float margin = 16;
    // Wraps at the row's width less both margins, so a width of 500 leaves 468. The row then takes
    // the height of the wrapped text.
    CCLabelZD* label = CCLabelZD::create(text, 22, {width - 2 * margin, 0}, TextAlign::Left, VerticalAlign::Top);
    label->setAnchorPoint(0, 0);
    label->setPositionX(margin);
    Node* row = Node::create();
    row->setContentSize(width, label->getTextSize().height);
    row->addChild(label);
    return row;
}
}

bool WarBuildInfoPopUpView::init(const WorldCityInfo& tile) {
    if (!initWithLayout("WarBuildInfo")) return false;
    // Keeps the index and not the tile, so that later refreshes read the tile's current data.
    m_index = static_cast<int>(tile.cityIndex);
    onTapBeside(m_touchNode);
    fitButtonTitle(m_infoBtn, lang(texts::throneDetails));
    fitButtonTitle(m_historyBtn, lang(texts::throneBattles));
    fitButtonTitle(m_kingRecordBtn, lang(texts::formerKings));
    // The table must exist before showTab, which stops its scrolling and reloads it.
    m_table = addTable(m_listNode, this);
    addChild(PullToLoad::create(m_table, [this] {
        // Pulling asks for more just on the kings' tab and while pages remain: with m_totalPages
        // at 3, an m_nextPage of 2 is requested and 3 is not.
        if (m_tab == Kings && m_nextPage < m_totalPages) askForKings();
    }));
    showTab(Information);
    if (player().isInSelfServer()) return true;
    // In another kingdom the battles tab is hidden, and the kings' button moves into its place.
    m_historyBtn->setVisible(false);
    m_kingRecordBtn->setPosition(m_historyBtn->getPosition());
    return true;
}

void WarBuildInfoPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleText, m_timeText, m_timeTitle, m_occupyTitle, m_noRecordText, m_allianceName, m_occupyName, m_historyBtn,
                 m_kingRecordBtn, m_infoBtn, m_picNode, m_allianceNode, m_touchNode, m_historyNode, m_infoNode, m_listNode,
                 m_allianceContainer, m_kingdomContainer, m_soldierText);
    layout.selector("onInfoClick", this, &WarBuildInfoPopUpView::onInfoClick);
    layout.selector("onHistoryClick", this, &WarBuildInfoPopUpView::onHistoryClick);
    layout.selector("onKingRecordClick", this, &WarBuildInfoPopUpView::onKingRecordClick);
    layout.selector("onCloseClick", this, &WarBuildInfoPopUpView::onCloseClick);
}

void WarBuildInfoPopUpView::onEnter() {
    PopupBaseView::onEnter();
    scheduleUpdate();
    news()->addObserver(this, &WarBuildInfoPopUpView::dataBack, "getCrossWorldDataBack");
    // updateWarInfo ignores the object that comes with the notification and reads the map again.
    news()->addObserver(this, &WarBuildInfoPopUpView::updateWarInfo, "worldMapRefresh");
}

void WarBuildInfoPopUpView::onExit() {
    // The help button in WarNoticeInfoView raises this flag; leaving either popup clears it.
    data()->isInOuterActivity = false;
    unscheduleUpdate();
    PopupBaseView::onExit();
}

void WarBuildInfoPopUpView::showTab(Tab tab) {
    m_tab = tab;
    selectTab({m_infoBtn, m_historyBtn, m_kingRecordBtn}, tab);
    m_infoNode->setVisible(tab == Information);
    m_historyNode->setVisible(tab != Information);
    m_noRecordText->setString("");
    // Battles are dropped before the table reloads and are requested anew on each visit. m_kings
    // is kept, so askServer requests former kings just while that list is empty.
    m_fights.clear();
    m_table->stopScrolling();
    m_table->reloadData();
    if (tab == Information) updateWarInfo();
    askServer();
}

void WarBuildInfoPopUpView::askServer() {
    if (m_tab == Fights) request::throneBattles(Outcome(this).granted(&WarBuildInfoPopUpView::historyDataBack));
    if (m_tab == Kings && m_kings.empty()) askForKings();
}

// The tab about the war and the current owner

void WarBuildInfoPopUpView::updateWarInfo(Object*) {
    const WorldCityInfo& tile = world()->tileAt(m_index);
    const std::optional<WorldActivityInfo> war = world()->getThroneWar();
    m_phase = world()->getThroneWarState();
    const bool isThrone = tile.type == ThroneSeatTile, isWar = m_phase == WorldActivityInfo::Begun;
    m_titleText->setString(lang(isThrone ? texts::throne : texts::trebuchet));
    // A phase of 0 or a missing owner leaves the caption empty. Otherwise a trebuchet has one
    // caption, while the throne's depends on whether the war has begun.
    m_occupyTitle->setString(!m_phase || tile.owner.empty() ? ""
                                                            : lang(!isThrone ? texts::trebuchetHeldBy
                                                                   : isWar   ? texts::throneHeldBy
                                                                             : texts::theKing));
    m_timeText->setString("");
    // Zero means no countdown. It is set before the early return, so that without a war update
    // does nothing.
    m_endTime = 0;
    if (!war) return;
    showHolder(tile.owner, tile.pic);
    // A tile without an owner skips the lookup and passes an empty icon, for which showAlliance
    // uses Allance_flay.png.
    showAlliance(tile.allianceName, tile.owner.empty() ? "" : world()->players[tile.owner].allianceIcon);
    showWar(*war);
}

void WarBuildInfoPopUpView::showWar(const WorldActivityInfo& war) {
    const bool isWar = m_phase == WorldActivityInfo::Begun;
    m_timeTitle->setString(lang(isWar ? texts::warEndsIn : texts::warBeginsIn));
    // A war with no known end shows the duration from kingParam as fixed text: end is then 0,
    // m_endTime becomes 0 and update leaves the text alone.
    m_timeText->setString(isWar && !war.end ? CC_SECTOA(data()->kingParam) : "");
    // Ignore an end time in the past, which would cause endless updates.
    const int end = isWar ? war.end : war.start;
    m_endTime = end >= world()->getTime() ? end : 0;
    // Fills in the countdown at once instead of waiting for the next scheduled update.
    update(0);
}

void WarBuildInfoPopUpView::showHolder(const std::string& name, const std::string& picture) {
    // An empty name hides the whole container, so the name and picture set below are not seen.
    m_kingdomContainer->setVisible(!name.empty());
    m_occupyName->setString(name);
    PlayerHead::showIn(m_picNode, 110, picture);
}

void WarBuildInfoPopUpView::showAlliance(const std::string& name, const std::string& icon) {
    m_allianceContainer->setVisible(!name.empty());
    m_allianceName->setString(name);
    showPictureIn(m_allianceNode, (icon.empty() ? "Allance_flay" : icon) + ".png", 64);
}

void WarBuildInfoPopUpView::dataBack(Object* answer) {
    const auto* throne = dynamic_cast<Dictionary*>(answer);
    if (!throne) return;
    const WorldActivityInfo war{throne->intForKey("opt"), throne->intForKey("st"), throne->intForKey("et")};
    // The phase comes from the times in this answer and not from the map's record of the war.
    m_phase = world()->getKingActivityState(war.open, war.start, war.end);
    m_titleText->setString(lang(world()->tileAt(m_index).type == ThroneSeatTile ? texts::warForThrone : texts::trebuchet));
    m_occupyTitle->setString(lang(texts::trebuchetHeldBy));
    m_soldierText->setString(throne->stringForKey("currSoldiers") + " / " + throne->stringForKey("maxSoldiers"));
    showHolder(throne->stringForKey("name"), throne->stringForKey("pic"));
    showAlliance(throne->stringForKey("allianceName"), throne->stringForKey("allianceIcon"));
    showWar(war);
}

void WarBuildInfoPopUpView::update(float) {
    if (!m_endTime) return;
    // Rounds up, so 0.4 seconds left shows as 1. Half a second past the end still gives 0; from a
    // full second past, the result is negative and updateWarInfo reads the war again.
    const int left = static_cast<int>(std::ceil(m_endTime - world()->getTime()));
    left < 0 ? updateWarInfo() : m_timeText->setString(CCCommonUtils::timeLeftToCountDown(left));
}

// The lists of past battles and former kings

void WarBuildInfoPopUpView::historyDataBack(Object* answer) {
    const auto* history = dynamic_cast<Dictionary*>(answer);
    // The player may have changed tabs while the request was under way, and a late answer must not
    // alter the list or message of another tab.
    if (!history || m_tab != Fights) return;
    m_fights.clear();
    for (const Dictionary* row : rowsUnder(history, "result")) m_fights.push_back(FightInfo::ofFight(row));
    // Newest first; battles with equal times keep the order of the answer.
    std::stable_sort(m_fights.begin(), m_fights.end(), [](const FightInfo& a, const FightInfo& b) { return a.time > b.time; });
    m_noRecordText->setString(m_fights.empty() ? lang(texts::noBattlesForThrone) : "");
    reloadInPlace(m_table);
}

void WarBuildInfoPopUpView::askForKings() {
    request::pastKings(m_nextPage, Outcome(this).blocking().granted(&WarBuildInfoPopUpView::kingRecordCallBack));
}

void WarBuildInfoPopUpView::kingRecordCallBack(Object* answer) {
    const auto* page = dynamic_cast<Dictionary*>(answer);
    if (!page) return;
    // Count a page only after its answer has arrived, so that a page whose request has failed is requested again.
    ++m_nextPage;
    take(page, "totalPage", m_totalPages);
    for (const Dictionary* row : rowsUnder(page, "list")) {
        const FightInfo king = FightInfo::ofKing(row);
        // The time identifies a reign, so a page that arrives twice adds no duplicates.
        if (std::none_of(m_kings.begin(), m_kings.end(), [&](const FightInfo& known) { return known.time == king.time; }))
            m_kings.push_back(king);
    }
    // Sorts the whole list again after each page, so the latest reign stays on top whatever order
    // the pages come in.
    std::stable_sort(m_kings.begin(), m_kings.end(), [](const FightInfo& a, const FightInfo& b) { return a.period > b.period; });
    // The kings are stored even if the player has left the tab, ready for the next visit. Just the
    // display is skipped.
    if (m_tab != Kings) return;
    reloadInPlace(m_table);
    m_noRecordText->setString(m_kings.empty() ? lang(texts::noKingYet) : "");
}

Size WarBuildInfoPopUpView::tableCellSizeForIndex(TableView* table, long index) {
    // A fight's height comes from laying out its text, so rows differ in height. An index past the
    // end gets an empty size, to match the null cell below.
    return index < numberOfCellsInTableView(table) ? Size(rowWidth, FightInfoCell::heightOf(rows()[index])) : Size();
}

TableViewCell* WarBuildInfoPopUpView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    // The cast holds because the cells handed to this table are the ones created below. If create
    // fails, null is passed on.
    auto* cell = static_cast<FightInfoCell*>(table->dequeueCell());
    if (!cell) cell = FightInfoCell::create();
    if (cell) cell->setData(rows()[index], static_cast<int>(index));
    return cell;
}

// The dialog with the rules of the war

bool WarNoticeInfoView::init() {
    if (!initWithLayout("WarNoticeInfo")) return false;
    onTapBeside(m_touchNode);
    m_titleLabel->setString(lang(texts::warForThrone));
    // Each paragraph is built to the width of the list's node, because that width decides its
    // height, and the rows are then stacked with a gap of 30.
    std::vector<Node*> paragraphs;
    for (const char* id : {texts::whenThroneCanBeAttacked, texts::howToWinThrone, texts::marchesSlowerNearThrone, texts::whatTheKingDoes})
        paragraphs.push_back(paragraph(lang(id), m_listNode->getContentSize().width));
    RowList* list = RowList::create(m_listNode->getContentSize());
    list->setRows(paragraphs, 30);
    m_listNode->addChild(list);
    return true;
}

void WarNoticeInfoView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_listNode, m_touchNode);
    layout.selector("onClickHelpBtn", this, &WarNoticeInfoView::onClickHelpBtn);
    layout.selector("onCloseClick", this, &WarNoticeInfoView::onCloseClick);
}

void WarNoticeInfoView::onExit() {
    data()->isInOuterActivity = false;
    PopupBaseView::onExit();
}

void WarNoticeInfoView::onClickHelpBtn(Object*, ControlEvent) {
    // Raised before the help opens, and left raised until a popup's onExit clears it.
    data()->isInOuterActivity = true;
    CCCommonUtils::showHelpShiftFAQ("45201");
}

}
