/*
 * Lists invitations and lets the player search them by name or accept one. The view keeps all
 * requests in m_srcData and the visible ones in m_shown; the list reads only m_shown, so each
 * change to it must be followed by refresh(). Accepting runs from the row through a confirmation
 * dialog to a server command, and success replaces the open popups with the gift page.
 */
#include "Classes/view/popup/facebook/FBAppRequestFriendView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/Utf8Utils.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/facebook/InviteCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/facebook/friendViews.h"
#include "Classes/view/popup/facebook/invite/InviteForGiftView.h"

namespace game {

namespace {
// Opens the view with two sample rows, as it can't be created from the table without a list of
// requests.
const ViewEntry<FBAppRequestFriendView> s_entry("FBAppRequestFriendView", [] {
    Array* requests = Array::create();
    for (const char* name : {"Anna", "Dan"})
        requests->addObject(rowOf({{"fromId", name}, {"fromName", name}, {"created_time", "2024-01-01T09:30:00+0000"}}));
    return FBAppRequestFriendView::create(requests);
});

constexpr int dateLength = 10;

// A free function, so it needs neither the row nor the view, which may be gone after the popups
// are removed. The message is posted before that, while the popups that may listen to it are still
// open.
void afterAccepting(Object* result) {
    post("FB_accetp_app_request", answerOf(result));
    popups()->removeAllPopupView();
    popups()->openPage(InviteForGiftView::create());
}

void acceptFrom(const std::string& senderId) {
    // Without a sender there is nobody to accept, so no command is sent.
    if (senderId.empty()) return;
    (new InviteFBIdAcceptCommand(senderId))->sendAndRelease(Outcome().blocking().granted(&afterAccepting).failed([] {
        flyHintById(texts::invitationNotValid);
    }));
}
}

RequestFriendCell* RequestFriendCell::create() { return initialised(new RequestFriendCell); }

bool RequestFriendCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("RequestFriendCell", this, this)) return false;
    CCCommonUtils::setButtonTitle(m_acceptBtn, lang(texts::acceptInviter));
    return true;
}

// May be called again on the same cell for another request, so it has to set every widget and the
// sender's id.
void RequestFriendCell::setData(const Dictionary* request) {
    m_senderId = request->stringForKey("fromId");
    showFriendHead(m_head, socialNetwork::pictureAddress(m_senderId), 1.7f);
    m_nameTxt->setString(request->stringForKey("fromName"));
    const std::string time = request->stringForKey("created_time");
    // Cuts a full timestamp to its date: "2024-01-01T09:30:00+0000" has 24 characters and becomes
    // "2024-01-01". Texts of up to 11 characters are shown whole.
    m_timeTxt->setString(time.size() > dateLength + 1 ? Utf8Utils::utf8sub(time, 0, dateLength) : time);
}

void RequestFriendCell::onAcceptClick(Object*, ControlEvent) {
    // The callback copies the id instead of reading the member later, because the cell may show
    // another sender or be destroyed while the dialog is open.
    YesNoDialog* dialog = YesNoDialog::showVariableTitle(lang(texts::askToConfirmInviter),
                                                         Callback::create([id = m_senderId](Object*) { acceptFrom(id); }), lang(texts::ok));
    dialog->setNoButtonTitle(lang(texts::cancel));
    dialog->showCancelButton();
}

void RequestFriendCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_head, m_nameTxt, m_timeTxt, m_acceptBtn);
    layout.selector("onAcceptClick", this, &RequestFriendCell::onAcceptClick);
}

FBAppRequestFriendView* FBAppRequestFriendView::create(Array* requests) { return initialised(new FBAppRequestFriendView, requests); }

bool FBAppRequestFriendView::init(Array* requests) {
    if (!initWithLayout("FBAppRequestFriendView")) return false;
    stretchToWindow({m_viewBg, m_listContainer});
    setUpSearchBox(m_searchBox);
    m_tip->setString(lang(texts::noInvitationFound));
    // The loop has no count and ends at the first null entry. A null array gives an empty list,
    // for which refresh() shows the tip.
    for (long i = 0; requests && requests->dictAt(i); ++i) m_srcData.emplace_back(requests->dictAt(i));
    m_shown = m_srcData;
    // Both callbacks read m_shown at the time of the call, so a search only has to change the
    // vector and reload.
    m_list = CellList::addTo<RequestFriendCell>(
        m_listContainer, {600, 170}, [this] { return m_shown.size(); }, [this](auto* cell, int index) { cell->setData(m_shown[index]); });
    refresh();
    return true;
}

void FBAppRequestFriendView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::invitations));
}

void FBAppRequestFriendView::onExit() {
    // Clears a flag in the global data whenever the view leaves the stage, however it was closed.
    data()->isInOuterActivity = false;
    LayoutPopup::onExit();
}

void FBAppRequestFriendView::refresh() {
    m_list->reload();
    m_tip->setVisible(m_shown.empty());
}

void FBAppRequestFriendView::onSearchClick(Object*, ControlEvent) {
    // Each search starts again from the full list, so a new text can bring back rows that the last
    // one removed.
    m_shown.clear();
    for (const auto& request : m_srcData)
        if (isFoundBy(request->stringForKey("fromName"), m_searchBox->getText())) m_shown.push_back(request);
    refresh();
}

void FBAppRequestFriendView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_searchBox, m_listContainer, m_tip);
    layout.selector("onSearchClick", this, &FBAppRequestFriendView::onSearchClick);
}

}
