/*
 * Draws one mail in a list row and turns touches on it into a tap, a swipe or a choice for
 * deletion. `initRow` loads the layout and ends in `setData`, which can run again with another
 * mail or with none and hands the drawing to the derived class's `refreshView`. A touch goes from
 * `ccTouchBegan` to `ccTouchEnded`, which separates taps from swipes and passes taps to `onTap`.
 * The rows share `s_rowOpened`, the row whose delete button is uncovered, and close it through a
 * notification.
 */
#include "Classes/view/popup/mail/MailRow.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

namespace {
constexpr int behindLists = 2;
constexpr float rightMargin = 45, boxRoom = 60, pictureSide = 94, wordGap = 5;
constexpr int labelCount = 4;

// A null dictionary counts as 0, so a report that lacks one side's totals still gives numbers.
std::int64_t figureOf(const Dictionary* figures, const char* key) { return figures ? figures->intForKey(key) : 0; }
}

// A swipe sets this when it ends with the row open. While it names a row, the other rows neither
// move nor react to taps except by closing it.
Weak<MailRow> MailRow::s_rowOpened;

bool MailRow::initRow(MailInfo* mail, TableView* table) {
    m_ccbNode = CCBLoadFile("MailRender", this, this);
    if (!m_ccbNode) return false;
    const Size size = m_ccbNode->getContentSize();
    setContentSize(size);
    // Needed before `setData` below, because the derived row's `refreshView` may call
    // `showEditMode`, which places the box and the badge by this edge.
    m_rightEdgeX = size.width - rightMargin;
    m_deleteText->setString(lang(texts::deleteMail));
    m_loadingMoreText = CCLabelZD::create(lang(texts::pullUpForMore), 22);
    m_loadingMoreText->setColor({153, 122, 83});
    m_loadingMoreText->setPosition(Point(size.width / 2, 40));
    // The same constant is the z-order, which puts the text above the other children, and the tag
    // by which it can be found.
    addChild(m_loadingMoreText, loadingTextTag, loadingTextTag);
    setData(mail, table);
    return true;
}

void MailRow::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_moveNode, m_mailBg, m_touchMask, m_picNode, m_nameText, m_timeText, m_rewardNode1, m_mailRwardIcon,
                 m_unreadNumBG, m_unreadNumText, m_editNode, m_sprSel, m_deleteBG, m_deleteText, m_deleteClick);
}

void MailRow::onEnter() {
    TableViewCell::onEnter();
    news()->addObserver(this, &MailRow::onDeleteStatusFlag, "mailListdeleterecover");
    news()->addObserver(this, &MailRow::refreshRewardIcon, "mailGetRewardRefresh");
    news()->addObserver(this, &MailRow::showDelState, "mail_del_msg");
    // Delegates with lower numbers are asked first. Because the row swallows touches, one that it
    // accepts does not reach the delegates after it.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, behindLists, true);
    // The text says how long ago the mail came, so it goes stale while the row stays on screen.
    schedule(&MailRow::showAge, 10);
}

void MailRow::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    news()->removeAllObservers(this);
    // The row can leave in the middle of a touch, and with its delegate removed it gets no end of
    // that touch. Without this call the table could stay unable to scroll.
    endTouch();
    // Also clears `s_rowOpened` if it is this row, which would otherwise keep blocking the others.
    setDeleteStatusFlag(true);
    TableViewCell::onExit();
}

void MailRow::setData(MailInfo* mail, TableView* table) {
    m_mailInfo = mail;
    m_tableView = table;
    m_ccbNode->setVisible(mail);
    m_loadingMoreText->setVisible(!mail);
    // The row may have been left open for its previous mail, so it closes before the new one is
    // drawn.
    setDeleteStatusFlag(true);
    if (mail)
        refreshView();
    else
        m_loadingMoreText->setString(lang(texts::pullUpForMore));
}

void MailRow::showLoadingMoreAnim() {
    if (!m_mailInfo) m_loadingMoreText->setVisible(true);
}

// Showing the mail in the row

void MailRow::resizeString(std::string& text, int length) {
    const std::string dots = "...";
    // Lengths count characters, not bytes. With a `length` of 40, a text of 43 stays whole, since
    // cutting it would save nothing, and one of 44 becomes 40 and the dots.
    if (utf8::length(text) > length + dots.size()) text = utf8::substr(text, 0, length) + dots;
}

