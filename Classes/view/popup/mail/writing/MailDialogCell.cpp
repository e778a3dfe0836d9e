/*
 * Shows one message of a conversation as a row, with the player's own messages on one set of nodes
 * and the partner's on another. create loads the layout and adds the tap areas once, and setData
 * then fills the row. The handlers read m_message at the time of the tap, so they act on the
 * message shown then. Texts, cards and buttons depend on the message's subtype, and bubbleHeight
 * turns them into one height for both drawing and rowHeight. Translations and answers are kept in
 * the message, not in the row.
 */
#include "Classes/view/popup/mail/writing/MailDialogCell.h"
#include "Classes/view/popup/alliance/JoiningPage.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

namespace {
constexpr float wrapWidth = 290, marginX = 28, marginY = 32, leastHeight = 114, headSide = 96;
constexpr float cardHeight = 140, buttonsHeight = 50, rowGap = 50, stampHeight = 35;

// The card with the alliance's data appears on the player's own applications, and on invitations
// and expulsions sent by others. An application from someone else has buttons but no card.
bool hasCard(const MailDialogInfo& message) {
    if (MailDialogCell::isOwn(message)) return message.subType == MailDialogInfo::Application;
    return message.subType == MailDialogInfo::Invitation || message.subType == MailDialogInfo::KickOut;
}

bool hasButtons(const MailDialogInfo& message) {
    // This relies on the order of the enumerators: each subtype from Invitation to MoveInvitation
    // gets buttons. A subtype added between them would get them too, and would need a case in
    // onAgreeClick and onRefuseBtn.
    const bool asks = message.subType >= MailDialogInfo::Invitation && message.subType <= MailDialogInfo::MoveInvitation;
    return asks && !MailDialogCell::isOwn(message);
}

// An invitation from someone else with a text 40 high needs 40 + 32 + 140 + 50 = 262. showBubble
// and rowHeight both use this sum, so a change here keeps the bubble and its row in step.
float bubbleHeight(const MailDialogInfo& message, float textHeight) {
    return textHeight + marginY + (hasCard(message) ? cardHeight : 0) + (hasButtons(message) ? buttonsHeight : 0);
}
}

MailDialogCell* MailDialogCell::create(MailDialogInfo* message, MailInfo* conversation, int index) {
    MailDialogCell* cell = initialised(new MailDialogCell);
    const Node* layout = CCBLoadFile("MailDialogCell", cell, cell);
    // The nodes used below are bound by the layout, so without it there is no usable cell and the
    // caller gets null.
    if (!layout) return nullptr;
    cell->setContentSize(layout->getContentSize());
    CCCommonUtils::setButtonTitle(cell->m_agreeBtn, lang(texts::acceptRequest));
    CCCommonUtils::setButtonTitle(cell->m_refuseBtn, lang(texts::declineRequest));
    TapArea::addTo(
        cell->m_headBGSpr2, [cell] { cell->openPartner(); }, steadyFinger, 2, false);
    TapArea::addTo(
        cell->m_langNode2, [cell] { cell->toggleTranslation(); }, steadyFinger, 2, false);
    // The message is set last, because setData writes to the nodes that the layout has bound.
    cell->setData(message, conversation, index);
    return cell;
}

void MailDialogCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_totalNode, m_timeNode, m_timeText1, m_headBGSpr2, m_loadLabel, m_translateNode2, m_langNode2, m_translateLabel2,
                 m_allianceNode, m_allianceFlag, m_allianNameTTF, m_allianPowerTTF, m_memberNumTTF, m_btnNode, m_agreeBtn, m_refuseBtn);
    // The nodes ending in 1 belong to the player's own messages, those ending in 2 to the
    // partner's. Both sets have the same fields, so the drawing code works on one Side and needn't
    // know which it is.
    layout.member("m_cellnode1", m_own.node).member("m_headNode1", m_own.head).member("m_contentText1", m_own.text);
    layout.member("m_cellBGSpr1", m_own.bubble).member("m_cellBGSprArrow1", m_own.arrow);
    layout.member("m_cellBGSpr1_Ali", m_own.cardBubble).member("m_cellBGSprArrow1_Ali", m_own.cardArrow);
    layout.member("m_cellnode2", m_partner.node).member("m_headNode2", m_partner.head).member("m_contentText2", m_partner.text);
    layout.member("m_cellBGSpr2", m_partner.bubble).member("m_cellBGSprArrow2", m_partner.arrow);
    layout.member("m_cellBGSpr2_Ali", m_partner.cardBubble).member("m_cellBGSprArrow2_Ali", m_partner.cardArrow);
    layout.selector("onTranslateClick", this, &MailDialogCell::onTranslateClick);
    layout.selector("onAgreeClick", this, &MailDialogCell::onAgreeClick).selector("onRefuseBtn", this, &MailDialogCell::onRefuseBtn);
}

