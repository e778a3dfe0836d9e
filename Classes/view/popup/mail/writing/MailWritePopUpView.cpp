/*
 * Lets the player write and send a letter, either a plain one or one that carries a gift. Both
 * ways of creating the page build the same two input fields and then lay the stored draft over
 * their initial contents. Sending goes through `outcomeOfSending`, which takes the text out of the
 * drafts, counts the open request and decides what happens on success or failure. While a request
 * is open, only text typed after the sent letter counts as a draft. Choices of recipients and
 * gifts arrive as notifications, also from pages that cover this one.
 */
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/Utf8Utils.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/mail/MailCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetController.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"
#include "Classes/view/popup/mail/ChooseUserView.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/writing/MailGiftView.h"

namespace game {

namespace {
// The recipient field normally takes 30 characters and the message 300. The limit of 30 also
// serves for the shortened text in `sendLetter`.
constexpr int fontSize = 24, longestName = 30, longestText = 300;
constexpr float fieldWidth = 475;

InputFieldMultiLine* addField(Node* container, Size size, float y, int lines, int characters) {
    InputFieldMultiLine* field = InputFieldMultiLine::create(size, "UI_Alliance_TextBox.png", fontSize);
    field->setLineNumberVerticalCenter(lines);
    field->setOnlySingleLine(lines == 1);
    field->setMaxChars(characters);
    field->setFontColor({63, 44, 27});
    field->setPositionY(y);
    container->addChild(field);
    return field;
}

// Cuts a list of names in proportion to its measured width, as if all characters were equally
// wide. For example, 40 characters with a width of 600 give 40 * 300 / 600 = 20; minus 3 for the
// dots, 17 characters remain.
std::string fittingNames(const std::string& names) {
    constexpr float room = 300;
    const float width = CCLabelZDTTF::create(names, fontSize)->getContentSize().width;
    if (width <= room) return names;
    return CCCommonUtils::subStrByUtf8(names, 0, static_cast<int>(Utf8Utils::strlen(names) * room / width) - 3) + " ...";
}
}

// The ids and the draft key must be set before `initPlain`, which reads them to lock the
// recipient, choose the first text and load the draft. Letters without a given recipient share the
// key "letter"; the others have one key for each name.
MailWritePopUpView* MailWritePopUpView::create(const std::string& toName, const std::string&, const std::string& allianceId,
                                               const std::string& targetUid) {
    MailWritePopUpView* view = initialised(new MailWritePopUpView);
    view->m_allianceId = allianceId;
    view->m_targetUid = targetUid;
    view->m_draft = toName.empty() ? "letter" : "letter.for." + toName;
    return view->initPlain(toName) ? view : nullptr;
}

// The key contains the gift item as well as the name, so a gift letter and a plain letter to the
// same player do not overwrite each other's drafts.
MailWritePopUpView* MailWritePopUpView::createWithGift(const std::string& toName, int initialItem, int giftItem) {
    MailWritePopUpView* view = initialised(new MailWritePopUpView);
    view->m_draft = "gift." + std::to_string(giftItem) + "." + toName;
    return view->initWithGift(toName, initialItem, giftItem) ? view : nullptr;
}

// Builds what both kinds of letter share. Loading the layout has to come first, because the labels
// and containers used below are bound by it.
bool MailWritePopUpView::initPage(const std::string& toName, float nameWidth, int nameLength) {
    const Node* layout = CCBLoadFile("MailWriteView", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    stretchToWindow({m_bg}, {m_downNode});
    m_nameText->setString(lang(texts::recipient));
    m_contentText->setString(lang(texts::messageText));
    CCCommonUtils::setButtonTitle(m_sendBtn, lang(texts::sendMessage));
    m_nameField = addField(m_nameContainer, {nameWidth, 40}, -20, 1, nameLength);
    m_contentField = addField(m_contentContainer, {fieldWidth, 200}, -200, 5, longestText);
    m_nameField->setText(toName);
    return true;
}

bool MailWritePopUpView::initPlain(const std::string& toName) {
    // Offer to create a chat room only if this can work: it needs the shell's page for choosing members, and a server that answers named
    // commands.
    const bool makesRooms = mailbox()->getChatRoomEnable() && ChatServiceLumo::enableNativeMail && NetController::shared()->hasAnswerer() &&
                            data()->playerInfo.isInAlliance();
    if (!initPage(toName, makesRooms ? 410 : fieldWidth, makesRooms ? longestText : longestName)) return false;
    // Where rooms can be created, the recipient field is 410 wide instead of 475 and takes 300
    // characters instead of 30.
    m_inviteBtn->setVisible(makesRooms);
    // A given name stays editable unless an alliance id or a player id belongs to it: `sendLetter`
    // passes these ids along with the name, so the two must not drift apart.
    m_nameField->setEnabled(toName.empty() || (m_allianceId.empty() && m_targetUid.empty()));
    if (!m_targetUid.empty()) m_contentField->setText(lang(texts::thanksForYourGift));
    // Record the initial contents after the preset text is in place and before the draft is shown.
    // `typed` compares with them, so a later snapshot would take a restored draft for the preset
    // text.
    m_given = {toName, m_contentField->getText()};
    showDraft();
    return true;
}

bool MailWritePopUpView::initWithGift(const std::string& toName, int initialItem, int giftItem) {
    constexpr Size chooserSize{620, 560};
    if (!initPage(toName, 380, longestName)) return false;
    m_giftItem = giftItem;
    m_giftCell = MailGiftCell::create(chooserSize, giftItem, initialItem);
    if (!m_giftCell) return false;
    m_listNode->addChild(m_giftCell);
    m_searchNode->setVisible(true);
    m_contentField->setText(lang(texts::smallGiftForYou));
    // The dialog for choosing a gift covers the text field, so let that dialog receive touches first.
    m_contentField->setTouchPriority(1);
    m_nameField->setEnabled(toName.empty());
    if (giftItem == itemIds::allianceGift) {
        // A gift for alliance members needs their ids, which typing cannot supply. A tap on the
        // field therefore opens the list of members instead of the keyboard.
        m_nameField->setTouchEnabled(false);
        TapArea::addTo(
            m_nameField, [this] { showChooseView(); }, steadyFinger, 1);
    }
    m_given = {toName, m_contentField->getText()};
    showDraft();
    return true;
}

void MailWritePopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_sendBtn, m_inviteBtn, m_searchNode, m_nameText, m_contentText, m_sprMailIcon, m_nameContainer,
                 m_contentContainer, m_listNode, m_downNode, m_bg);
    layout.selector("onSendClick", this, &MailWritePopUpView::onSendClick);
    layout.selector("onCloseClick", this, &MailWritePopUpView::onCloseClick);
    layout.selector("onInvitePlayer", this, &MailWritePopUpView::onInvitePlayer);
    layout.selector("onChooseName", this, &MailWritePopUpView::onChooseName);
}

void MailWritePopUpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::mailTitle));
    news()->addObserver(this, &MailWritePopUpView::onChoosePlayer, "msg.user.choose");
    news()->addObserver(this, &MailWritePopUpView::updateBtnStatus, "msg_input_text_event");
    news()->addObserver(this, &MailWritePopUpView::updateBtnStatus, "msg.mail.gift.choose");
    news()->addObserver(this, &MailWritePopUpView::onRefreshName, "mail.room.name.refresh");
    news()->addObserver(this, &MailWritePopUpView::closeIfArrived, "draft.arrived");
    news()->addObserver(this, &MailWritePopUpView::keepDraft, "draft.keep");
    news()->addObserver(this, &MailWritePopUpView::showDraft, "draft.show");
    // After a return to this page, show the current draft: the last letter may have reached the server although its reply was lost.
    if (m_wasLeft) showDraft();
    mailbox()->getAllianceMember();
}

void MailWritePopUpView::onExit() {
    keepDraft();
    // From now on `onEnter` reloads the draft. On the first entry this is not needed, because the
    // init method has just shown it.
    m_wasLeft = true;
    PopupBaseView::onExit();
    // Keep observing the choice of recipients while the page is covered: the pages for this choice cover it.
    news()->addObserver(this, &MailWritePopUpView::onChoosePlayer, "msg.user.choose");
}

// Saving and restoring the draft

