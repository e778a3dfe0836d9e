/*
 * Shows players in a two-column grid, so that one can be chosen for the purpose stored in init.
 * loadFirst picks the source: numbered pages of players to invite, or the complete member list of
 * the player's alliance. Searching and scrolling lead back to loadFirst or on to requestPage. Both
 * kinds of answer end in append, which filters new entries into m_players and calls refresh to
 * redraw the grid, the tip and the background. m_searchKey is sent with page requests, but filters
 * locally when the page is for a mail or gift pack.
 */
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"

#include <boost/algorithm/string/predicate.hpp>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/command/world/MapCommands.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/net/NetResult.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"

namespace game {

namespace {
// pageSize must match a full answer to a page request: updateData takes a shorter list for the
// last page, and callMore derives the next page number from it.
constexpr int listPriority = 1, pageSize = 8;

// Falls back to English when the player has no alliance or the alliance has set no language.
int searchLanguage() {
    const bool hasOne = data()->playerInfo.isInAlliance() && !ownAlliance().language.empty();
    return CCCommonUtils::getLanguageMark(hasOne ? ownAlliance().language : "en");
}

// Opened through this entry, the page gets office 0 and mode 0, which is PickPurpose::Invite.
const ViewEntry<AllianceInviteView> s_entry("AllianceInviteView", [] { return AllianceInviteView::create(0, 0, "", ""); });
}

AllianceInviteView* AllianceInviteView::create(int officeId, int mode, const std::string& giftId, const std::string& giftNameId) {
    return initialised(new AllianceInviteView, PickPurpose{officeId, mode, giftId, giftNameId});
}

bool AllianceInviteView::init(const PickPurpose& purpose) {
    if (!initWithLayout("AllianceInviteView")) return false;
    // caption, isGift and the tiles made in gridAtIndex read the purpose, so it has to be stored
    // before the steps below.
    m_purpose = purpose;
    stretchToWindow({m_infoList, m_mainQuestBg});
    m_table = addGrid(m_infoList, this);
    m_table->setTouchPriority(listPriority);
    addChild(PullToLoad::create(m_table, [this] { callMore(); }));
    m_searchBox = allianceWidgets::addEditBox(m_searchNode, {520, 44}, "duihua_shurukuang.png", 20);
    fitButtonTitle(onInviteBtn, lang(texts::recruitMembers));
    m_goldTxt->setString(CC_CMDITOA(data()->inviteCost));
    m_titleTxt->setString(caption());
    m_titleTxt->setMaxScaleXByWidth(300);
    if (isGift()) PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void AllianceInviteView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_mainQuestBg, m_searchNode, m_waitNode, m_titleTxt, m_tipTxt, m_goldTxt, onInviteBtn);
    layout.selector("onSearchClick", this, &AllianceInviteView::onSearchClick);
    layout.selector("onInviteClick", this, &AllianceInviteView::onInviteClick);
}

std::string AllianceInviteView::caption() const {
    switch (m_purpose.mode) {
        case PickPurpose::KingsPresent: return lang(texts::giveNamedGift, lang(m_purpose.giftNameId));
        case PickPurpose::MailRecipient: return lang(texts::chooseMailRecipient);
        case PickPurpose::GiftPack: return lang(texts::askToChooseGiftRecipient);
        // Modes Invite and Office both end here, and officeId alone decides: mode Office with
        // office 0 still shows the invitation title.
        default:
            return m_purpose.officeId ? lang(texts::appointMember) + ": " + CCCommonUtils::getNameById(CC_ITOA(m_purpose.officeId))
                                      : lang(texts::invite);
    }
}

void AllianceInviteView::onEnter() {
    PopupBaseView::onEnter();
    showTitle(caption(), HudPage);
    news()->addObserver(this, &AllianceInviteView::removeOneData, "msg_remove_one_invite_data");
    news()->addObserver(this, &AllianceInviteView::refresh, "msg_refresh_invite_data");
    news()->addObserver(this, &AllianceInviteView::offerRecruitmentNotice, "alliance_click_invite_top_button");
    askServer();
}

