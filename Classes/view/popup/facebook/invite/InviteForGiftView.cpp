/*
 * Lets a player name an inviter, by a typed code or by a friend's request on the social network,
 * and shows the player's own code. `askServer` fetches the current state, and all ways to an
 * inviter end in `takeInviter`, which switches the page from the form to the inviter's details.
 * The way through the network is longer: a click or a log-in asks for the request list, which
 * arrives as a notification in `checkRequests`, is checked by the server, filtered in `offerKnown`
 * and shown by `offer`. The flags `m_hasInviter` and `m_isInvited` outlive these steps and decide
 * whether the Facebook button is visible.
 */
#include "Classes/view/popup/facebook/invite/InviteForGiftView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/facebook/InviteCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/facebook/FBAppRequestFriendView.h"
#include "Classes/view/popup/facebook/invite/InvitationMethodView.h"
#include "Classes/view/popup/facebook/invite/InviteDialogs.h"

namespace game {

namespace {
const ViewEntry<InviteForGiftView> s_entry("InviteForGiftView", [] { return InviteForGiftView::create(); });

// Highest main city level at which a code is sent without a warning: at level 5 it goes out
// directly, at level 6 the player has to confirm first.
constexpr int lastRewardedLevel = 5;

/// Returns the text about the number of invited friends. Its placeholder may have any name, unlike those that `lang` replaces.
std::string invitedFriends(int count) {
    const std::string text = lang(texts::friendsInvited);
    // With a count of 3, "You invited {num} friends" becomes "You invited 3 friends". Without an
    // opening brace, the second search starts at `npos` and finds nothing, so the text comes back
    // unchanged, just as it does without a closing brace.
    const std::size_t open = text.find('{'), close = text.find('}', open);
    return close == std::string::npos ? text : text.substr(0, open) + std::to_string(count) + text.substr(close + 1);
}

/// Shows paragraphs of text, which scroll if they do not fit. The first one is the heading.
void explain(Node* area, std::initializer_list<const char*> textIds) {
    const float width = area->getContentSize().width;
    std::vector<Node*> rows;
    for (const char* id : textIds) {
        // `rows` is still empty while the first label is made, which is how the heading gets its
        // larger size and its own colour. The height of 0 lets the text wrap at the given width
        // and grow as tall as it needs.
        CCLabelZD* label = CCLabelZD::create(lang(id), rows.empty() ? 24 : 20, {width, 0}, TextAlign::Left, VerticalAlign::Top);
        label->setColor(rows.empty() ? Color3{255, 213, 122} : Color3{255, 243, 214});
        label->setAnchorPoint(0, 0);
        rows.push_back(Node::create());
        // The row gets the label's height with its scale applied, so that the list can stack rows
        // by their visible height. The label's lower left corner lies on the row's origin and the
        // two cover the same area.
        rows.back()->setContentSize(width, label->getContentSize().height * label->getOriginScaleY());
        rows.back()->addChild(label);
    }
    RowList* list = RowList::create(area->getContentSize());
    area->addChild(list);
    list->setRows(rows, 20);
}
}

InviteForGiftView* InviteForGiftView::create() { return initialised(new InviteForGiftView); }

bool InviteForGiftView::init() {
    if (!initWithLayout("InviteForGiftView")) return false;
    stretchToWindow({m_buildBG, m_scrollNode1, m_scrollNode2}, {m_rwdInfoBtn});
    showTexts();
    m_editBox->setFontColor(BLACK);
    m_editBox->setInputFlag(EditBox::InputFlag::InitialCapsAll);
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    // Remember which account was bound before a log-in from this page. `onLogIn` passes this id on
    // when it settles the log-in.
    m_storedFacebookId = socialNetwork::boundId();
    return true;
}

void InviteForGiftView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::inviteFriends));
    // The notification names have to match those of the senders letter by letter, including their
    // unusual spelling.
    news()->addObserver(this, &InviteForGiftView::onAccepted, "FB_accetp_app_request");
    news()->addObserver(this, &InviteForGiftView::onLogIn, "MFBLoginSucess");
    news()->addObserver(this, &InviteForGiftView::onBound, "UserBindOK");
    news()->addObserver(this, &InviteForGiftView::checkRequests, "FB_app_request_FriendsList");
    showTab(GiftTab);
    // `showTab` may just have shown this button without knowing whether there is an inviter. Hide
    // it until the request to the server is over, when `offerFacebook` decides again.
    m_fbNode->setVisible(false);
    askServer();
}

