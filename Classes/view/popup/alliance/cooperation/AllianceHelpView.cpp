/*
 * Lists the requests for help in the player's alliance and lets the player help one ally or all of
 * them. The server's rows become `AllianceHelp` records in `m_requests`, which messages then add
 * to, update or shorten, and `showList` redraws the table after each change. The player's own
 * requests always stand before those of others; `add` keeps this order and the button to help all
 * relies on it. A tap on a row sends a request and reports back by message, so the page and its
 * rows need no pointers to each other.
 */
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"

#include <algorithm>
#include <set>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"

namespace game {

namespace {
// `helped` is posted with a request's id to remove that request, or without an object just to
// redraw the rows.
constexpr const char *countChanged = "msg_alliance_help_num_change", *helped = "msg_update_alliance_help_data";
/// Ids of the requests for which the server has not confirmed the player's help yet. Shared by all rows, because rows
/// are rebuilt and reused.
std::set<std::string> s_beingHelped;
enum Job { Construction = 0, Healing = 6, Research = 9, Forging = 11 };

// A type that is not in `Job` gives a plain text with its number, such as "type3".
std::string describe(const AllianceHelp& request) {
    switch (request.allianceHelpType) {
        case Construction: return lang(texts::helpMeBuild, CC_ITOA(request.level), request.buildingName);
        case Research:
        case Forging: return lang(texts::helpMeWithItem, request.buildingName);
        case Healing: return lang(texts::helpMeHealWounded);
        default: return "type" + CC_ITOA(request.allianceHelpType);
    }
}
}

AllianceHelp AllianceHelp::of(const Dictionary* row) {
    // Rows of the full list and rows of single news name the same values differently. The list's
    // key wins if the row has it; otherwise the other key is read.
    const auto either = [row](const char* ofList, const char* ofNews) { return row->stringForKey(row->has(ofList) ? ofList : ofNews); };
    AllianceHelp request;
    take(row, "helpId", request.helpId);
    take(row, "senderId", request.senderId);
    take(row, "allianceId", request.allianceId);
    take(row, "pic", request.pic);
    take(row, "picVer", request.picVer);
    take(row, "level", request.level);
    request.queueId = either("queueID", "queueId");
    request.name = either("name", "helpName");
    request.currentHelp = text::toInt(either("nowcount", "nowCount"));
    request.amount = text::toInt(either("maxcount", "maxCount"));
    request.allianceHelpType = text::toInt(either("qType", "type"));
    // Needs the type read just above: it decides whether the name comes from the building's type
    // or from `itemId`.
    const bool isConstruction = request.allianceHelpType == Construction;
    request.buildingName = CCCommonUtils::getNameById(isConstruction ? either("bldType", "buildType") : row->stringForKey("itemId"));
    request.isOfOther = !cooperation::isPlayer(request.senderId);
    return request;
}

AllianceHelpView* AllianceHelpView::create(bool) { return initialised(new AllianceHelpView); }

bool AllianceHelpView::init() {
    if (!load("AllianceHelpViewNew")) return false;
    fitButtonTitle(m_helpAll, lang(texts::helpAll));
    // Stays disabled, and the tip below stays hidden, until `showList` knows the requests.
    // Otherwise the page would claim that nobody needs help before the server has answered.
    m_helpAll->setEnabled(false);
    m_tipTxt->setString(lang(texts::nobodyNeedsHelp));
    m_tipTxt->setVisible(false);
    m_bottomNode->setVisible(requireAlliance(texts::alliesShortenJobs));
    // Taken out of the page because `onEnter` puts it into the HUD. `m_sanjiaoNode` must keep the
    // node alive in between.
    m_sanjiaoNode->removeFromParent();
    m_sanjiaoNode->setPositionY(m_sanjiaoNode->getPositionY() + getExtendHeight());
    setCleanFunction([] { post("msg_popup_remove", String::create("3")); });
    schedule(&AllianceHelpView::dropEndedJobs, 1);
    return true;
}

void AllianceHelpView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_tipTxt, m_helpAll, m_sanjiaoNode);
    layout.selector("onClickHellpAll", this, &AllianceHelpView::onClickHellpAll);
}

