/*
 * Lists alliances page by page or as search results, and opens an alliance's page when its row is
 * tapped. Requests that replace the list go through showing to updateAlliances, while pulling up
 * at the end goes through callMore to getMoreInfo; both paths add their rows in append, which also
 * decides whether a further page can be asked for. m_isAsking marks a running list request,
 * m_isLoaded a list that has arrived, and m_searched holds the search text behind the current
 * list, if any. While more can be loaded, one extra row without an alliance follows the last one,
 * made from the same cell class.
 */
#include "Classes/view/popup/alliance/JoinAllianceView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/CreateAllianceView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

namespace {
constexpr int listPriority = -1;
// Used to work out the next page from the number of rows held, so it has to match the page size of
// the server.
constexpr long pageSize = 9;
constexpr Size rowSize{640, 172}, moreRowSize{640, 40};

int language() { return CCCommonUtils::getLanguageMark(""); }

const ViewEntry<JoinAllianceView> s_entry("JoinAllianceView", [] { return JoinAllianceView::create(11); });
}

JoinAllianceView* JoinAllianceView::create(float) { return initialised(new JoinAllianceView); }

// Only prepares the page: the list itself is requested in onEnter. The list node is stretched
// before addList, which may enlarge it further and then builds the table on it.
bool JoinAllianceView::init() {
    if (!initWithLayout("JoinAllianceCCB")) return false;
    setShowUItype(HudPage);
    addTiledBackground(this, "tongyong_di.png");
    stretchToWindow({m_allianceList}, {m_bottomNode});
    addList();
    addSearchBox();
    alliances()->listedAlliances.clear();
    // A new page loads its list anyway, so an older wish to reload is dropped.
    alliances()->browserNeedsReload = false;
    if (!data()->playerInfo.isInAlliance()) request::allianceState();
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void JoinAllianceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bottomNode, m_allianceList, m_searchNode, m_iconGold, m_allianceBtnTitle, m_createBtnCost, m_emptyTxt);
    layout.selector("onSearchClick", this, &JoinAllianceView::onSearchClick);
    layout.selector("createAlliacne", this, &JoinAllianceView::createAlliacne);
}

// Members cannot found an alliance, so they get the room of the hidden bar: a list of height 600
// at y 150 becomes 700 high at y 50. This has to happen before the table is made from the node.
void JoinAllianceView::addList() {
    constexpr float barHeight = 100;
    if (data()->playerInfo.isInAlliance()) {
        m_bottomNode->setVisible(false);
        m_allianceList->setContentSize(rowSize.width, m_allianceList->getContentSize().height + barHeight);
        m_allianceList->setPositionY(m_allianceList->getPositionY() - barHeight);
    }
    m_table = addTable(m_allianceList, this);
    m_table->setTableDelegate(this);
    m_table->setTouchPriority(listPriority);
    m_pull = PullToLoad::create(m_table, [this] { callMore(); });
    m_pull->onPull = [this](bool isFarEnough) {
        // Alliances take the indexes 0 to count() - 1, so the extra row is at count(): with 9
        // alliances, at 9. If that row does not exist or is out of view, there is no cell and the
        // text is left alone.
        if (auto* last = dynamic_cast<JoinAlliaceCell*>(m_table->cellAtIndex(count())))
            last->setMoreText(lang(isFarEnough ? texts::releaseToLoadMore : texts::pullUpForMore));
    };
    m_pull->setSlowPull(true);
    addChild(m_pull);
}

void JoinAllianceView::addSearchBox() {
    m_searchBox = EditBox::create({525, 55}, CCLoadSprite::createScale9Sprite("duihua_shurukuang.png"));
    m_searchBox->setAnchorPoint(0, 0.5f);
    m_searchBox->setPosition(0, 5);
    m_searchBox->setFontSize(24);
    m_searchBox->setFontColor({0, 0, 0});
    m_searchBox->setPlaceHolder(lang(texts::enterAllianceName));
    m_searchBox->setMaxLength(512);
    m_searchBox->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    m_searchBox->setReturnType(EditBox::ReturnType::Done);
    m_searchNode->addChild(m_searchBox);
}

// Also an observer of "msg_funbuild_open", so that the bar follows a change of the founding price
// while the page is open.
void JoinAllianceView::showPrice(Object*) {
    const int price = AllianceManager::getFoundingPrice();
    m_allianceBtnTitle->setString(lang(texts::createAlliance));
    m_iconGold->setVisible(price > 0);
    m_createBtnCost->setString(price > 0 ? CreateAllianceView::priceLine() : lang(texts::freeOfCharge));
}

