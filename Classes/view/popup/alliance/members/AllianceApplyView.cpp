/*
 * Lists the players who have applied to the alliance and lets the user accept or refuse each one.
 * `load` asks the server, and its answer triggers `refresh`, which copies the applicants from the
 * shared alliance data and redraws the table. A row keeps only the applicant's uid and sends
 * either answer through one common method, which controls both buttons. The page reloads when a
 * message reports that the invitations have changed.
 */
#include "Classes/view/popup/alliance/members/AllianceApplyView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

namespace {
constexpr int listPriority = 3;
}

AllianceApplyView* AllianceApplyView::create(const std::string& allianceId, bool isOwnPage) {
    return initialised(new AllianceApplyView, allianceId, isOwnPage);
}

bool AllianceApplyView::init(const std::string& allianceId, bool isOwnPage) {
    if (!initWithLayout("AllianceInfoMembersView")) return false;
    setAllianceId(allianceId);
    m_isOwnPage = isOwnPage;
    stretchToWindow({m_listContainer});
    // The table must exist before `load` is called, because `refresh` reloads it.
    m_table = addTable(m_listContainer, this);
    m_table->setTouchPriority(listPriority);
    m_tip->setString(lang(texts::nobodyHasApplied));
    RankWatch::closeBelow(this, RANK_OFFICER);
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    load();
    return true;
}

void AllianceApplyView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_listContainer, m_tip); }

void AllianceApplyView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(m_isOwnPage ? texts::applications : texts::members));
    // Show the applicants that are already known at once, without waiting for the request that
    // `init` has sent.
    if (!m_isOwnPage) refresh();
    // When an applicant has been refused, reload the list from the server: the list in `AllianceManager` still contains the applicant.
    news()->addObserver(this, &AllianceApplyView::load, "msg_invites_data");
}

// Also serves as the observer of "msg_invites_data", hence the unused parameter.
void AllianceApplyView::load(Object*) { request::applicants(Outcome(this).granted(&AllianceApplyView::refresh)); }

// Ignores the object it receives and reads the shared list, so that the call from `onEnter` and
// the server's answer take the same path.
void AllianceApplyView::refresh(Object*) {
    // The page works on its own copy, so the row count and the rows stay consistent until the next
    // `refresh`, even if the shared list changes.
    m_applicants = allianceScreens::applicants();
    m_tip->setVisible(m_applicants.empty());
    reloadInPlace(m_table);
}

TableViewCell* AllianceApplyView::tableCellAtIndex(TableView* table, long index) {
    // Takes a discarded row out of the table's pool and drops it, so that old rows don't pile up.
    // Rows are not reused here: a new one is built each time, with its buttons enabled.
    table->dequeueCell();
    // The table may ask for an index past the end, for which there is no applicant to read.
    return index < numberOfCellsInTableView(table) ? AllianceApplyCell::create(m_applicants[index]) : nullptr;
}

AllianceApplyCell* AllianceApplyCell::create(const AllianceInfoMember& applicant) { return initialised(new AllianceApplyCell, applicant); }

bool AllianceApplyCell::init(const AllianceInfoMember& applicant) {
    const Node* layout = CCBLoadFile("AllianceInfoMembersCell", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    // Copy the uid, because the reference points into the page's list, which `refresh` replaces.
    m_uid = applicant.uid;
    PlayerHead::showIn(m_iconPlaceHolder, 92, applicant.pic);
    m_nameLabel->setString(applicant.name);
    m_powerLabel->setString(lang(texts::powerOfPlayer, CC_CMDITOA(applicant.power)));
    fitButtonTitle(m_manageBtn, lang(texts::acceptRequest));
    // The layout's `m_mail` button is the one for refusing here, and `m_manageBtn` the one for
    // accepting.
    fitButtonTitle(m_mail, lang(texts::declineRequest));
    return true;
}

void AllianceApplyCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_iconPlaceHolder, m_nameLabel, m_powerLabel, m_manageBtn, m_mail);
    layout.selector("onManageBtnClick", this, &AllianceApplyCell::onManageBtnClick);
    layout.selector("onMailClick", this, &AllianceApplyCell::onMailClick);
}

// Sends the given request, accept or refuse, for this row's applicant. Both requests take the same
// arguments, so the two click handlers differ only in the function they pass.
void AllianceApplyCell::answer(Answer send) {
    // Both buttons are handled together, because one answer settles the application and the other
    // button must not send a second one.
    const std::vector<Button*> buttons{m_manageBtn, m_mail};
    // The row stays until the next list arrives, so disable its buttons after the answer.
    const auto answered = [buttons] {
        for (Button* button : buttons) button->setEnabled(false);
    };
    // `disabling` covers the time until the server answers, and `answered` the time after a
    // success. After a failure the members are requested again, since the list shown may be out of
    // date.
    send(m_uid, "", "",
         Outcome(this).disabling(m_manageBtn).disabling(m_mail).granted(answered).failed(&AllianceManager::askForMembersAgain));
}

void AllianceApplyCell::onManageBtnClick(Object*, ControlEvent) { answer(request::acceptApplicant); }

void AllianceApplyCell::onMailClick(Object*, ControlEvent) { answer(request::refuseApplicant); }

}