/// Reloads the list each time the page appears, because a covered page receives no updates.
void AllianceHelpView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::allianceHelp), HudPlainPage);
    // Without an alliance the page has its title but neither observes messages nor asks for a
    // list.
    if (!data()->playerInfo.isInAlliance()) return;
    constexpr int aboveTitle = 100000;
    if (UIComponent::exists()) hud()->addChild(m_sanjiaoNode, aboveTitle);
    // The observers are in place before the request goes out, so no answer can arrive ahead of
    // them.
    news()->addObserver(this, &AllianceHelpView::dealUpdateDisplayHelp, "msg.get.displayhelp");
    news()->addObserver(this, &AllianceHelpView::removeOneHelp, helped);
    news()->addObserver(this, &AllianceHelpView::addOneHelp, "msg_alliance_new_help");
    news()->addObserver(this, &AllianceHelpView::updateHelpData, "msg_alliance_help_one_num");
    askServer();
}

void AllianceHelpView::askServer() {
    if (data()->playerInfo.isInAlliance()) request::helpRequests(Outcome().spinnerOver(m_infoList));
}

void AllianceHelpView::onExit() {
    // The node is a child of the HUD at this point, so it would stay on the screen after the page
    // has gone.
    m_sanjiaoNode->removeFromParent();
    AllianceListPage::onExit();
}

// Replaces the whole list. An object that is not an array leaves the old list as it is.
void AllianceHelpView::dealUpdateDisplayHelp(Object* object) {
    const auto* rows = dynamic_cast<Array*>(object);
    if (!rows || !data()->playerInfo.isInAlliance()) return;
    m_requests.clear();
    for (unsigned i = 0; i < rows->count(); ++i) add(AllianceHelp::of(rows->dictAt(i)));
    showList();
}

void AllianceHelpView::addOneHelp(Object* row) {
    const AllianceHelp request = AllianceHelp::of(CCCommonUtils::castDict(row));
    // A request that is already listed is not added twice, and its old record stays unchanged.
    if (find(request.helpId) == m_requests.end()) add(request);
    showList();
}

// Also runs when `helped` comes without an id: then nothing is removed, but the redraw enables the
// buttons again whose requests are over. The player's own requests are never removed here.
void AllianceHelpView::removeOneHelp(Object* helpId) {
    const auto* id = dynamic_cast<String*>(helpId);
    if (const auto request = find(id ? id->getCString() : ""); request != m_requests.end() && request->isOfOther) m_requests.erase(request);
    showList();
}

/// Removes the player's requests whose jobs have ended. The server sends no push about them.
void AllianceHelpView::dropEndedJobs(float) {
    const auto hasEnded = [](const AllianceHelp& request) {
        // Requests of others never count as ended here, and neither does an own request whose
        // queue is not found. An own job ends when its queue is free or its time has come: with
        // `updateTime` 1000 it is dropped from 1000 on.
        const QueueInfo* queue = request.isOfOther ? nullptr : queues()->find(queues()->getQueueQidByUuid(request.queueId));
        return queue && (queue->isFree() || queue->updateTime <= now());
    };
    // `remove_if` keeps the order of the remaining requests, so the player's own still come first.
    const auto ended = std::remove_if(m_requests.begin(), m_requests.end(), hasEnded);
    // This runs every second, so the table is reloaded only if something was dropped.
    if (ended == m_requests.end()) return;
    m_requests.erase(ended, m_requests.end());
    showList();
}

void AllianceHelpView::updateHelpData(Object* object) {
    const Dictionary* row = CCCommonUtils::castDict(object);
    if (!row->has("helpId")) return;
    if (const auto request = find(row->stringForKey("helpId")); request != m_requests.end()) {
        request->currentHelp = row->intForKey("nowCount");
        // A request of an ally leaves the list once it is full, for example at 10 of 10. The
        // player's own stays, so that its full count can be seen until the job ends.
        if (request->isOfOther && request->currentHelp >= request->amount) m_requests.erase(request);
    }
    showList();
    post(countChanged);
}

void AllianceHelpView::onClickHellpAll(Object*, ControlEvent) {
    if (m_requests.empty()) return;
    // Works only because the requests of others form the end of the list. With 2 own requests and
    // 3 of others, this points to index 2.
    const auto firstOfOthers = m_requests.end() - countOfOthers();
    // The copies must be made before the erase, because `putBack` needs them if the request fails.
    const std::vector<AllianceHelp> helped(firstOfOthers, m_requests.end());
    m_requests.erase(firstOfOthers, m_requests.end());
    // The list may have been reloaded before the failure is known, so requests that are already
    // back are skipped.
    const auto putBack = [this, helped] {
        for (const AllianceHelp& request : helped)
            if (find(request.helpId) == m_requests.end()) add(request);
        showList();
    };
    alliances()->sendHelpAllToServer(Outcome(this).failed(putBack));
    showList();
}

