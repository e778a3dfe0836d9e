/*
 * Shows one chat message as a table row and handles the taps on it. The row keeps no pointer to
 * its message but a channel and an index, and looks the message up through `line()` whenever it
 * needs it. `heightOf` tells the table how tall the row is, and `setData` lays out the same
 * message; both use the text height stored in the message, so row and bubble agree. A tap passes
 * through `ccTouchBegan` and `ccTouchEnded` to the button, the menu or the sender's profile.
 * Translations are stored in the message, so they outlast the row.
 */
#include "Classes/view/popup/chat/ChatCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/answerOf.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/JoiningPage.h"
#include "Classes/view/popup/chat/ChatFunView.h"

namespace game {

namespace {
constexpr int touchPriority = 2, bubbleSheet = 504;
constexpr float textWidth = 410, textSize = 20, headSide = 105, flagScale = 0.3f, gap = 10;
// `tallRow` is the height of a row with a time and a short text. Without the time the row is
// `timeRow` lower, which makes 115.
constexpr float tallRow = 130, timeRow = 15;
/// A text up to this height fits into the bubble without enlarging it.
constexpr int plainText = 50;

const PlayerInfo& player() { return data()->playerInfo; }

/// Returns the text with at most ten line breaks, so that no message can push all others out of sight. Blanks replace further breaks.
std::string withFewLines(const std::string& text) {
    constexpr int mostBreaks = 10;
    constexpr char32_t lineSeparator = 0x2028, paragraphSeparator = 0x2029;
    int breaks = 0;
    std::vector<char32_t> shown;
    for (const char32_t each : utf8::decode(text)) {
        const bool isBreak = each == '\n' || each == '\r' || each == lineSeparator || each == paragraphSeparator;
        // Breaks are counted one by one, so "\r\n" uses up two of the ten. From the eleventh on, a
        // run of breaks becomes a single blank. `back()` has an element to read, because ten
        // breaks have been stored by then.
        if (!isBreak || ++breaks <= mostBreaks)
            shown.push_back(each);
        else if (shown.back() != ' ')
            shown.push_back(' ');
    }
    return breaks > mostBreaks ? utf8::encode(shown) : text;
}

/// Each reload of the list needs the heights of all messages, so the height is stored after the first measurement.
int textHeightOf(ChatInfo& line) {
    const auto heightOf = [](const std::string& text) { return ChatCell::getTextDimension(withFewLines(text)).height; };
    if (line.textHeight == 0)
        line.textHeight = static_cast<int>(std::max(heightOf(line.msg), line.translationMsg.empty() ? 0 : heightOf(line.translationMsg)));
    return line.textHeight;
}

// The first message has none before it and so never follows closely. The subtraction is done in 64
// bits so that it cannot overflow.
bool followsClosely(const ChatInfo& line, const ChatInfo* before) {
    return before && static_cast<std::int64_t>(line.time) - before->time < ChatController::timeRowGap;
}

// Leaves out the date if it is already known. In the country channel that means the date of the
// message before, elsewhere today's date. Example: a country message from the same day as its
// predecessor shows just the hour, while the first one of a new day shows the full text.
std::string timeTextOf(const ChatInfo& line, const ChatInfo* before, int channel) {
    if (followsClosely(line, before)) return "";
    constexpr std::size_t dateLength = 10;
    const std::string full = CCCommonUtils::timeStampToDHM(line.time);
    const std::string known = CCCommonUtils::timeStampToDHM(before && channel == ChatInfo::Country ? before->time : now());
    return full.substr(0, dateLength) == known.substr(0, dateLength) ? CCCommonUtils::timeStampToHour(line.time) : full;
}

// The reader's choice to see the original wins over an existing translation. Any text stored under
// the language's key in the defaults turns automatic translation off for that language.
bool wantsTranslation(const ChatInfo& line) {
    if (line.translationMsg.empty() || !data()->isTranslationOn || line.showUntranslated || line.isOwn()) return false;
    return !ChatController::checkSameLangBySystem(line.originalLang) &&
           defaults()->getStringForKey("LanguageTranslation.set." + line.originalLang).empty();
}

struct Rank {
    const char* mark;
    Color3 nameColor;
};

/// Colour of the name above the game's own messages. A player can have the same name, but never this colour.
constexpr Color3 heraldColor{128, 38, 140};

Rank rankOf(int gmFlag) {
    constexpr Color3 moderator{65, 119, 41}, master{33, 111, 169}, ordinary{111, 26, 0};
    switch (gmFlag) {
        case 2: return {"mod.png", moderator};
        case 3: return {"gm.png", master};
        case 4: return {"smod.png", moderator};
        case 5: return {"tmod.png", moderator};
        default: return {nullptr, ordinary};
    }
}
}

ChatCell* ChatCell::create(int channel, long index, Node* listNode, const std::string& id) {
    return initialised(new ChatCell, channel, index, listNode, id);
}

bool ChatCell::init(int channel, long index, Node* listNode, const std::string& id) {
    CCLoadSprite::doResourceByVekCommonIndex(bubbleSheet, true);
    Node* layout = TableViewCell::init() ? CCBLoadFile("ChatCell", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_listNode = listNode;
    // Must be read before `setData`, which enlarges the bubbles. `showBubble` adds each message's
    // growth to this height, so a row that is filled again does not keep growing.
    m_bubbleHeight = m_chatBG->getContentSize().height;
    setData(channel, index, id);
    return true;
}

void ChatCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_userNode, m_picNode, m_msgNode, m_topNode, m_touchNode1, m_touchNode2, m_joinBtn, m_nameLabel, m_msgLabel,
                 m_mark, m_vipLabel, m_timeLabel, m_left, m_right, m_otherRight, m_noticeleft, m_noticeright, m_chatBG, m_chatSelfBG,
                 m_sysBG, m_noticeBG);
}