// Properties and sizes of messages

bool MailDialogCell::isOwn(const MailDialogInfo& message) {
    // In an alliance's conversation, only messages from other members contain a portrait. `fromUid` is not reliable there: for a letter
    // with a gift, it is the recipient's id.
    return message.fromUid == data()->playerInfo.uid || (message.type == MailInfo::AllianceConversation && message.pic.empty());
}

// The translation is preferred as soon as there is one, unless the player has switched back to the
// original. The result refers to a string inside `message`, so it must not outlive it.
const std::string& MailDialogCell::shownText(const MailDialogInfo& message) {
    return message.showUntranslated || message.translationMsg.empty() ? message.contents : message.translationMsg;
}

Size MailDialogCell::fitText(Label* label, const std::string& text) {
    // The old wrapping is removed first. Otherwise a label that was wrapped for an earlier text
    // would not give the natural width of the new one.
    label->setDimensions({});
    label->setString(text);
    // A text 200 wide keeps its width. One of 500 is wrapped at 290, where the height 0 lets the
    // label grow as tall as it needs.
    if (label->getContentSize().width >= wrapWidth) label->setDimensions({wrapWidth, 0});
    return label->getContentSize();
}

// A text 30 high gives a bubble of 62, which is raised to the least height of 114. With the time
// the row is then 50 + 114 + 35 = 199 high, without it 164.
float MailDialogCell::rowHeight(const MailDialogInfo& message, float textHeight) {
    return rowGap + std::max(bubbleHeight(message, textHeight), leastHeight) + (message.showTime ? stampHeight : 0);
}

// An unknown, empty language counts as the player's own. Variants of Chinese count as equal too,
// so "zh_CN" matches "zh_TW".
bool MailDialogCell::checkSameLangBySystem(const std::string& language) {
    const std::string own = LocalController::shared()->getLanguageFileName();
    const auto isChinese = [](const std::string& code) { return code.find("zh") != std::string::npos; };
    return language.empty() || language == own || (isChinese(language) && isChinese(own));
}

// Showing a message in the row

void MailDialogCell::setData(MailDialogInfo* message, MailInfo* conversation, int) {
    m_message = message;
    m_conversation = conversation;
    // A row without a message is the prompt to pull for older ones: only the label remains
    // visible, and the return below keeps the rest from reading a null message.
    m_loadLabel->setVisible(!message);
    showPull(false);
    m_totalNode->setVisible(message);
    if (!message) return;
    const Side& side = isOwn(*message) ? m_own : m_partner;
    // Both sides are set each time, because the row may have shown a message of the other side
    // before.
    for (const Side* each : {&m_own, &m_partner}) each->node->setVisible(each == &side);
    m_timeNode->setVisible(message->showTime);
    if (message->showTime) m_timeText1->setString(CCCommonUtils::timeStampToDate(message->createTime));
    showHead(side.head);
    showBubble(side);
}

void MailDialogCell::showPull(bool isFarEnough) {
    m_loadLabel->setString(lang(isFarEnough ? texts::loading : texts::pullForOlderMessages));
}

