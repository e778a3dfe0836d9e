/*
 * Supplies what mails with rewards share: claiming, the guard against deleting an unclaimed
 * reward, and the stacking of blocks. m_cursorY is the lower end of the content so far; it starts
 * at the top and decreases with each part, so the order of the calls is the order on the page.
 * TextMailView fixes that order in addSections and leaves the body, the extra blocks and the
 * buttons to its subclasses.
 */
#include "Classes/view/popup/mail/reading/RewardMailView.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "engine/text/RichLabel.h"

namespace game {

namespace {
constexpr float middle = 320;
constexpr Size buttonSize{170, 64};
}

void RewardMailView::onEnter() {
    ReportView::onEnter();
    news()->addObserver(this, &RewardMailView::refreshContent, "mailGetRewardRefresh");
}

// Shows a hint as a side effect, so call it only when the player really tries to delete the mail.
bool RewardMailView::mayDelete() const {
    if (m_mail->hasReward()) flyHintById(texts::claimRewardFirst);
    return !m_mail->hasReward() && ReportView::mayDelete();
}

void RewardMailView::askForReward(Outcome outcome) {
    // A page that is covered by another one receives no notifications, so update it here.
    outcome.granted([this] {
        if (!isRunning()) refreshContent();
    });
    mailbox()->getMailReward(text::toInt(m_mail->uid), outcome);
}

void RewardMailView::appendBlock(Node* block, float gap) {
    // A null block is skipped without a gap, so callers can pass the result of create() directly.
    if (block) append(block, block->getContentSize().height, gap);
}

void RewardMailView::appendText(Node* label, float left, float leastHeight) {
    label->setAnchorPoint(0, 1);
    label->setPosition(left, m_cursorY - blockGap);
    m_contentNode->addChild(label);
    // With a gap of 10, a cursor at -100, a label 40 high and a least height of 120, the label's
    // top is at -110 and the cursor moves to -230.
    m_cursorY -= blockGap + std::max(leastHeight, label->getContentSize().height);
}

void TextMailView::addSections() {
    addBody();
    refrehsReward();
    addBlocks();
    setAllBtnPosition();
    showShareBtn();
    m_cursorY -= blockGap;
}

Node* TextMailView::createText(float width) {
    const LinkedText text = LinkedText::of(m_mail->showContent);
    // The label reports a tapped link by its index, so m_links must belong to the text on show. A
    // second call replaces the links of the first.
    m_links = text.links;
    RichLabel* label = RichLabel::create(text.marked, "Helvetica", 22, {width, 0});
    label->setLinkTarget(Callback::create(this, &TextMailView::onLinkClicked));
    return label;
}

void TextMailView::refrehsReward() {
    constexpr float pitch = 120;
    if (!m_mail->rewardId.empty()) appendBlock(MailRewardList::create(*m_mail, lang(texts::attachedRewards), pitch));
}

Button* TextMailView::createButton(const std::string& frame, const std::string& titleId, ControlMethod action) {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite(frame));
    button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("Mail_btn06.png"), ControlStateDisabled);
    button->setPreferredSize(buttonSize);
    button->setTitleSizeForState(22, ControlStateNormal);
    CCCommonUtils::setButtonTitle(button, lang(titleId));
    button->addTarget(this, action, ControlEventTouchUpInside);
    return button;
}

std::vector<Button*> TextMailView::createButtons() {
    if (m_mail->rewardId.empty()) return {};
    Button* collect = createButton("Mail_btn03.png", texts::claimReward, static_cast<ControlMethod>(&TextMailView::onRewardClick));
    collect->setClickSound("ui_collect");
    // The button remains after the reward has been claimed, but is disabled; it is missing only if
    // the mail never had a reward id.
    collect->setEnabled(m_mail->hasReward());
    return {collect};
}

void TextMailView::setAllBtnPosition() {
    constexpr std::size_t mostInRow = 3;
    constexpr float pitch = 190;
    std::vector<Button*> buttons = createButtons();
    // Of two buttons, the one created first goes to the right, for example collect to the right of
    // reply.
    if (buttons.size() == 2) std::swap(buttons[0], buttons[1]);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        // Each row is centred on its own. Four buttons give x = 130, 320 and 510 in the first row
        // and 320 in the second; two give 225 and 415.
        const std::size_t column = i % mostInRow, inRow = std::min(mostInRow, buttons.size() - (i - column));
        if (column == 0) m_cursorY -= blockGap + buttonSize.height;
        buttons[i]->setPosition(middle + pitch * (column - (inRow - 1) / 2.0f), m_cursorY + buttonSize.height / 2);
        m_contentNode->addChild(buttons[i]);
    }
}

void TextMailView::showShareBtn() {
    constexpr float iconScale = 0.7f, height = 88, margin = 25, between = 10;
    if (!m_mail->share) return;
    Button* button = createButton("btn_green3.png", "", static_cast<ControlMethod>(&TextMailView::onShareBtnClick));
    Node* holder = Node::create();
    holder->addChild(button);
    Sprite* icon = addPicture(holder, "facebook_icon.png");
    icon->setScale(iconScale);
    CCLabelZD* label = addLabel(holder, lang(texts::shareGiantHunt), 24, WHITE, {});
    // boundingBox() takes the icon's scale into account, which getContentSize() would not. With an
    // icon 40 wide and a text of 200, the width is 300, the icon's centre is at -105 and the text
    // starts at -75, which leaves 25 at both ends.
    const float iconWidth = icon->boundingBox().size.width, width = 2 * margin + iconWidth + between + drawnSize(label).width;
    button->setPreferredSize({width, height});
    icon->setPositionX(margin + (iconWidth - width) / 2);
    label->setPositionX(icon->getPositionX() + iconWidth / 2 + between);
    holder->setPosition(middle, m_cursorY - 60);
    m_contentNode->addChild(holder);
    m_cursorY -= 110;
}

void TextMailView::onLinkClicked(Object* index) {
    const auto* number = dynamic_cast<Value*>(index);
    // Anything but a number becomes m_links.size(), and a negative number becomes a huge one, so
    // both fail the range test below.
    const std::size_t link = number ? static_cast<std::size_t>(number->intValue()) : m_links.size();
    if (link < m_links.size() && isWebAddress(m_links[link])) GameController::getInstance()->goTurntoUrl(m_links[link]);
}

// The sender is the collect button itself, so no member is needed to disable it.
void TextMailView::onRewardClick(Object* sender, ControlEvent) { askForReward(Outcome(this).disabling(static_cast<Button*>(sender))); }

void TextMailView::onShareBtnClick(Object*, ControlEvent) {
    const PlayerInfo& player = data()->playerInfo;
    data()->isInOuterActivity = true;
    // One draw selects both the title and the description, so that the two match.
    const bool isOdd = data()->getRand(0, 10000) % 2;
    const std::string description =
        isOdd ? lang(texts::fightAtMySide) : lang(texts::kingdomWonRichSpoils, player.name, CC_ITOA(player.serverId));
    FBUtilies::fbPublishFeedDialog("Vornhold", lang(isOdd ? texts::joinTheHunt : texts::giantHasFallen), description,
                                   Settings::get("feedLink"), Settings::get("feedPictureFolder") + "King_Feed_1.png", 1);
}

}