void InviteForGiftView::onExit() {
    LayoutPopup::onExit();
    // Keep observing invitations while the page is covered: the page on which the player accepts one covers it.
    news()->addObserver(this, &InviteForGiftView::onAccepted, "FB_accetp_app_request");
    // A request list can also arrive while the page is covered. The observers for log-in and
    // binding are not added again here, as their handlers do nothing unless the page is on top.
    news()->addObserver(this, &InviteForGiftView::checkRequests, "FB_app_request_FriendsList");
}

void InviteForGiftView::askServer() {
    (new InviteInfoCommand)->sendAndRelease(Outcome(this).releasing([this] { offerFacebook(); }).granted(&InviteForGiftView::takeInfo));
}

void InviteForGiftView::showTexts() {
    CCCommonUtils::setButtonTitle(m_tabs[GiftTab], lang(texts::myInviter));
    CCCommonUtils::setButtonTitle(m_tabs[InviteTab], lang(texts::inviteFriendsTab));
    CCCommonUtils::setButtonTitle(m_copyBtn, lang(texts::copyInviteCode));
    CCCommonUtils::setButtonTitle(m_enterBtn, lang(texts::enterInviteCode));
    CCCommonUtils::setButtonTitle(m_mailBtn, lang(texts::writeNewMail));
    CCCommonUtils::setButtonTitle(m_jumpBtn, lang(texts::inviteFriendsNow));
    CCCommonUtils::setButtonTitle(m_rwdInfoBtn, lang(texts::inviteRewards));
    CCCommonUtils::setButtonTitle(m_facebookBtn, lang(texts::facebookButton));
    m_infoLabel1->setString(lang(texts::enterFriendsCode));
    m_infoLabel2->setString(lang(texts::youWereInvited));
    m_infoLabel3->setString(lang(texts::thankYourFriend));
    m_infoLabel6->setString(lang(texts::yourInviteCode));
    // Show 0 until `takeInfo` brings the real count, so that the placeholder is not visible in the
    // meantime.
    m_infoLabel7->setString(invitedFriends(0));
    m_fbLabel->setString(lang(texts::lookOnFacebook));
    m_codeLabel->setString(data()->playerInfo.inviCode);
    explain(m_scrollNode1, {texts::giftForTwo, texts::askToEnterFriendsCode, texts::inviterIsRewarded, texts::onlyOneInviter});
    explain(m_scrollNode2, {texts::bringYourFriends, texts::giveCodeToFriends, texts::whenFriendsEnterCode, texts::friendsGrowthGivesMore,
                            texts::rewardsComeByMail});
}

void InviteForGiftView::showTab(int tab) {
    selectTab(m_tabs, tab);
    m_giftTab->setVisible(tab == GiftTab);
    m_infoInviteNode->setVisible(tab == InviteTab);
    // Drop a half-typed code when the player leaves the form, so that the field is empty on
    // return.
    if (tab == InviteTab) m_editBox->setText("");
    showInviter();
}

// Exactly one of the two nodes is visible: the form for the code or the details of the inviter.
// This has to run after each change of `m_hasInviter`.
void InviteForGiftView::showInviter() {
    m_infoGiftNode1->setVisible(!m_hasInviter);
    m_infoGiftNode2->setVisible(m_hasInviter);
    offerFacebook();
}

// The result depends on the current flags and the state of the network alone, so this can be
// called any number of times and has to be called again when one of them changes.
void InviteForGiftView::offerFacebook() { m_fbNode->setVisible(!m_hasInviter && (m_isInvited || !socialNetwork::isReady())); }

// Takes the inviter from the answer to `askServer`, from the answer to a sent code or from the
// notification about an accepted request, so all three need the keys `uid`, `name` and `server`.
// The name and uid are kept for the mail button.
void InviteForGiftView::takeInviter(const Dictionary* inviter) {
    m_hasInviter = true;
    m_inviterUid = inviter->stringForKey("uid");
    m_inviterName = inviter->stringForKey("name");
    m_infoLabel4->setString(lang(texts::nameLabel) + m_inviterName);
    m_infoLabel5->setString(lang(texts::kingdomLabel) + inviter->stringForKey("server"));
    showInviter();
}