// Own requests go to the front, others to the end. Adding A and C of allies and B and D of the
// player in the order A, B, C, D gives D, B, A, C.
void AllianceHelpView::add(const AllianceHelp& request) {
    m_requests.insert(request.isOfOther ? m_requests.end() : m_requests.begin(), request);
}

// Returns `end()` if no request has this id. The iterator is invalid after the next insertion or
// removal.
std::vector<AllianceHelp>::iterator AllianceHelpView::find(const std::string& helpId) {
    return std::find_if(m_requests.begin(), m_requests.end(), [&](const AllianceHelp& request) { return request.helpId == helpId; });
}

int AllianceHelpView::countOfOthers() const {
    return static_cast<int>(std::count_if(m_requests.begin(), m_requests.end(), [](const AllianceHelp& each) { return each.isOfOther; }));
}

void AllianceHelpView::showList() {
    // Accept quick taps although the rows move after each one: the player can then help one ally after the other.
    reloadInPlace(m_table, QuickTap::TheSame);
    m_tipTxt->setVisible(m_requests.empty());
    m_helpAll->setEnabled(countOfOthers() > 0);
}

TableViewCell* AllianceHelpView::tableCellAtIndex(TableView*, long index) { return rowWith<AllianceHelpViewCell>(m_requests[index]); }

AllianceHelpViewCell* AllianceHelpViewCell::create(const AllianceHelp& request) { return initialised(new AllianceHelpViewCell, request); }

bool AllianceHelpViewCell::init(const AllianceHelp& request) {
    if (!CCBLoadFile("AllianceHelpViewCellNew", this, this)) return false;
    fitButtonTitle(m_helpBtn, lang(texts::helpAlly));
    // The full width is read from the layout once, before `setData` first calls `showProgress`,
    // which takes it together with the fraction.
    m_barWidth = m_progress->getContentSize().width;
    setData(request);
    return true;
}

void AllianceHelpViewCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_descTxt, m_progressTxt, m_picNode, m_progress, m_bg, m_helpBtn);
    layout.selector("onHelpClick", this, &AllianceHelpViewCell::onHelpClick);
}

// Rows are reused for other requests, so this sets everything that depends on the request,
// including both states of the button.
void AllianceHelpViewCell::setData(const AllianceHelp& request) {
    m_request = request;
    m_descTxt->setFittingString(describe(request), 20, {380, 0});
    PlayerHead::showIn(m_picNode, 100, request.pic, request.senderId, request.picVer);
    m_nameLabel->setString(request.name);
    m_nameLabel->setColor(request.isOfOther ? Color3{38, 192, 220} : Color3{255, 255, 255});
    m_progressTxt->setString(lang("client.helpsGiven", CC_ITOA(request.currentHelp), CC_ITOA(request.amount)));
    cooperation::showProgress(m_progress, m_barWidth, fractionOf(request.currentHelp, request.amount));
    m_bg->setSpriteFrame(CCLoadSprite::loadResource(request.isOfOther ? "tongyong_toumingdi_02.png" : "tongyong_toumingdi_01.png"));
    m_helpBtn->setVisible(request.isOfOther);
    // The shared set keeps the button disabled even if the list was reloaded and another row now
    // shows the request.
    m_helpBtn->setEnabled(!s_beingHelped.count(request.helpId));
}

void AllianceHelpViewCell::onHelpClick(Object*, ControlEvent) {
    // The callbacks hold a copy of the id and not the row, because `setData` may have given the
    // row another request before the answer comes.
    const std::string id = m_request.helpId;
    // Notify all rows when the server has answered: another row may show the request by then, and must enable its button.
    const auto over = [id] {
        // The id must leave the set before the message goes out, because the redraw reads the set
        // to enable the button.
        s_beingHelped.erase(id);
        post(helped);
    };
    // Sends the id along, so that `removeOneHelp` takes the request off the list. After a failure
    // this is not posted, and the request stays.
    const auto granted = [id] { post(helped, String::create(id)); };
    s_beingHelped.insert(id);
    m_helpBtn->setEnabled(false);
    request::help(text::toInt(id), m_request.senderId, Outcome().releasing(over).granted(granted));
}

}