void MailRow::showAge(float) {
    if (!m_mailInfo) return;
    const int age = now() - m_mailInfo->createTime;
    // A mail that is 47 hours old still shows its age; from 48 hours on the row shows the date.
    m_timeText->setString(age >= 2 * secondsPerDay ? CCCommonUtils::timeStampToMD(m_mailInfo->createTime) : agoText(age));
}

Sprite* MailRow::showAttachment(const std::string& frameName) {
    // Comes before the check, so that a redrawn row loses the badge of its previous mail or of a
    // reward taken since.
    m_mailRwardIcon->removeAllChildren();
    if (!m_mailInfo->hasReward()) return nullptr;
    Sprite* badge = CCLoadSprite::createSprite(frameName);
    m_mailRwardIcon->addChild(badge);
    return badge;
}

void MailRow::refreshRewardIcon(Object* uid) {
    // The cast gives null if the notification carries no string. Every row on screen gets the
    // notification, and only the one with this uid drops its badge.
    const auto* taken = dynamic_cast<String*>(uid);
    if (m_mailInfo && taken && taken->text() == m_mailInfo->uid) m_mailRwardIcon->removeAllChildren();
}

void MailRow::showEditMode(bool isChosen) {
    const bool isOn = mailbox()->delState;
    m_editNode->setVisible(isOn);
    m_sprSel->setVisible(isChosen);
    // The box and the badge swap places. In a row 640 wide the right edge is 595: in edit mode the
    // box is there and the badge at 535, otherwise the badge is at 595.
    m_editNode->setPositionX(isOn ? m_rightEdgeX : m_rightEdgeX - boxRoom);
    m_mailRwardIcon->setPositionX(isOn ? m_rightEdgeX - boxRoom : m_rightEdgeX);
}

void MailRow::showDelState(Object*) {
    if (m_mailInfo) showEditMode(false);
}

// `fontSize` counts only in the first call, since the labels are created once and then reused.
void MailRow::resetSummary(float fontSize, float width, Color3 color) {
    // This removes pictures that a derived row has added too. The labels survive because
    // `m_labels` holds them, and they are added again below.
    m_rewardNode1->removeAllChildren();
    while (m_labels.size() < labelCount) m_labels.push_back(CCLabelZDTTF::create("", fontSize));
    for (Label* label : m_labels) {
        label->setString("");
        label->setColor(color);
        label->setAnchorPoint(Point(0, 0.5f));
        label->setPosition(Point());
        label->setHorizontalAlignment(TextAlign::Left);
        m_rewardNode1->addChild(label);
    }
    // A fixed width with height 0 lets the summary wrap and grow downwards. `fitSummary` measures
    // that height.
    m_labels[0]->setDimensions(Size(width, 0));
}

void MailRow::setSummary(std::string text, int length) {
    // The maximum length of a summary. A letter may be longer, but no row can show more characters.
    constexpr int longest = 120;
    // Line breaks in the mail would use up the little height there is, so the text wraps only at
    // the label's width.
    std::replace(text.begin(), text.end(), '\n', ' ');
    resizeString(text, length ? length : longest);
    m_labels[0]->setString(text);
}

// Needs the labels from `resetSummary` and takes at most `labelCount` texts, as the index is not
// checked.
void MailRow::showInLine(const std::vector<std::string>& texts) {
    // Without the fixed width, the label is as wide as its text, and the next one can follow
    // directly: after a text 50 wide it starts at 55.
    m_labels[0]->setDimensions(Size());
    float x = 0;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        m_labels[i]->setString(texts[i]);
        m_labels[i]->setPositionX(x);
        x += m_labels[i]->getContentSize().width + wordGap;
    }
}