MailWritePopUpView::Letter MailWritePopUpView::kept(const std::string& draft) {
    // A draft takes two entries: the text under the key itself, and the recipient under the key
    // that `receiverOf` derives from it.
    return {drafts::get(drafts::receiverOf(draft)), drafts::get(draft)};
}

void MailWritePopUpView::keep(const std::string& draft, const Letter& letter) {
    drafts::keep(drafts::receiverOf(draft), letter.to);
    drafts::keep(draft, letter.words);
}

// Returns only what differs from the initial contents; an untouched field counts as empty. So a
// preset greeting is not stored as a draft, and `showDraft` can read an empty entry as "use the
// initial contents".
MailWritePopUpView::Letter MailWritePopUpView::typed() const {
    const std::string &to = m_nameField->getText(), &words = m_contentField->getText();
    // The names of several recipients are useless without their ids, so do not keep them.
    const bool hasTypedName = m_giftItem != itemIds::allianceGift && to != m_given.to;
    return {hasTypedName ? to : "", words == m_given.words ? "" : words};
}

bool MailWritePopUpView::holdsSent() const { return m_contentField->getText().compare(0, m_sent.words.size(), m_sent.words) == 0; }

// If "Hello" was sent and the field now holds "Hello again", the result has the words " again". If
// the field no longer begins with the sent text, the whole text counts as new. With no new words
// and the same recipient the result is empty, so the name from the sent letter is not kept either.
MailWritePopUpView::Letter MailWritePopUpView::typedSince() const {
    Letter next = typed();
    if (holdsSent()) next.words = m_contentField->getText().substr(m_sent.words.size());
    return next.words.empty() && next.to == m_sent.to ? Letter() : next;
}

void MailWritePopUpView::keepDraft(Object*) { keep(m_draft, isUnderWay() ? typedSince() : typed()); }

void MailWritePopUpView::showDraft(Object*) {
    // The fields still hold the letter on its way, while its draft is already cleared. Showing the
    // draft now would wipe the text.
    if (isUnderWay()) return;
    drafts::takeReturned(m_draft);
    const Letter draft = kept(m_draft), shown = typed();
    // Both sides are in the form of `typed`, so a field is only rewritten if its contents really
    // differ. For alliance gifts both names are empty here, which leaves the list of chosen
    // members in place.
    if (draft.to != shown.to) m_nameField->setText(draft.to.empty() ? m_given.to : draft.to);
    if (draft.words != shown.words) m_contentField->setText(draft.words.empty() ? m_given.words : draft.words);
    updateBtnStatus();
}

/// Returns a letter to the drafts after sending it has failed. Does nothing while the open page still shows the letter.
void MailWritePopUpView::restoreDraft(const drafts::Unanswered& sent) const {
    const std::string shown = m_contentField->getText();
    const bool isShown = isRunning() && m_sent.to == sent.name && shown.compare(0, sent.text.size(), sent.text) == 0;
    // If the player has sent the letter again, the last of its requests decides.
    if (isShown || drafts::isUnderWay(drafts::letters, sent)) return;
    drafts::change([&] {
        // If the player has continued the letter before leaving the page, the draft is the rest of it.
        const bool isRestKept = sent.text + kept(m_draft).words == shown;
        // Example: "Hello" was sent, the player went on to "Hello you" and left, so " you" is the
        // draft. The parts add up to the shown text; the draft is cleared and "Hello you" returns
        // as one letter. Otherwise the draft stays and only the sent text returns.
        if (isRestKept) keep(m_draft, {});
        drafts::addReturned(m_draft, sent.name, isRestKept ? shown : sent.text);
    });
}

// Sending the letter

bool MailWritePopUpView::isComplete() const {
    return !m_nameField->getText().empty() && !m_contentField->getText().empty() && (!m_giftCell || m_giftCell->getItemID() > 0);
}

void MailWritePopUpView::enableSending(bool enabled) {
    m_sendBtn->setEnabled(enabled);
    m_sprMailIcon->setColor(enabled ? WHITE : takenGrey);
}