void ChatCell::onEnter() {
    TableViewCell::onEnter();
    // `false` means that the touch is not swallowed, so other handlers, such as a list that
    // scrolls, receive it too.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
}

void ChatCell::onExit() {
    // Counterpart of `onEnter`: without it the dispatcher would go on sending touches to a row
    // that has left the screen.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    TableViewCell::onExit();
}

// Can return null, so callers check the result before using it.
ChatInfo* ChatCell::line() const { return chat()->lineAt(m_channel, m_index); }

// Sizes of texts and rows

Size ChatCell::getTextDimension(const std::string& text) {
    const TextStyle style{"Helvetica", textSize, Size(textWidth, 0), TextAlign::Left};
    // An empty text counts as one line high and has no width. The height of 0 in the style leaves
    // the height open, so long texts wrap at `textWidth`.
    return text.empty() || text == "\n" ? Size(0, measureText("sample", style).height) : measureText(text, style);
}

// Can be called before any row has shown the message. The stored time text is still empty then,
// and the gap to the message before decides. Example: a text 90 high makes a row of 170 with the
// time and of 155 without it.
float ChatCell::heightOf(int channel, long index) {
    ChatInfo* line = chat()->lineAt(channel, index);
    if (!line) return 0;
    const bool hasTime = !line->timeText.empty() || !followsClosely(*line, chat()->lineAt(channel, index - 1));
    return tallRow + std::max(0, textHeightOf(*line) - plainText) - (hasTime ? 0 : timeRow);
}

// Showing a message in the row

void ChatCell::setData(int channel, long index, const std::string& id) {
    m_channel = channel;
    m_index = index;
    m_id = id;
    ChatInfo* shown = line();
    if (!shown) return;
    // The time text is made once per message and then kept, so later calls show the same text even
    // when the day has changed.
    if (!std::exchange(shown->timeTextReady, true)) shown->timeText = timeTextOf(*shown, chat()->lineAt(channel, index - 1), channel);
    m_timeLabel->setString(shown->timeText);

    constexpr int roomInBubble = 45;
    // A text 50 high leaves the bubble as it is, and one of 90 enlarges it by 45. The nodes above
    // the text move up by the same amount, because positions are measured from the row's lower
    // edge.
    const float growth = textHeightOf(*shown) > plainText ? textHeightOf(*shown) - roomInBubble : 0;
    m_topNode->setPositionY(growth);
    m_userNode->setPositionY(growth);
    showPicture(*shown);
    showName(*shown);
    showText(*shown, wantsTranslation(*shown));
    showBubble(*shown, growth);
    showButton(*shown, growth);
}

void ChatCell::showPicture(const ChatInfo& line) {
    // On a board the picture can be a flag or a portrait, so whatever the former message left
    // behind is removed first.
    if (m_channel == ChatInfo::Board) m_picNode->removeAllChildren();
    if (m_channel == ChatInfo::Board && line.sourceType == ChatInfo::inAlliancesName) {
        Node* flag = AllianceFlagPar::create(line.senderPic.empty() ? "Allance_flay.png" : line.senderPic + ".png");
        flag->setScale(flagScale);
        flag->setPosition(headSide / 2, headSide / 2);
        m_picNode->addChild(flag);
    } else {
        PlayerHead::showIn(m_picNode, headSide, line.senderPic, line.senderUid, line.senderPicVer);
    }
}