void MailRow::showExploration() {
    std::vector<std::string> line;
    const Array* rewards = m_mailInfo->exploreReward;
    // Stops at the first experience reward, because `line` is then no longer empty.
    for (long i = 0; rewards && rewards->dictAt(i) && line.empty(); ++i)
        if (rewardTypeOf(rewards->dictAt(i)) == REWARD_EXP) line = {"EXP", "+" + CC_CMDITOA(rewardValueOf(rewards->dictAt(i)))};
    // The count is checked first because `back()` needs at least one key. Without experience, the
    // losses start at the first label.
    if (const Dictionary* losses = m_mailInfo->exploreTrap; losses && losses->count())
        line.insert(line.end(), {lang(texts::lossesLabel), CC_CMDITOA(losses->intForKey(losses->keys().back()))});
    m_nameText->setString(lang(texts::explorationReport));
    // With neither figure, the summary set earlier stays.
    if (!line.empty()) showInLine(line);
}

void MailRow::fitSummary(float height) {
    Label* summary = m_labels[0];
    const float taken = summary->getContentSize().height;
    // A filled second label means that `showInLine` has run, and its texts must stay whole.
    if (taken <= height || !m_labels[1]->getString().empty()) return;
    const std::string text = summary->getString();
    // Cuts in proportion to the height. A summary of 50 characters that is 90 high, where 60 is
    // allowed, gives 1.5, rounded up to 2, so 25 characters and the dots remain.
    summary->setString(utf8::substr(text, 0, utf8::length(text) / static_cast<std::size_t>(std::ceil(taken / height))) + "...");
}

Sprite* MailRow::showPicture(const std::string& name, bool mayGrow) {
    constexpr float faceScale = 0.9f;
    m_picNode->removeAllChildren();
    Sprite* picture = CCLoadSprite::createSprite((name.empty() ? "mail_icon2" : name) + ".png");
    // The lower bound of 1 prevents a division by zero for a picture without width.
    const float fit = pictureSide / std::max(1.0f, picture->getContentSize().width);
    // A picture 188 wide is halved, and in the personal tab scaled to 0.45. One 47 wide is doubled
    // if it may grow and otherwise keeps its size.
    picture->setScale((mayGrow ? fit : std::min(1.0f, fit)) * (m_mailInfo->tabType == MailInfo::PersonalTab ? faceScale : 1));
    m_picNode->addChild(picture);
    return picture;
}

std::string MailRow::pictureOfReport() const {
    switch (m_mailInfo->type) {
        case MailInfo::Monsters: return "mail_icon18";
        case MailInfo::Occupation: return "mail_icon9";
        case MailInfo::Gathered: return "mail_icon5";
        // `m_isAttacker` must already be set for this mail, or the picture follows the row's
        // previous battle.
        case MailInfo::Battle: return m_isAttacker ? "mail_icon4_1" : "mail_icon4";
        case MailInfo::Scouting:
        case MailInfo::Scouted: return "mail_icon8";
        case MailInfo::Exploration: return "mail_icon14";
        case MailInfo::UpdateNotice: return "mail_icon16";
        default: return "";
    }
}

// Helpers of the attacker count as attackers. A player found neither among them nor as `atkUser`
// is treated as the defender.
bool MailRow::isPlayerAttacker() const {
    const std::string& player = data()->playerInfo.uid;
    const Array* helpers = m_mailInfo->atkHelper;
    for (long i = 0; helpers && helpers->objectAtIndex(i); ++i)
        if (helpers->stringAt(i) == player) return true;
    return m_mailInfo->atkUser && m_mailInfo->atkUser->stringForKey("uid") == player;
}

void MailRow::calculateKillandLoss() {
    const MailInfo& mail = *m_mailInfo;
    const bool attacked = isPlayerAttacker();
    const Dictionary* side = attacked ? mail.atkUser : mail.defUser;
    // If the user entry of the player's side has an `npcId`, both figures come from `defReport`,
    // whichever side that is.
    if (side && !side->stringForKey("npcId").empty()) {
        m_killNum = sumOf(mail.defReport, "kill");
        m_lossNum = sumOf(mail.defReport, "dead");
    } else if (attacked) {
        m_killNum = figureOf(mail.atkArmyTotal, "kill") + sumOf(mail.atkGenKill);
        m_lossNum = figureOf(mail.atkArmyTotal, "dead");
    } else {
        // Only a defender gets kills from towers and forts. For example, 100 by the army, 20 from
        // `defGenKill` and 5 by walls make 125.
        const std::int64_t byWalls = sumOf(mail.defTowerKill, "kill") + sumOf(mail.defFortLost, "kill");
        m_killNum = figureOf(mail.defArmyTotal, "kill") + sumOf(mail.defGenKill) + byWalls;
        m_lossNum = figureOf(mail.defArmyTotal, "dead");
    }
}