void InviteForGiftView::takeInfo(Object* result) {
    const Dictionary* info = answerOf(result);
    // An answer that lacks one of these keys means that there is no inviter yet, and the form
    // stays. This step comes before the look for friends' requests below, because a player with an
    // inviter does not need that look.
    if (info->has("uid") && info->has("name") && info->has("server")) takeInviter(info);
    m_infoLabel7->setString(invitedFriends(info->intForKey("inviteCount")));
    // Ask the social network for invitations from friends. They arrive in a notification or not at all, so do not wait for them.
    if (std::exchange(m_isFirstInfo, false) && !m_hasInviter && isOnTop() && socialNetwork::isReady()) FBUtilies::getAppRequestList();
}

// The tag of a tab button serves as its index, so the tags in the layout have to equal the values
// of `Tab`.
void InviteForGiftView::onTabClick(Object* sender, ControlEvent) { showTab(static_cast<Node*>(sender)->getTag()); }

void InviteForGiftView::onCopyClick(Object*, ControlEvent) {
    CCDevice::clipboardSetText(data()->playerInfo.inviCode);
    flyHintById(texts::inviteCodeCopied);
}

void InviteForGiftView::onMailBtnClick(Object*, ControlEvent) { mailbox()->openConversationWith(m_inviterName, m_inviterUid); }

void InviteForGiftView::onJumpBtnClick(Object*, ControlEvent) { popups()->addPopupView(InvitationMethodView::create()); }

void InviteForGiftView::onRwdInfoClick(Object*, ControlEvent) { popups()->addPopupView(InviteRewardInfoView::create()); }

// The code itself is not handed to the warning. `sendCode` reads the input field when it runs, so
// the text has to stay there while the dialog is open. "No" empties the field without sending
// anything.
void InviteForGiftView::onEnterClick(Object*, ControlEvent) {
    if (buildings()->getMainCityLv() <= lastRewardedLevel) return sendCode();
    popups()->addPopupView(InviteWarningView::create(Callback::create(this, &InviteForGiftView::sendCode),
                                                     Callback::create(this, &InviteForGiftView::clearCode)));
}

void InviteForGiftView::sendCode() {
    // An empty code does not reach the server, but the player sees the same hint as for a code
    // that the server refuses.
    if (m_editBox->getText().empty()) return refuseCode();
    const auto take = [this](Object* result) { takeInviter(answerOf(result)); };
    (new InviteAcceptCommand(m_editBox->getText()))
        ->sendAndRelease(Outcome(this).blocking().granted(take).failed(&InviteForGiftView::refuseCode));
}

void InviteForGiftView::clearCode() { m_editBox->setText(""); }

void InviteForGiftView::refuseCode() {
    flyHintById(texts::invitationNotValid);
    clearCode();
}

void InviteForGiftView::onAccepted(Object* object) {
    // The cast gives null for a missing object or one of another type, and the notification is
    // then ignored.
    if (const auto* inviter = dynamic_cast<Dictionary*>(object)) takeInviter(inviter);
}

bool InviteForGiftView::isOnTop() const { return popups()->getCurrentPopupView() == this; }

// The click flag makes `offer` open the friends page even if no request is found, so that the
// player gets a response. Forgetting the senders allows requests that were checked earlier to be
// checked and offered again.
void InviteForGiftView::onFacebookClick(Object*, ControlEvent) {
    m_facebookClicked = true;
    m_senders.clear();
    // Read the bound id again right before a log-in, since it may have changed after `init`.
    m_storedFacebookId = socialNetwork::boundId();
    if (socialNetwork::isReady())
        FBUtilies::getAppRequestList();
    else
        socialNetwork::logInAnew();
}

void InviteForGiftView::onLogIn(Object*) {
    if (!isOnTop()) return;
    // The log-in now leads to the request list, so a first server answer that arrives late must
    // not ask for the list as well.
    m_isFirstInfo = false;
    if (socialNetwork::settleLogIn(m_storedFacebookId)) FBUtilies::getAppRequestList();
}

void InviteForGiftView::onBound(Object*) {
    if (isOnTop()) FBUtilies::getAppRequestList();
}