/// Disables the list while a dialog covers it, because the list would take the touches for the dialog.
void JoinAllianceView::holdWhileCovered(Object*) {
    m_table->setTouchEnabled(popups()->isOnTop(this));
    // Disabling touches stops a list that is bouncing back, so move the list into its bounds at once.
    if (!m_table->isTouchEnabled()) refillInPlace(m_table, [] {});
}

// Runs on each return to the page, so it refreshes the rows before it decides on a request. The
// reload flag is read and cleared in one step, so one change causes one reload. That reload
// repeats the last search if the list shows search results, and otherwise asks for the first page.
void JoinAllianceView::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::alliances), HudPlainPage);
    // Observe these answers here, too: the player may send an application on an alliance's page and return to this page before the answer
    // arrives.
    for (const char* answer : {"ALLIANCE_APPLY_JOIN", "ALLIANCE_APPLY_APPLY", "ALLIANCE_APPLY_REVOKE"})
        news()->addObserver(this, &JoinAllianceView::followMembership, answer);
    followMembership();
    news()->addObserver(this, &JoinAllianceView::showPrice, "msg_funbuild_open");
    showPrice();
    for (const char* change : {"popup_view_in", "popup_view_out"}) news()->addObserver(this, &JoinAllianceView::holdWhileCovered, change);
    holdWhileCovered();
    // Request the list if it is not loaded yet, for example after a failed request. Otherwise, reload it if the player's applications have
    // changed on an alliance's page.
    if (!m_isLoaded && !m_isAsking)
        requestList(0);
    else if (std::exchange(alliances()->browserNeedsReload, false))
        m_searched ? search(*m_searched) : requestList(1);
}

void JoinAllianceView::askServer() {
    // The list is requested only if it is missing and not already on its way. The membership is
    // asked for in any case.
    if (!m_isLoaded && !m_isAsking) requestList(0);
    request::allianceState(Outcome(this).granted(&JoinAllianceView::followMembership));
}

/// Updates the rows' application status and the row of the player's own alliance, and hides the founding button once he is a member.
void JoinAllianceView::followMembership(Object*) {
    // Replaces the held objects by their current counterparts before the table is redrawn from
    // them.
    for (auto& alliance : m_alliances) alliance = alliance->living();
    if (data()->playerInfo.isInAlliance()) m_bottomNode->setVisible(false);
    reloadInPlace(m_table);
}

// Requests for the list of alliances

void JoinAllianceView::requestList(int page) {
    // Stays false until updateAlliances accepts an answer. After a failed request, the next
    // onEnter or askServer therefore tries again.
    m_isLoaded = false;
    request::allianceList(page, language(), showing({}));
}

void JoinAllianceView::callMore() {
    // One pull at a time: while a list request is running, further pulls are ignored, as they
    // would ask for the same page again.
    if (!m_hasMore || m_isAsking) return;
    // Pages count from 1 here: 9 alliances held lead to page 2, and 18 to page 3.
    request::allianceList(static_cast<int>(count() / pageSize + 1), language(), waiting().granted(&JoinAllianceView::getMoreInfo));
}

void JoinAllianceView::onSearchClick(Object*, ControlEvent) { search(m_searchBox->getText()); }

void JoinAllianceView::search(const std::string& words) {
    // Removes an earlier message that nothing was found, which would be misleading during the new
    // search.
    m_emptyTxt->setString("");
    request::searchAlliances(words, language(), showing(words));
}

/// Returns the outcome for a request whose answer replaces the list. `words` is the search text, if any. The old list stays until the
/// answer arrives.
Outcome JoinAllianceView::showing(const std::optional<std::string>& words) {
    // m_searched is set before updateAlliances runs, because append reads it there. It is set only
    // when an answer is granted, so after a failure it still describes the old list on display.
    // The lambda holds its own copy of the words, which it needs after this call has returned.
    return waiting().granted([this, words] { m_searched = words; }).granted(&JoinAllianceView::updateAlliances);
}

// Shared by all requests for list rows, so m_isAsking covers first pages, further pages and
// searches alike.
Outcome JoinAllianceView::waiting() { return Outcome(this).raising(m_isAsking).spinnerOver(m_allianceList); }

void JoinAllianceView::updateAlliances(Object* object) {
    const auto* page = dynamic_cast<Dictionary*>(object);
    // Anything but a Dictionary leaves the list and m_isLoaded as they were.
    if (!page) return;
    m_isLoaded = true;
    // Cleared first, so that append counts from zero and keeps none of the old rows.
    m_alliances.clear();
    append(page);
    m_emptyTxt->setString(page->intForKey("total") > 0 ? "" : lang(texts::nothingFound));
    m_table->reloadData();
}