// Touch handlers

bool MailRow::ccTouchBegan(Touch* touch) {
    // Returning false leaves the touch to other delegates, such as the table. `m_isTouched`
    // refuses a second finger while the first is down.
    if (!m_mailInfo || !m_tableView || m_tableView->isTouchMoved() || m_isTouched || !isTouchOnShown(this, touch)) return false;
    m_isTouched = true;
    m_touchMask->setVisible(true);
    return true;
}

void MailRow::ccTouchMoved(Touch* touch) {
    if (isAnotherRowOpen() || !m_tableView) return;
    if (!m_swipe.follow(touch, m_moveNode, m_tableView)) m_touchMask->setVisible(false);
}

void MailRow::endTouch() {
    // The flag is cleared as it is read, so the table is switched on again only by the row that
    // had the touch, and a second call does nothing to it.
    if (std::exchange(m_isTouched, false) && m_tableView) m_tableView->setTouchEnabled(true);
    m_touchMask->setVisible(false);
}

void MailRow::ccTouchCancelled(Touch*) {
    endTouch();
    setDeleteStatusFlag(false);
}

void MailRow::ccTouchEnded(Touch* touch) {
    endTouch();
    if (!m_mailInfo || !m_tableView) return;
    // The touch is used up by closing the other row, so it neither opens a mail nor starts a
    // swipe.
    if (isAnotherRowOpen()) return post("mailListdeleterecover");
    const Point way = touch->getLocation() - touch->getStartLocation();
    if (std::abs(way.x) <= steadyFinger && std::abs(way.y) <= m_tapHeight) return onTap(touch);
    // No other row is open at this point, so writing null loses nothing.
    s_rowOpened = m_swipe.settle(touch, m_moveNode, m_tableView) ? this : nullptr;
}

void MailRow::onTap(Touch* touch) {
    const bool isOnBox = m_editNode->isVisible() && isTouchInside(m_editNode, touch), isOnFace = isTouchInside(m_moveNode, touch);
    // Read before the row closes below, because closing changes the answer. The button counts only
    // while the row is open, since the face covers it otherwise.
    const bool wasOpen = m_swipe.isOpen(), isOnButton = wasOpen && isTouchInside(m_deleteClick, touch);
    setDeleteStatusFlag(false);
    if (!isOnFace && !isOnButton) return;
    playTapSound();
    if (isOnBox)
        deleteMailByOp();
    else if (isOnButton)
        onDeleteMail();
    else if (!wasOpen)
        showReadPopUp();
}

void MailRow::setDeleteStatusFlag(bool immediate) {
    m_swipe.close(m_moveNode, !immediate);
    // Another row may be the open one, and closing this row must not make the others forget it.
    if (s_rowOpened == this) s_rowOpened = nullptr;
}

// Opening and deleting the mail

void MailRow::openConversationAnew() const {
    const int office = data()->playerInfo.gmFlag;
    // The kind depends on the player's own `gmFlag`, not on the mail's type: 2 and 5 give
    // `Moderator`, other values `Letter`.
    const int kind = office == 2 || office == 5 ? MailInfo::Moderator : MailInfo::Letter;
    mailbox()->openMailDialogViewFirst(m_mailInfo->fromName, m_mailInfo->fromUid, "", kind);
}

void MailRow::onDeleteMail() {
    if (m_mailInfo->hasReward()) return flyHintById(texts::claimRewardFirst);
    if (m_mailInfo->save) return flyHintById(texts::mailIsSaved);
    // `onTap` has already begun to close the row; this finishes it at once, before the command can
    // change the list.
    setDeleteStatusFlag(true);
    onDeleteMailCommand();
}

void MailRow::deleteMailByOp() {
    // The check mark itself holds the state: a tap reverses it, and the mailbox's list of chosen
    // mails follows.
    const bool isChosen = !m_sprSel->isVisible();
    m_sprSel->setVisible(isChosen);
    if (isChosen)
        mailbox()->addToOpMails(m_mailInfo->key(), 0);
    else
        mailbox()->removeFromOpMails(m_mailInfo->key(), 0);
}

}