// Picks the invitations out of a list of requests and asks the server about their senders. If the
// notification brings no array, the requests that the network module holds are used instead. Each
// sender is checked once, until a click on the Facebook button or a failed check removes the
// sender from `m_senders`.
void InviteForGiftView::checkRequests(Object* list) {
    const Array* received = dynamic_cast<Array*>(list);
    if (!received) received = socialNetwork::receivedRequests();
    Requests requests;
    std::string ids;
    for (long i = 0; received->dictAt(i); ++i) {
        Dictionary* request = received->dictAt(i);
        const std::string action = request->stringForKey("action_type"), sender = request->stringForKey("fromId");
        // The kind of request is tested before the sender is inserted. Otherwise a request of
        // another kind would mark the sender as checked and hide a later invitation. With "send"
        // from 7, another kind from 8, "invite" from 7 and "invite" from 9, `ids` becomes "7,9".
        if ((action != "send" && action != "invite") || !m_senders.insert(sender).second) continue;
        requests.emplace_back(request);
        ids += (ids.empty() ? "" : ",") + sender;
    }
    // There is nothing to ask the server, but `offer` still has to reset the click flag and
    // respond to a player who clicked.
    if (ids.empty()) return offer(Array::create());
    // If the check fails, forget these senders so that the next list can include them again, and
    // drop the click so that a later list does not open an empty page. The lambda holds its own
    // copy of the requests, because it runs after this method has returned.
    const auto lookAgain = [this, requests] {
        m_facebookClicked = false;
        for (const auto& request : requests) m_senders.erase(request->stringForKey("fromId"));
    };
    (new FBCheckRequestCommand(ids))
        ->sendAndRelease(
            Outcome(this).granted([this, requests](Object* result) { offerKnown(requests, answerOf(result)); }).failed(lookAgain));
}

// Keeps the requests whose senders the server does not list as unknown. If 7 and 9 were asked
// about and 9 is unknown, the request from 7 remains.
void InviteForGiftView::offerKnown(const Requests& requests, const Dictionary* answer) {
    const std::vector<std::string> unknown = CCCommonUtils::splitString(answer->stringForKey("unknown"), ",;|[]\" ");
    Array* known = Array::create();
    for (const auto& request : requests)
        if (answer->has("unknown") && !std::count(unknown.begin(), unknown.end(), request->stringForKey("fromId")))
            known->addObject(request);
    offer(known);
}

// Opens the friends page if there are requests or if the player asked for them; an empty list that
// nobody asked for passes silently. Reading the click flag also clears it, so one click accounts
// for one result. `m_isInvited` stays set once a request was found, even if a later list is empty.
void InviteForGiftView::offer(Array* requests) {
    const bool wasAsked = std::exchange(m_facebookClicked, false);
    m_isInvited |= requests->count() > 0;
    offerFacebook();
    if (wasAsked || requests->count()) popups()->openPage(FBAppRequestFriendView::create(requests), this);
}

void InviteForGiftView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buildBG, m_giftTab, m_infoGiftNode1, m_infoLabel1, m_editBox, m_enterBtn, m_infoGiftNode2, m_infoLabel2,
                 m_infoLabel3, m_infoLabel4, m_infoLabel5, m_mailBtn, m_fbNode, m_fbLabel, m_facebookBtn, m_scrollNode1, m_infoInviteNode,
                 m_infoLabel6, m_codeLabel, m_copyBtn, m_infoLabel7, m_jumpBtn, m_scrollNode2, m_rwdInfoBtn);
    // The buttons have to be in the order of `Tab`, since `showTexts` uses its values as indexes
    // into this vector.
    layout.members("m_tab", m_tabs);
    layout.selector("onEnterClick", this, &InviteForGiftView::onEnterClick);
    layout.selector("onMailBtnClick", this, &InviteForGiftView::onMailBtnClick);
    layout.selector("onFacebookClick", this, &InviteForGiftView::onFacebookClick);
    layout.selector("onCopyClick", this, &InviteForGiftView::onCopyClick);
    layout.selector("onJumpBtnClick", this, &InviteForGiftView::onJumpBtnClick);
    layout.selector("onRwdInfoClick", this, &InviteForGiftView::onRwdInfoClick);
    layout.selector("onTabClick", this, &InviteForGiftView::onTabClick);
}

}