void AllianceInviteView::setBackTo(int panel) {
    m_backTo = panel;
    if (panel >= 1) setWayBack([panel] { LuaController::backToExchange(panel); });
}

// Requests for the list of players

void AllianceInviteView::askServer() {
    // Returning to a loaded page keeps the list and any search results. Mail and gift pages load
    // again each time, and so does a king's choice without a search key.
    if (!m_isLoaded || isGift() || (isKingsChoice() && m_searchKey.empty())) loadFirst();
}

void AllianceInviteView::loadFirst() {
    if (!isKingsChoice() && !isGift()) return requestPage(1, false);
    // Without an alliance there are no members to request, so only the empty-list text appears.
    // m_isLoaded stays false, and the next askServer tries again.
    if (!data()->playerInfo.isInAlliance()) return refresh();
    request::allianceMembers(data()->playerInfo.getAllianceId(), Outcome(this).granted(&AllianceInviteView::getAllianceMemberData));
}

void AllianceInviteView::onSearchClick(Object*, ControlEvent) {
    m_searchKey = m_searchBox->getText();
    // Mail and gift pages fetch the members again, because append dropped those that did not match
    // the previous key. A king's choice searches the whole kingdom, although its first list holds
    // only alliance members.
    isGift() ? loadFirst() : requestPage(1, isKingsChoice());
}

void AllianceInviteView::callMore() {
    // For mails and gift packs, the page lists only members of the player's alliance. The first answer contains all of them, so there are
    // no further pages.
    if (isGift()) return;
    const int count = static_cast<int>(m_players.size());
    if (!isKingsChoice() && m_isLastPage) return;
    // Rounds up to the pages already shown, then adds one: 8 players give 15 / 8 + 1 = 2, and 9
    // give 16 / 8 + 1 = 3. An empty list gives page 1.
    requestPage((count + pageSize - 1) / pageSize + 1, isKingsChoice());
}

void AllianceInviteView::requestPage(int page, bool inWholeKingdom) {
    // The page number travels with the callback, because updateData must know whether the answer
    // starts a new list or extends the present one.
    const Outcome answered = Outcome(this).blocking(m_waitNode).granted([this, page](Object* answer) { updateData(answer, page); });
    if (!inWholeKingdom) return request::playersToInvite(m_searchKey, searchLanguage(), page, answered);
    (new WorldSearchUserCommand(m_searchKey, page))->sendAndRelease(answered);
}

void AllianceInviteView::updateData(Object* object, int page) {
    // The players may arrive inside a NetResult, as a dictionary with a "list" entry or as a bare
    // array.
    if (const auto* result = dynamic_cast<NetResult*>(object)) object = result->getData();
    const auto* answer = dynamic_cast<Dictionary*>(object);
    if (page == 1) m_players.clear();
    const Array* list = answer ? answer->arrayForKey("list") : dynamic_cast<Array*>(object);
    // Counts the raw answer, before append drops duplicates, so a full page of 8 with repeated
    // players does not end the paging. A missing list does end it.
    m_isLastPage = !list || list->count() < pageSize;
    append(list);
}

void AllianceInviteView::getAllianceMemberData(Object* object) {
    const auto* answer = dynamic_cast<Dictionary*>(object);
    if (!answer) return;
    // The answer holds all members, so it replaces the list instead of extending it.
    m_players.clear();
    append(answer->arrayForKey("list"));
}

// List of the players