void JoinAllianceView::getMoreInfo(Object* object) {
    constexpr float peek = 200, peekSeconds = 0.5f;
    // The results of a search may have replaced the list that this page continues.
    if (m_searched) return;
    append(CCCommonUtils::castDict(object));
    reloadInPlace(m_table);
    const float offset = m_table->getContentOffset().y;
    // The offset is negative while rows lie below the visible area and 0 at the end of the list.
    // Moving it by up to 200 reveals the first of the new rows: -900 becomes -700, while -150
    // stops at 0 and does not overshoot.
    if (offset < 0) m_table->setContentOffsetInDuration({0, std::min(0.0f, offset + peek)}, peekSeconds);
}

void JoinAllianceView::append(const Dictionary* page) {
    const long before = count();
    const Array* rows = page->arrayForKey("list");
    // Ends at the first index without a dictionary; a missing list adds nothing.
    for (long i = 0; rows && rows->dictAt(i); ++i) {
        AllianceInfo* alliance = AllianceInfo::create(rows->dictAt(i))->living();
        const auto isSame = [alliance](const auto& held) { return held->uid == alliance->uid; };
        // The ranking may shift between two requests, so a page can repeat an alliance. Each uid
        // is kept once.
        if (std::none_of(m_alliances.begin(), m_alliances.end(), isSame)) m_alliances.emplace_back(alliance);
    }
    // Search results have no further pages. With a total of 20, holding 18 after a page of 9
    // leaves more to load, and holding 20 does not. A page without any new alliance also ends the
    // loading, because the unchanged count would lead to the same page number again.
    m_hasMore = !m_searched && count() > before && count() < page->intForKey("total");
    m_pull->setHasMore(m_hasMore);
}

void JoinAllianceView::createAlliacne(Object*, ControlEvent) { popups()->addPopupView(CreateAllianceView::create(11)); }

// Rows of the list of alliances

long JoinAllianceView::numberOfCellsInTableView(TableView*) { return count() + (m_hasMore ? 1 : 0); }

// The index after the last alliance is the extra row, which holds only a line of text and is
// therefore lower.
Size JoinAllianceView::tableCellSizeForIndex(TableView*, long index) { return index < count() ? rowSize : moreRowSize; }

TableViewCell* JoinAllianceView::tableCellAtIndex(TableView* table, long index) {
    // A null pointer stands for the extra row. Recycled cells can change between both kinds, so
    // updateAllianceInfo must handle either.
    AllianceInfo* alliance = index < count() ? m_alliances[index].get() : nullptr;
    auto* cell = dynamic_cast<JoinAlliaceCell*>(table->dequeueCell());
    // A new cell is not filled here: it fills itself in its onEnter.
    if (!cell) return JoinAlliaceCell::create(alliance);
    cell->updateAllianceInfo(alliance);
    return cell;
}

// The cast needs no test, since tableCellAtIndex supplies only cells of this class.
void JoinAllianceView::tableCellHighlight(TableView*, TableViewCell* cell) { static_cast<JoinAlliaceCell*>(cell)->setPressed(true); }

void JoinAllianceView::tableCellUnhighlight(TableView*, TableViewCell* cell) { static_cast<JoinAlliaceCell*>(cell)->setPressed(false); }

JoinAlliaceCell* JoinAlliaceCell::create(AllianceInfo* alliance) { return initialised(new JoinAlliaceCell, alliance); }

// Sets only what is the same for each alliance. The alliance may be null, for the extra row.
bool JoinAlliaceCell::init(AllianceInfo* alliance) {
    if (!CCBLoadFile("JoinAllianceCell", this, this)) return false;
    m_alliance = alliance;
    m_appTxt->setString(lang(texts::appliedToAlliance));
    fitButtonTitle(m_btnJoin, lang(texts::joinAllianceNow));
    fitButtonTitle(m_applyBtn, lang(texts::applyToAlliance));
    fitButtonTitle(bntRevoke, lang(texts::cancelButton));
    TapArea::addTo(m_clickNode, [this] { openPage(); });
    return true;
}

void JoinAlliaceCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickNode, m_bg, m_appNode, m_allianceIcon, m_langIcon, m_nameTxt, m_leaderTxt, m_allianceNumTxt, m_appTxt,
                 m_entryTxt, m_forceTxt, m_language, m_moreTxt, m_btnJoin, m_applyBtn, bntRevoke);
    layout.selector("onViewClick", this, &JoinAlliaceCell::onViewClick);
    // Joining and applying share one handler, because the request is the same. Its effect shows in
    // the player's membership afterwards.
    layout.selector("onJoinClick", this, &JoinAlliaceCell::onApplyClick);
    layout.selector("onApplyClick", this, &JoinAlliaceCell::onApplyClick);
    layout.selector("onRevokeClick", this, &JoinAlliaceCell::onRevokeClick);
}

void JoinAlliaceCell::onEnter() {
    updateAllianceInfo(m_alliance);
    TableViewCell::onEnter();
}