void MailDialogCell::showHead(Node* slot) const {
    const PlayerInfo& player = data()->playerInfo;
    const bool isInRoom = m_message->type == MailInfo::ChatRoom;
    // Chat rooms have many senders, so the sender's portrait is looked up by id. The lookup comes
    // first and the picture in the message is the fallback. Outside rooms the conversation itself
    // supplies the partner's portrait.
    const Dictionary* member = isInRoom ? chat()->nativeUsers->dictForKey(m_message->fromUid) : nullptr;
    if (isOwn(*m_message))
        PlayerHead::showIn(slot, headSide, player.pic, player.uid, player.picVer);
    else if (member)
        PlayerHead::showIn(slot, headSide, member->stringForKey("headPic"), m_message->fromUid, member->intForKey("headPicVer"));
    else if (isInRoom)
        PlayerHead::showIn(slot, headSide, m_message->pic, m_message->fromUid, m_message->picVer);
    else
        PlayerHead::showIn(slot, headSide, m_conversation->pic, m_conversation->fromUid, m_conversation->picVer);
}

void MailDialogCell::showBubble(const Side& side) {
    const Size text = fitText(side.text, shownText(*m_message));
    // Cards and buttons need the full width, so such messages use the other pair of bubble and
    // arrow, and a short text doesn't narrow them.
    const bool isWide = hasCard(*m_message) || hasButtons(*m_message);
    // A text 100 wide gives a bubble of 128, while a wide one always has 28 + 290 = 318.
    const Size size(marginX + (isWide ? wrapWidth : text.width), bubbleHeight(*m_message, text.height));
    for (Node* node : {side.bubble, side.arrow}) node->setVisible(!isWide);
    for (Node* node : {side.cardBubble, side.cardArrow}) node->setVisible(isWide);
    Node* bubble = isWide ? side.cardBubble : side.bubble;
    bubble->setContentSize(size);
    // The layout is made for a bubble of 114. A higher one moves the content up by the excess, so
    // a height of 262 gives 148. Lower bubbles leave it at 0, which matches the least height in
    // rowHeight.
    m_totalNode->setPositionY(std::max(0.0f, size.height - leastHeight));

    // The box is read only after the new size is set, because the text, card, buttons and switch
    // are all placed by its edges.
    const Rect box = bubble->boundingBox();
    side.text->setPositionX(box.getMinX() + marginX / 2);
    m_allianceNode->setVisible(hasCard(*m_message));
    // The card starts below the text and its margin, measured from the upper edge of the bubble.
    m_allianceNode->setPosition(box.getMinX(), box.getMaxY() - text.height - marginY);
    if (hasCard(*m_message)) setAllianceInfo();
    m_btnNode->setVisible(hasButtons(*m_message));
    m_btnNode->setPosition(box.origin);
    showButtons();
    showSwitch(box.getMinY());
}

void MailDialogCell::setAllianceInfo() {
    constexpr float flagSide = 120, nameWidth = 190;
    showCut(m_allianNameTTF, m_message->allianceName, nameWidth);
    // The row can be filled again for another message, so the old flag is removed first. Otherwise
    // flags would pile up.
    m_allianceFlag->removeAllChildren();
    addPicture(m_allianceFlag, m_message->iconAlliance + ".png", flagSide);
    m_allianPowerTTF->setString(CC_CMDITOA(m_message->fightPower));
    m_memberNumTTF->setString(CC_ITOA(m_message->curMember) + "/" + CC_ITOA(m_message->maxMember));
}

// Switching between original and translation

void MailDialogCell::showSwitch(float y) {
    // The game composes the text of invitations and applications in the player's language, so they need no translation.
    m_translateNode2->setVisible(!isOwn(*m_message) && m_message->subType <= MailDialogInfo::Words);
    m_translateNode2->setPositionY(y);
    // Without a translation the switch offers one, or tells that it is being loaded. With one, it
    // names what is shown at present: the original, or the language translated from.
    if (m_message->translationMsg.empty())
        m_translateLabel2->setString(lang(m_message->isTranslating ? texts::loading : texts::translate));
    else
        m_translateLabel2->setString(m_message->showUntranslated ? lang(texts::originalText)
                                                                 : lang(texts::translatedFrom, m_message->originalLang));
}

void MailDialogCell::toggleTranslation() {
    // The first tap asks for a translation. Once there is one, further taps only change which text
    // is shown, without a new request.
    if (m_message->translationMsg.empty()) return mailbox()->addLocalTranslate(m_message);
    m_message->showUntranslated = !m_message->showUntranslated;
    // The translation and the original may differ in height, so the list has to be laid out again.
    post("mailPerson_Chat_Change");
}