void AllianceInviteView::append(const Array* list) {
    // Set even when the list is null or empty: an answer without players counts as loaded too.
    m_isLoaded = true;
    for (long i = 0; list && list->dictAt(i); ++i) {
        const AllianceInfoMember player = AllianceInfoMember::listed(list->dictAt(i));
        // Pages can overlap. With 16 players listed and 8 removed through removeOneData, callMore
        // asks for page 2 again, and the players still listed must not appear twice.
        const bool isListed = std::any_of(m_players.begin(), m_players.end(), [&](const auto& each) { return each.uid == player.uid; });
        // Players cannot send a mail or gift to themselves here. The name test ignores case, and
        // an empty key matches every name.
        const bool isUnwanted = isGift() && (player.uid == data()->playerInfo.uid || !boost::icontains(player.name, m_searchKey));
        if (!isListed && !isUnwanted) m_players.push_back(player);
    }
    refresh();
}

void AllianceInviteView::removeOneData(Object* object) {
    const auto* uid = dynamic_cast<String*>(object);
    // If the message carries no uid, the test fails for every player, nothing is erased and the
    // page is merely redrawn.
    const auto found =
        std::find_if(m_players.begin(), m_players.end(), [uid](const auto& each) { return uid && each.uid == uid->stringValue(); });
    if (found != m_players.end()) m_players.erase(found);
    refresh();
}

void AllianceInviteView::refresh(Object*) {
    reloadInPlace(m_table);
    m_tipTxt->setString(m_players.empty() ? emptyListText() : "");
    fitGround();
}

std::string AllianceInviteView::emptyListText() const {
    // For the recipient of a mail, the text speaks of allies, because this page lists only members of the alliance.
    if (m_purpose.mode == PickPurpose::MailRecipient) return lang(m_searchKey.empty() ? "client.noAllies" : "client.noAllyOfThisName");
    // m_searchKey is the key last submitted, not the text now in the search box.
    if (!m_searchKey.empty()) return lang(texts::nothingFound);
    return lang(isKingsChoice() ? "client.searchForPlayer" : texts::nobodyToRecommend);
}

/// Fits the background to the height of the list.
void AllianceInviteView::fitGround() {
    constexpr float caption = 51, margin = 15;
    const float room = m_infoList->getContentSize().height;
    // Two players share a row, so an odd count is rounded up: 3 players take 2 rows of 140, and
    // the background becomes 51 + 280 + 15 = 346 high if the list has room for 280. An empty list
    // uses the full room.
    const float lines = static_cast<float>((m_players.size() + 1) / 2) * gridSizeForTable(m_table).height;
    m_mainQuestBg->setContentSize(m_mainQuestBg->getContentSize().width, caption + (lines ? std::min(lines, room) : room) + margin);
}

TableViewCell* AllianceInviteView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The table has more places than players: 3 players give 3 rows of 2, so indices 3 to 5 stay
    // empty.
    if (index >= m_players.size()) return nullptr;
    auto* cell = static_cast<AllianceUserCell*>(table->dequeueGrid());
    if (!cell) cell = AllianceUserCell::create(m_purpose);
    // A reused tile still shows its former player, so the data is set every time. The purpose is
    // the same for the whole page and is given only at creation.
    if (cell) cell->setData(m_players[index]);
    return cell;
}

// The recruitment notice to the whole kingdom

void AllianceInviteView::onInviteClick(Object*, ControlEvent) { offerRecruitmentNotice(); }

void AllianceInviteView::offerRecruitmentNotice(Object*) {
    // The rank is tested here, because the button and the "alliance_click_invite_top_button"
    // message both lead to this method.
    if (ownAlliance().rank < RANK_OFFICER) return CCCommonUtils::flyText(lang(texts::onlyOfficersCanInvite));
    YesNoDialog::showButtonAndGold(lang(texts::askToRecruitInKingdom), Callback::create(this, &AllianceInviteView::sendRecruitmentNotice),
                                   lang(texts::sendMessage), data()->inviteCost);
}

void AllianceInviteView::sendRecruitmentNotice() {
    // The cost is tested only after the player confirms. If affords refuses, no message goes out.
    if (affords(data()->inviteCost))
        chat()->sendCountryChat(lang(texts::allianceIsRecruiting, ownAlliance().name), ChatInfo::Country, ChatInfo::Recruitment);
}

}