// Has to set everything that can differ between alliances, because the cell may have shown another
// one before. With null, it hides the row's content, shows the text for loading more, and returns
// before the alliance is used.
void JoinAlliaceCell::updateAllianceInfo(AllianceInfo* alliance) {
    m_alliance = alliance;
    m_clickNode->setVisible(alliance != nullptr);
    setMoreText(alliance ? "" : lang(texts::pullUpForMore));
    if (!alliance) return;
    allianceScreens::showName(m_nameTxt, *alliance, 26, 326);
    const bool isOpen = alliance->recruit == 1;
    m_entryTxt->setString(lang(isOpen ? "client.openToAll" : "client.onApplication"));
    m_entryTxt->setColor(isOpen ? Color3{154, 214, 90} : Color3{216, 196, 154});
    // The leader's name gets the space up to the entry text, less a gap of 10. With the entry text
    // at 600 and 120 wide, and the name at 150, 320 remain. The entry text must be set before, as
    // its width is measured here.
    const float room = m_entryTxt->getPositionX() - m_entryTxt->getTextSize().width - m_leaderTxt->getPositionX() - 10;
    m_leaderTxt->setFittingString(lang(texts::leaderOfAlliance, alliance->leaderName), 20, Size(room, 0));
    m_allianceNumTxt->setString(CC_ITOA(alliance->curMember) + "/" + CC_ITOA(alliance->maxMember));
    m_forceTxt->setString(CC_CMDITOAL(alliance->fightpower));
    m_language->setString(allianceScreens::languageOf(*alliance));
    allianceScreens::showLanguageFlag(m_langIcon, *alliance);
    const bool isApplied = alliances()->isApplied(alliance->uid);
    // The note about an application and the language take turns, so one of them is visible at a
    // time.
    m_appNode->setVisible(isApplied);
    m_language->setVisible(!isApplied);
    showFlag();
    // A recycled cell may still be darkened from its last use. This follows showFlag, so that a
    // new flag gets the normal colour, too.
    setPressed(false);
}

void JoinAlliaceCell::showFlag() {
    if (m_shownFlag == m_alliance->getAllianceIcon()) return;
    m_shownFlag = m_alliance->getAllianceIcon();
    m_allianceIcon->removeAllChildren();
    // The tag is how setPressed finds the flag again.
    m_allianceIcon->addChild(AllianceFlagPar::create(m_shownFlag), 0, AllianceFlagPar::pictureTag);
}

void JoinAlliaceCell::setMoreText(const std::string& text) { m_moreTxt->setString(text); }

void JoinAlliaceCell::setPressed(bool isPressed) {
    // White leaves the pictures as they are, and 128 of 255 darkens them to about half.
    const Color3 tint = isPressed ? Color3{128, 128, 128} : Color3{255, 255, 255};
    m_bg->setColor(tint);
    // No flag exists before the first alliance is shown, as in a new extra row. The flag holds its
    // picture under the same tag, hence the second lookup.
    if (Node* flag = m_allianceIcon->getChildByTag(AllianceFlagPar::pictureTag))
        flag->getChildByTag(AllianceFlagPar::pictureTag)->setColor(tint);
}

void JoinAlliaceCell::openPage() {
    playTapSound();
    allianceScreens::open(CheckAllianceInfoView::create(m_alliance));
}

// Buttons of the row. The layout hides them, because the alliance's page has the same buttons

void JoinAlliaceCell::onViewClick(Object*, ControlEvent) { allianceScreens::open(AllianceInfoPopupView::create(m_alliance)); }

// The callbacks keep the name or id of the requested alliance: by the time of the answer, the row may show another
// one.

void JoinAlliaceCell::onApplyClick(Object*, ControlEvent) {
    // The membership after the answer tells which case occurred: a member has joined at once, and
    // anyone else has sent an application. The row is refreshed with whatever it shows by then,
    // which may be null if it has become the extra row.
    request::joinAlliance(m_alliance->uid, Outcome(this).granted([this, name = m_alliance->name] {
        updateAllianceInfo(m_alliance);
        if (data()->playerInfo.isInAlliance())
            YesNoDialog::showAllianceConfirm(lang(texts::youAreNowMember, ownAlliance().name), lang(texts::ok));
        else
            YesNoDialog::showVariableTitle(lang(texts::applicationSent, name), nullptr, lang(texts::understood));
    }));
}

void JoinAlliaceCell::onRevokeClick(Object*, ControlEvent) {
    request::withdrawApplication(m_alliance->uid, Outcome(this).granted([this, uid = m_alliance->uid] {
        // The id is erased before the row is updated, because updateAllianceInfo reads isApplied
        // to choose between the note and the language.
        alliances()->eraseAppliedId(uid);
        updateAllianceInfo(m_alliance);
    }));
}

}
