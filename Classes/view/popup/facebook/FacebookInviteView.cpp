/*
 * Lets the player tick friends in a grid and sends them requests in batches. The page keeps the
 * whole list in m_srcData and the current batch in m_shown; the tick is stored in the friend's own
 * record, which page and cell share, so a tap in a cell changes what the page later sends. A cell
 * announces the tap by a notification, and the page then updates its select button. Sending puts
 * the ticked ids into m_sent; when the network's answer arrives, a successful request moves them
 * into m_invited and the next batch leaves them out.
 */
#include "Classes/view/popup/facebook/FacebookInviteView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ParticleFireAni.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/DataRecordCommand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/facebook/friendViews.h"

namespace game {

namespace {
const ViewEntry<FacebookInviteView> s_entry("FacebookInviteView", [] {
    Array* friends = Array::create();
    for (const char* name : {"Anna", "Dan", "Bartholomew", "Mira", "Jonas", "Elif", "Tomoko"})
        friends->addObject(rowOf({{"id", name}, {"name", name}}));
    return FacebookInviteView::create(friends, "0");
});

// Limits m_shown, and with it a request, because onSendClick collects ids from m_shown alone.
constexpr std::size_t batchSize = 50;
constexpr int requestSent = 1, invitationRecord = 18;

bool isTicked(const Dictionary* record) { return record->boolForKey("flag"); }

void tick(Dictionary* record, bool ticked) { fill(record, {{"flag", ticked}}); }

/// Opens the network's dialog with a call for help. Unused in the game.
void callForHelp() {
    constexpr const char* lastCall = "facebookCallForHelpTime";
    if (!FBUtilies::fbIsLogin()) return log::info("fb facebook not login");
    const auto found = data()->fbShares.find("call_for_help");
    if (found == data()->fbShares.end()) return log::info("fb have not call_for_help object");
    if (!found->second) return log::info("fb dict null");
    const Dictionary* share = found->second.get();
    UserDefaults* settings = defaults();
    const double last = settings->getDoubleForKey(lastCall), limit = share->doubleForKey("Limit");
    const std::string permission = share->stringForKey("permissions");
    // Due if no call has been recorded yet or the limit has passed since the last one: with a last
    // call at 1000 and a limit of 600, from 1600 on.
    const bool isDue = last <= 0 || now() >= last + limit, isGranted = FBUtilies::fbHasGranted(permission);
    if (share->intForKey("ON") != 1 || !isDue || !isGranted)
        return log::info("fb time or on key error on=%d limit=%f permission=%s flag=%d lastTime=%f ctime=%f", share->intForKey("ON"), limit,
                         permission.c_str(), isGranted, last, static_cast<double>(now()));
    // Stored before the dialog opens, so a call that the player cancels there also starts the
    // limit again.
    settings->setStringForKey(lastCall, std::to_string(now()));
    settings->flush();
    const auto worded = [share](const char* key) { return lang(share->stringForKey(key), socialNetwork::ownName()); };
    FBUtilies::fbPublishFeedDialog(worded("name"), worded("caption"), worded("linkDescription"), share->stringForKey("link"),
                                   share->stringForKey("pictureUrl"), 1, share->stringForKey("ref"));
    log::info("fb ask for help push ");
}
}

FriendPicCell* FriendPicCell::create() { return initialised(new FriendPicCell); }

bool FriendPicCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("FriendPicCell", this, this)) return false;
    TapArea::addTo(m_clickNode, [this] { toggle(); });
    return true;
}

// Keeps the record itself, so that toggle changes the dictionary that the page holds in m_shown.
// The scale of 1.7 bounds the default portrait to 50 * 1.7 = 85 units.
void FriendPicCell::setData(Dictionary* record) {
    m_friend = record;
    showFriendHead(m_head, record->stringForKey("picture"), 1.7f);
    m_selectNode->setVisible(isTicked(record));
    m_nameTxt->setString(shortened(record->stringForKey("name"), 9, 8));
}

void FriendPicCell::toggle() {
    tick(m_friend, !isTicked(m_friend));
    m_selectNode->setVisible(isTicked(m_friend));
    post("MFB_invite_cell_click");
}

void FriendPicCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_head, m_selectNode, m_nameTxt, m_clickNode); }

FacebookInviteView* FacebookInviteView::create(Array* friends, const std::string& type) {
    return initialised(new FacebookInviteView, friends, type);
}

bool FacebookInviteView::init(Array* friends, const std::string& type) {
    if (!initWithLayout("InviteFriends")) return false;
    m_type = type;
    stretchToWindow({m_viewBg, m_listContainer}, {m_bottomNode});
    onTapBeside(m_viewBg);
    CCCommonUtils::setButtonTitle(m_sendBtn, caption());
    CCCommonUtils::setButtonTitle(m_searchBtn, lang(texts::searchFriends));
    m_tip->setString(lang(texts::nobodyToInvite));
    setUpSearchBox(m_searchBox);
    m_fireNode1->addChild(ParticleFireAni::create());
    m_fireNode2->addChild(ParticleFireAni::create());
    // Stops at the first index without a dictionary, and a null list leaves the page empty with
    // m_tip showing. Each record starts unticked, whatever flag it brought along.
    for (long i = 0; friends && friends->dictAt(i); ++i) {
        m_srcData.emplace_back(friends->dictAt(i));
        tick(m_srcData.back(), false);
    }
    log::info("m_srcData=%d", static_cast<int>(m_srcData.size()));
    // Both functions read m_shown when the grid calls them, so a change to m_shown needs a reload
    // afterwards. A full batch of 50 in five columns takes ten rows.
    m_grid = CellList::addTo<FriendPicCell>(
        m_listContainer, {120, 145}, [this] { return m_shown.size(); }, [this](auto* cell, int index) { cell->setData(m_shown[index]); });
    m_grid->setColumns(5);
    showNextBatch();
    return true;
}