// Works from left to right, because each position depends on the text before it: the name starts
// after the VIP level, and the mark after the name. Without a VIP level the name takes its place.
// Boards show neither VIP level nor rank.
void ChatCell::showName(const ChatInfo& line) {
    const bool isBoard = m_channel == ChatInfo::Board, hasVip = !isBoard && line.vip > 0;
    m_vipLabel->setString(hasVip ? lang(texts::vipLevelPrefix, std::to_string(line.vip)) : "");
    m_nameLabel->setString(m_channel == ChatInfo::Country ? nameWithAlliance(line.name, line.asn, " ") : line.name);
    m_nameLabel->setPositionX(m_vipLabel->getPositionX() + (hasVip ? m_vipLabel->getTextSize().width + gap : 0));

    const Rank rank = rankOf(isBoard ? 0 : line.gmFlag);
    m_nameLabel->setColor(line.senderUid == ChatInfo::systemSender ? heraldColor : rank.nameColor);
    m_mark->setVisible(rank.mark != nullptr);
    if (!rank.mark) return;
    m_mark->setDisplayFrame(CCLoadSprite::loadResource(rank.mark));
    m_mark->setPositionX(m_nameLabel->boundingBox().getMaxX() + gap);
}

void ChatCell::showText(const ChatInfo& line, bool translated) {
    // Remembered for `onTranslateClick`, which switches to the other text.
    m_showsTranslation = translated;
    m_msgLabel->setString(withFewLines(translated ? line.translationMsg : line.msg));
}

void ChatCell::showBubble(const ChatInfo& line, float growth) {
    constexpr float leftX = 20, rightHeadX = 500, rightBubbleX = -102;
    const bool isAllied = player().isInAlliance() && line.allianceId == player().getAllianceId();
    // On a board the whole alliance of the player stands on the right, elsewhere just the player.
    // A message on the right can therefore be someone else's, and `m_otherRight` is the tail for
    // that case.
    const bool isRight = m_channel == ChatInfo::Board ? isAllied : line.isOwn();
    m_userNode->setPositionX(isRight ? rightHeadX : leftX);
    m_msgNode->setPositionX(isRight ? rightBubbleX : leftX);

    const bool isTalk = line.post == ChatInfo::Ordinary, isNotice = line.post == ChatInfo::PaidNotice && m_channel == ChatInfo::Country;
    m_left->setVisible(isTalk && !isRight);
    m_right->setVisible(isTalk && isRight && line.isOwn());
    m_otherRight->setVisible(isTalk && isRight && !line.isOwn());
    m_noticeleft->setVisible(isNotice && !isRight);
    m_noticeright->setVisible(isNotice && isRight);
    // Exactly one bubble is visible. A paid notice outside the country channel is neither talk nor
    // notice here, so it gets `m_sysBG`.
    NineSlice* shown = isNotice ? m_noticeBG : !isTalk ? m_sysBG : line.isOwn() ? m_chatSelfBG : m_chatBG;
    for (NineSlice* bubble : {m_chatBG.get(), m_chatSelfBG.get(), m_sysBG.get(), m_noticeBG.get()}) bubble->setVisible(bubble == shown);
    shown->setContentSize(shown->getContentSize().width, m_bubbleHeight + growth);
    m_touchNode1->setContentSize(shown->getContentSize());
}

void ChatCell::showButton(const ChatInfo& line, float growth) {
    const bool isReport = line.post == ChatInfo::BattleReport || line.post == ChatInfo::ScoutReport;
    // Invitations need a player without an alliance and reports a player with one, so the button
    // never has to serve both.
    const bool mayJoin = !player().isInAlliance() && !alliances()->isApplied(line.allianceId);
    const bool invites = m_channel == ChatInfo::Country && line.post == ChatInfo::Recruitment && mayJoin;
    const bool reports = m_channel == ChatInfo::Alliance && isReport && player().isInAlliance();
    constexpr float besideButton = 380;
    // Set before the early return, so that a row which showed a report before gets its full text
    // width back. Beside a report's button the text is narrower.
    m_msgLabel->setDimensions(reports ? Size(besideButton, plainText + growth) : Size(textWidth, 0));
    m_joinBtn->setVisible(invites || reports);
    if (!m_joinBtn->isVisible()) return;
    CCCommonUtils::setButtonSprite(m_joinBtn, invites ? "button_green.png" : "liaotian_mail.png");
    CCCommonUtils::setButtonTitle(m_joinBtn, invites ? lang(texts::joinFromChat) : "");
    m_joinBtn->setPreferredSize(invites ? Size(116, 34) : Size(51, 48));
    m_joinBtn->setPosition(invites ? Point(466, 84 + growth) : Point(530, 49));
}