void MailWritePopUpView::updateBtnStatus(Object*) {
    enableSending(isComplete() && !m_isSending);
    // For an alliance gift the count follows the number of chosen members, up to the stock: 5
    // members and 3 gifts give 3. `confirmGift` compares the members themselves with the stock and
    // refuses this case.
    if (isComplete() && m_giftItem == itemIds::allianceGift && m_chosenCount > 0)
        m_giftCell->setItemCount(std::min(m_chosenCount, giftsLeft()));
}

void MailWritePopUpView::onSendClick(Object*, ControlEvent) {
    // While names of room members are pending, the button creates a chat room with the typed text
    // instead of sending a letter.
    if (!mailbox()->pendingMemberNames.empty()) return mailbox()->createChatRoom(m_contentField->getText());
    if (m_isSending) return;
    if (!m_giftCell)
        sendLetter();
    else if (isComplete())
        confirmGift();
}

// Must be called while the fields still hold the letter, since it takes the text and the recipient
// from them. `m_sent` is filled before the draft is cleared, because `typedSince` and `holdsSent`
// measure later typing against it.
Outcome MailWritePopUpView::outcomeOfSending(const std::string& receiver) {
    m_sent = {typed().to, m_contentField->getText()};
    // A letter that is being sent is no longer a draft.
    keep(m_draft, {});
    Outcome outcome(this);
    // Counted separately from `m_isSending`, which can fall back to false before the reply comes.
    // Until the count is back at 0, the sent text is not treated as a draft.
    ++m_openRequests;
    outcome.ending([this] { --m_openRequests; });
    const drafts::Unanswered sent{m_draft, m_sent.words, receiver, now(), m_sent.to};
    outcome.ending(drafts::keepWhileSending(drafts::letters, sent));
    outcome.raising(m_isSending).releasing([this] { updateBtnStatus(); }).granted(&MailWritePopUpView::onSent);
    // A failure without a refusal leaves open whether the letter has arrived, so it is also
    // recorded as unanswered. The text goes back to the drafts in both cases.
    outcome.failed([this, sent](Object* refusal) {
        if (!refusal) drafts::addUnanswered(drafts::letters, sent);
        restoreDraft(sent);
    });
    updateBtnStatus();
    return outcome;
}

void MailWritePopUpView::sendLetter() {
    const std::string &words = m_contentField->getText(), &name = m_nameField->getText();
    // The player id, if there is one, identifies the receiver in the record of the letter;
    // otherwise the name does.
    const Outcome outcome = outcomeOfSending(m_targetUid.empty() ? name : m_targetUid);
    mailbox()->sendMail(name, shortened(words, longestName), words, m_allianceId, "", false, MailInfo::AllianceConversation, m_targetUid, 0,
                        "", true, outcome);
}

/// Closes the open page if its letter has reached the server after all and the player has not begun the next one.
void MailWritePopUpView::closeIfArrived(Object* page) {
    const auto* draft = dynamic_cast<String*>(page);
    // The notification carries the key of a draft, so a page for another draft ignores it. An
    // empty `m_sent` means that this page has not sent anything, and kept words mean that the next
    // letter has been begun.
    if (!draft || draft->text() != m_draft || isUnderWay() || m_sent.words.empty() || !kept(m_draft).words.empty()) return;
    if (popups()->getCurrentPopupView() == this) onSent();
}

int MailWritePopUpView::giftsLeft() const { return items()->countToGive(m_giftCell->getItemID(), m_giftItem); }

void MailWritePopUpView::confirmGift() {
    // `m_chosenCount` stays 0 unless members were chosen from the list, so this check concerns
    // gifts to several players.
    if (m_chosenCount > giftsLeft()) {
        YesNoDialog::showYesDialog(lang(texts::morePlayersThanGifts));
        return;
    }
    const int count = m_giftCell->getItemCount();
    const std::string name = toolInfo(m_giftCell->getItemID()).getName() + (count > 1 ? " x " + CC_CMDITOA(count) : "");
    YesNoDialog::show(lang(texts::askToSendGift, name, m_nameField->getText()), Callback::create(this, &MailWritePopUpView::onSendGift));
}