void FacebookInviteView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(caption());
    news()->addObserver(this, &FacebookInviteView::onRequestResult, "MFBRequestResult");
    news()->addObserver(this, &FacebookInviteView::showSelection, "MFB_invite_cell_click");
}

void FacebookInviteView::onExit() {
    data()->isInOuterActivity = false;
    LayoutPopup::onExit();
    // Keep observing the result of the invitations, which may arrive while the page is covered.
    news()->addObserver(this, &FacebookInviteView::onRequestResult, "MFBRequestResult");
}

std::string FacebookInviteView::caption() const { return lang(m_type == "0" ? texts::inviteFriends : texts::askFriendsForHelp); }

void FacebookInviteView::showBatch(const std::function<bool(const Dictionary*)>& belongs) {
    // Unticks the old batch before the new one is chosen: a record may be in both, and this loop
    // would otherwise clear its new tick. Records outside m_shown thus stay unticked.
    for (const auto& record : m_shown) tick(record, false);
    m_shown.clear();
    for (const auto& record : m_srcData) {
        if (m_shown.size() == batchSize || !belongs(record)) continue;
        tick(record, true);
        m_shown.push_back(record);
    }
    m_tip->setVisible(m_shown.empty());
    m_grid->reload();
    showSelection(nullptr);
}

// With 120 friends, the first batch is 1 to 50. If 5 of them are unticked and the other 45
// invited, the next batch has those 5 and friends 51 to 95, all ticked again.
void FacebookInviteView::showNextBatch() {
    showBatch([this](const Dictionary* record) { return !m_invited.count(record->stringForKey("id")); });
}

bool FacebookInviteView::isAnyTicked() const { return std::any_of(m_shown.begin(), m_shown.end(), &isTicked); }

void FacebookInviteView::showSelection(Object*) {
    CCCommonUtils::setButtonSprite(m_selectBtn, isAnyTicked() ? "mail_red_btn.png" : "btn_green3.png");
    CCCommonUtils::setButtonTitle(m_selectBtn, lang(isAnyTicked() ? texts::selectNone : texts::selectAll));
}

// The choice is made before the loop, which changes what isAnyTicked returns. With 3 of 50 ticked,
// the first press clears all and the second ticks all 50.
void FacebookInviteView::onSellectClick(Object*, ControlEvent) {
    const bool ticks = !isAnyTicked();
    for (const auto& record : m_shown) tick(record, ticks);
    m_grid->reloadInPlace();
    showSelection(nullptr);
}

// Searches the whole list and not just the batch, and doesn't consult m_invited, so friends
// already invited can turn up again. An empty search text matches each friend with a name.
void FacebookInviteView::onSearchClick(Object*, ControlEvent) {
    showBatch([this](const Dictionary* record) { return isFoundBy(record->stringForKey("name"), m_searchBox->getText()); });
}

// m_sent has to be filled before the request goes out, because afterRequest takes from it the ids
// to mark as invited. With nothing ticked, an empty list is sent and afterRequest ignores the
// answer.
void FacebookInviteView::onSendClick(Object*, ControlEvent) {
    m_sent = Array::create();
    for (const auto& record : m_shown)
        if (isTicked(record)) m_sent->addObject(String::create(record->stringForKey("id")));
    data()->isInOuterActivity = true;
    FBUtilies::postFBSelectedFriendList(m_sent, lang(texts::myLordLevelledUp), m_type);
    const PlayerInfo& player = data()->playerInfo;
    FBUtilies::appEventShareLog(std::to_string(player.serverId), player.level, buildings()->getMainCityLv(), texts::myLordLevelledUp);
    if (m_type == "2") callForHelp();
}

void FacebookInviteView::onRequestResult(Object*) { scheduleOnce(&FacebookInviteView::afterRequest, 0.2f); }

void FacebookInviteView::afterRequest(float) {
    // Takes the list out of m_sent first, so that a request that failed is dropped too. Its
    // friends are not added to m_invited, and the batch keeps its ticks.
    const CCSafeObject<Array> sent = std::move(m_sent);
    if (!sent || !sent->count() || defaults()->getIntegerForKey("FB_RequestResult") != requestSent) return;
    flyHintById(texts::friendsWillBeNotified);
    for (unsigned i = 0; i < sent->count(); ++i) m_invited.insert(sent->stringAt(i));
    Array* count = Array::create();
    count->addObject(Integer::create(static_cast<int>(sent->count())));
    (new DataRecordCommand(invitationRecord, count))->sendAndRelease();
    showNextBatch();
}

void FacebookInviteView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_searchBox, m_searchBtn, m_listContainer, m_tip, m_bottomNode, m_fireNode1, m_fireNode2, m_selectBtn,
                 m_sendBtn);
    layout.selector("onSearchClick", this, &FacebookInviteView::onSearchClick);
    layout.selector("onSellectClick", this, &FacebookInviteView::onSellectClick);
    layout.selector("onSendClick", this, &FacebookInviteView::onSendClick);
}

}