// Touch handlers

bool ChatCell::ccTouchBegan(Touch* touch) {
    // Compared again in `openActions`: if a popup has opened or closed during the touch, the menu
    // stays shut.
    m_popupCount = popups()->getCurrViewCount();
    // Rows can reach beyond the visible part of the list, and touches out there do not belong to
    // them.
    if (m_listNode && !isTouchInside(m_listNode, touch)) return false;
    return isTouchOnShown(m_touchNode1, touch) || isTouchOnShown(m_touchNode2, touch);
}

void ChatCell::ccTouchEnded(Touch* touch) {
    const ChatInfo* touched = line();
    // More vertical movement than `steadyFinger` means that the list was scrolled, not that the
    // row was tapped.
    if (!touched || std::abs(touch->getLocation().y - touch->getStartLocation().y) > steadyFinger) return;
    // The button is tested first, because otherwise a tap on it could count as a tap on the bubble
    // behind it.
    if (m_joinBtn->isVisible() && isTouchInside(m_joinBtn, touch))
        onButtonTap(*touched);
    else if (isTouchInside(m_touchNode1, touch))
        openActions(touch->getLocation());
    else if (isTouchInside(m_touchNode2, touch) && m_channel != ChatInfo::Board && touched->senderUid != ChatInfo::systemSender)
        chat()->showPlayerInfo(std::string(touched->senderUid));
}

void ChatCell::onButtonTap(const ChatInfo& line) {
    if (line.post == ChatInfo::BattleReport) return chat()->viewBattleReport(line.senderUid, text::toInt(line.reportUid), line.time);
    if (line.post == ChatInfo::ScoutReport) return chat()->viewDetectReport(line.senderUid, text::toInt(line.detectReportUid));
    if (!JoiningPage::mayJoin()) return;
    // The callback copies the alliance's tag and uses nothing of the row, which may show another
    // message by the time the answer arrives. If the player is still without an alliance then, the
    // request was just an application, and the hint says so.
    request::joinAlliance(line.allianceId, Outcome().granted([tag = line.asn] {
        if (!player().isInAlliance()) CCCommonUtils::flyHint("quest_icon_1.png", "", lang(texts::applicationSent, tag));
        // Other messages may contain invitations to the same alliance, so update them all.
        post("chat_update");
    }));
}

void ChatCell::openActions(Point place) {
    if (m_channel == ChatInfo::Country) chat()->selectedIndex = m_index;
    // `m_id` is the id of the alliance whose board is shown. Visitors from elsewhere get no menu
    // on it.
    const bool isForeignBoard = m_channel == ChatInfo::Board && (!player().isInAlliance() || player().getAllianceId() != m_id);
    if (!isForeignBoard && popups()->getCurrViewCount() == m_popupCount)
        popups()->addPopupView(ChatFunView::create(m_index, m_channel, place));
}

// Translating a message and blocking its sender

void ChatCell::onTranslateClick() {
    ChatInfo* shown = line();
    if (!shown) return;
    if (m_showsTranslation || !shown->translationMsg.empty()) {
        // If the translation is visible now, the reader wants the original, and the other way
        // round. The choice is stored in the message, so `wantsTranslation` respects it when the
        // row is filled again.
        shown->showUntranslated = m_showsTranslation;
        return showText(*shown, !m_showsTranslation);
    }
    shown->showUntranslated = m_channel != ChatInfo::Board;
    if (m_channel != ChatInfo::Board) return chat()->addLocalTranslate(shown);
    // The answer is matched by the message's serial number, because the row or the message's index
    // may have changed in the meantime.
    const auto translated = [this, serial = shown->serial](Object* result) { setTranslation(result, serial); };
    (new TranslateCommand(shown->msg))->sendAndRelease(Outcome(this).granted(translated));
}

// Stores the translation even if this row has moved on to another message, and changes the visible
// text only if it has not. The answer is dropped if the message no longer exists. An empty
// translation leaves the original on show.
void ChatCell::setTranslation(Object* result, unsigned serial) {
    const Dictionary* answer = answerOf(result);
    ChatInfo* translated = chat()->findLine(serial);
    if (!answer || !translated) return;
    translated->setTranslation(answer->stringForKey("translationMsg"));
    post("chat_update");
    if (translated == line()) showText(*translated, !translated->translationMsg.empty());
}

void ChatCell::onShieldClick() {
    if (data()->chatShieldInfo.isReachLimit()) return CCCommonUtils::flyText(lang(texts::blockListIsFull));
    if (const ChatInfo* shown = line()) YesNoDialog::show(lang(texts::askToBlockPlayer, shown->name));
}

}