// Handlers of the buttons

void MailDialogCell::openPartner() const {
    // Letters and alliance conversations offer no actions for a tap on the portrait.
    if (m_message->type == MailInfo::Letter || m_message->type == MailInfo::AllianceConversation) return;
    PlayerInfoBtnPopUpView* actions = PlayerInfoBtnPopUpView::createBox();
    if (!actions) return;
    // In a chat room, the conversation's name and id are those of the room.
    const bool isInRoom = m_message->type == MailInfo::ChatRoom;
    actions->InitCommonBtns(isInRoom ? m_message->fromName : m_conversation->fromName,
                            isInRoom ? m_message->fromUid : m_conversation->fromUid, false);
    popups()->addPopupView(actions);
}

void MailDialogCell::onTranslateClick(Object*, ControlEvent) {
    // The conversation decides whether deleting is allowed, but only this one message is removed.
    if (mailButtons::mayDelete(*m_conversation)) mailbox()->removeMailDialog(m_conversation->uid, m_message->uid, CC_ITOA(m_message->type));
}

void MailDialogCell::showButtons() const {
    // A `deal` of 0 means that the message is not answered yet. The test for null is needed
    // because a failed request can call this after the row has lost its message.
    for (Button* button : {m_agreeBtn, m_refuseBtn}) button->setEnabled(m_message && m_message->deal == 0);
}

/// Marks the message as answered, and returns an outcome that undoes this if the request fails. The outcome refers to the message itself,
/// because this row may show another one by then.
Outcome MailDialogCell::answering() {
    // The message is marked before the request is sent, which disables both buttons at once, so a
    // second tap can't send another answer.
    m_message->deal = 1;
    showButtons();
    return Outcome(this).failed([this, question = m_message] {
        question->deal = 0;
        showButtons();
    });
}

void MailDialogCell::onAgreeClick(Object*, ControlEvent) {
    // The Ref holds the message for the whole method, even if the row is given another one
    // meanwhile.
    const Ref<MailDialogInfo> question = m_message;
    // Both checks for invitations come before answering(). A player who may not join leaves the
    // message unanswered and can accept it later.
    if (question->subType == MailDialogInfo::Invitation && data()->playerInfo.isInAlliance())
        return flyHintById(texts::alreadyInAnAlliance);
    if (question->subType == MailDialogInfo::Invitation && !JoiningPage::mayJoin()) return;
    const std::string allianceId = CC_ITOA(question->allianceId);
    Outcome outcome = answering();
    switch (question->subType) {
        case MailDialogInfo::Application: return request::acceptApplicant(question->fromUid, question->uid, allianceId, outcome);
        case MailDialogInfo::MoveInvitation: return followMoveInvitation(question->uid, question->pos);
        case MailDialogInfo::Invitation:
            // Only an accepted invitation changes the player's own alliance, so only this case
            // adds a step for success.
            return request::acceptInvitation(question->uid, allianceId, outcome.granted(&MailDialogCell::joinSuccess));
    }
}

void MailDialogCell::onRefuseBtn(Object*, ControlEvent) {
    const MailDialogInfo& question = *m_message;
    const std::string allianceId = CC_ITOA(question.allianceId);
    Outcome outcome = answering();
    switch (question.subType) {
        case MailDialogInfo::Application: return request::refuseApplicant(question.fromUid, question.uid, allianceId, outcome);
        case MailDialogInfo::Invitation: return request::refuseInvitation(question.uid, allianceId, outcome);
        case MailDialogInfo::MoveInvitation:
            // Refusing a move is confirmed with a hint once the request is granted. The other two
            // refusals pass the outcome on unchanged.
            outcome.granted([] { flyHintById(texts::invitationDeclined); });
            return request::refuseToMove(question.uid, question.fromUid, question.pos, outcome);
    }
}

void MailDialogCell::joinSuccess() {
    // The reply may arrive after the row has left the stage. The new alliance is then not entered
    // from here.
    if (isRunning()) enterInvitingAlliance();
}

}