// Checks again what `confirmGift` has checked, because the stock or the choice can change while
// the question is open. Only a friend's gift sends a count; the others pass 0. For several
// recipients, the ids are a list separated by commas: of "12,34,56" the letter's record keeps
// "12", and a single id is taken whole.
void MailWritePopUpView::onSendGift() {
    const int gift = m_giftCell->getItemID();
    const bool isCounted = m_giftItem == itemIds::friendsGift, isToMany = m_giftItem == itemIds::allianceGift;
    if (m_isSending || gift < 1 || (isCounted && m_giftCell->getItemCount() < 1)) return;
    if (isToMany && giftsLeft() < m_chosenCount) {
        YesNoDialog::showYesDialog(lang(texts::morePlayersThanGifts));
        return;
    }
    const std::string& name = m_nameField->getText();
    // All recipients get the same letter, so the id of the first one is enough to recognise the letter later.
    const Outcome outcome = outcomeOfSending(isToMany ? m_chosenUids.substr(0, m_chosenUids.find(',')) : name);
    (new MailGiftSendCommand(name, m_giftItem, gift, m_contentField->getText(), isToMany ? m_chosenUids : "",
                             isCounted ? m_giftCell->getItemCount() : 0))
        ->sendAndRelease(outcome);
}

/// Called when the server has accepted the letter. Shows a hint and closes the page or, if another popup covers it, removes the sent text
/// from the input field.
void MailWritePopUpView::onSent() {
    // The reply to a gift shows a hint of its own.
    if (!m_giftCell) flyHintById(texts::messageSent);
    if (popups()->getCurrentPopupView() != this) return m_contentField->setText(typedSince().words);
    // Block the send button, because the player can still tap it while the page slides out.
    m_isSending = true;
    updateBtnStatus();
    // Leaving the page runs `keepDraft`. As `m_isSending` is now true, it stores only what follows
    // the sent text, so the letter does not come back as a draft.
    popups()->goBackPopupView();
}

void MailWritePopUpView::onCloseClick(Object*, ControlEvent) { popups()->goBackPopupView(); }

// Choosing recipients

void MailWritePopUpView::onInvitePlayer(Object*, ControlEvent) { ChatServiceLumo::showMemberSelectorFrom2dx(); }

void MailWritePopUpView::onChooseName(Object*, ControlEvent) {
    if (m_isSending) return;
    if (m_giftItem == itemIds::allianceGift) return showChooseView();
    constexpr int picksRecipient = 3;
    popups()->addPopupInViewWithAnim(AllianceInviteView::create(0, picksRecipient, "", ""));
}

void MailWritePopUpView::showChooseView() {
    // Without a chosen gift there is no stock to compare with, so −1 is passed as the limit.
    const int limit = m_giftCell->getItemID() > 0 ? giftsLeft() : -1;
    popups()->addPopupInViewWithAnim(ChooseUserView::create(ALLIANCE_MEMBERS, limit, texts::morePlayersThanGifts, m_chosenUids));
}

// Takes either a single name or an array with the ids, the names and the number of the chosen
// members, in this order. An array with fewer than three entries changes nothing, and a count of 0
// empties the field.
void MailWritePopUpView::onChoosePlayer(Object* choice) {
    enum Part { Uids, Names, Count, PartCount };
    if (const auto* name = dynamic_cast<String*>(choice)) {
        m_nameField->setText(name->text());
    } else if (const auto* members = dynamic_cast<Array*>(choice); countOf(members) >= PartCount) {
        m_chosenUids = members->stringAt(Uids);
        m_chosenCount = members->intAt(Count);
        m_nameField->setText(m_chosenCount ? fittingNames("(" + CC_CMDITOA(m_chosenCount) + ")" + members->stringAt(Names)) : "");
    }
    // Store the choice at once: it usually arrives while another page covers this one, and on
    // return `onEnter` shows the stored draft, which would otherwise put the previous name back.
    keepDraft();
    updateBtnStatus();
}

void MailWritePopUpView::onRefreshName(Object*) {
    constexpr int characters = 20;
    if (mailbox()->pendingMemberNames.empty()) return;
    m_nameField->setText(shortened(mailbox()->pendingMemberNames, characters));
    // Enabled without `isComplete`, because with pending names a tap creates a room and the
    // message may be empty.
    enableSending(true);
}

}
