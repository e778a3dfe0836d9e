/*
 * Draws the feature rows and log entries of the alliance's information page and opens what lies
 * behind them. A feature row picks its text, icon and target by its `Feature`, and updates its
 * badge from notices while it is on the screen. A log entry is laid out around the measured height
 * of its text; `heightOf` and `setData` share the same helpers for this, so that the reserved
 * space fits the drawing. A tap on an entry first plays a short flash, and only then does `act`
 * run.
 */
#include "Classes/view/popup/alliance/AllianceInfoCells.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/alliance/AllianceEventInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/alliance/AllianceEditAnnounceView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"
#include "Classes/view/popup/alliance/cooperation/AllianceShopView.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"

namespace game {

namespace {
using Event = AllianceEventInfo;

/// Text id and icon of each feature, indexed by `Feature`.
const struct {
    const char *textId, *icon;
} features[] = {{texts::allianceMembers, "icon_alliance.png"},
                {texts::allianceWars, "button_alliancebattle.png"},
                {texts::allianceShop, "allianceShop.png"},
                {texts::allianceHelp, "allianceHelp.png"},
                {texts::leaveNote, "icon_comment.png"}};
/// Icons of the log entries, indexed by `AllianceEventInfo::Kind`.
constexpr const char* eventIcons[] = {"event_fail.png",      "event_fail.png",     "event_science.png",  "event_add.png",
                                      "event_exit.png",      "event_announce.png", "event_announce.png", "tile_pop_icon21.png",
                                      "tile_pop_icon21.png", "event_announce.png", "event_announce.png"};
constexpr float bodyWidth = 534, leastBody = 56, textWidth = 515, fontSize = 20;
constexpr int sameMoment = 600, teaserLength = 50;

// An announcement without text stands for the default one, so measuring, drawing and editing all
// get their text here.
std::string contentOf(Event* event) {
    const std::string content = event->getContent();
    return content.empty() && event->kind == Event::Announcement ? lang(texts::defaultAnnouncement) : content;
}

// Lays the text out in a label that is never shown, to learn its height once wrapped to a width of
// 515. A text 70 high gives 6 + 70 = 76; one 20 high gives 26, which is raised to 56.
float bodyHeight(const std::string& content) {
    CCLabelZD* label = CCLabelZD::create(content, fontSize);
    label->setDimensions(textWidth, 0);
    return std::max(leastBody, 6 + label->boundingBox().size.height);
}

// The newest entry has no `newer` and shows its time. Others are compared with their neighbour,
// not with the last time shown: at times 10000, 9500 and 8900, the second is 500 older and shows
// none, while the third is 600 older than the second and does.
bool showsTime(const Event* event, const Event* newer) { return !newer || newer->time - event->time >= sameMoment; }

std::string timeOf(const Event* event) {
    const bool isToday = CCCommonUtils::timeStampToYMD(event->time) == CCCommonUtils::timeStampToYMD(now());
    return isToday ? CCCommonUtils::timeStampToHour(event->time) : CCCommonUtils::timeStampToDHM(event->time);
}
}

AllianceFunCell* AllianceFunCell::create(Feature feature, AllianceInfo* alliance) {
    return initialised(new AllianceFunCell, feature, alliance);
}

bool AllianceFunCell::init(Feature feature, AllianceInfo* alliance) {
    constexpr float iconSize = 80;
    const Node* layout = CCBLoadFile("AllianceFunCell", this, this);
    if (!layout) return false;
    m_feature = feature;
    m_alliance = alliance;
    setContentSize(layout->getContentSize());
    m_nameTxt->setString(lang(features[feature].textId));
    m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(features[feature].icon), iconSize));
    TapArea::addTo(m_renderBG, [this] { open(); });
    return true;
}

void AllianceFunCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_iconNode, m_renderBG, m_helpNumNode, m_nameTxt, m_helpNumTxt);
}

void AllianceFunCell::onEnter() {
    Node::onEnter();
    showCount();
    for (const char* change : {"msg_change_alliance_military_num", "msg_alliance_help_num_change", "alliance_get_notify_count"})
        news()->addObserver(this, &AllianceFunCell::showCount, change);
}

void AllianceFunCell::onExit() {
    // Undoes the registration in `onEnter`. Changes missed while the cell is off the screen are
    // caught up by the call of `showCount` when it enters again.
    news()->removeAllObservers(this);
    Node::onExit();
}

void AllianceFunCell::showCount(Object*) {
    // Only Wars and Help have a count. Both numbers belong to the player's own alliance, which is
    // why a row about another alliance gets 0 below.
    const int count = m_feature == Wars ? ownAlliance().militaryNum : m_feature == Help ? ownAlliance().helpCount : 0;
    allianceScreens::showBadge(m_helpNumNode, m_helpNumTxt, m_alliance->isOwn() ? count : 0);
}

void AllianceFunCell::open() {
    playTapSound();
    switch (m_feature) {
        case Members: return allianceScreens::openMembers(m_alliance->uid);
        case Wars: return allianceScreens::open(AllianceWarPopupView::create());
        case Shop: return allianceScreens::open(AllianceShopView::create(0, 1));
        case Help: return allianceScreens::open(AllianceHelpView::create(true));
        case Board: return allianceScreens::openBoard(m_alliance->uid);
    }
}

AllianceEventCell* AllianceEventCell::create() { return initialised(new AllianceEventCell); }

float AllianceEventCell::heightOf(AllianceEventInfo* event, const AllianceEventInfo* newer) {
    constexpr float overFirst = 48, withTime = 38, withoutTime = 8;
    // A body of 76 takes 76 + 48 = 124 for the newest entry, 114 for another with a time and 84
    // without. The whole text is measured, not the shortened one of a teaser.
    return bodyHeight(contentOf(event)) + (!newer ? overFirst : showsTime(event, newer) ? withTime : withoutTime);
}

bool AllianceEventCell::init() {
    if (!CCBLoadFile("AllianceEventCell", this, this)) return false;
    TapArea::addTo(m_clickBg, [this] { flash(); });
    return true;
}

void AllianceEventCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_icon, m_node2, m_cellBg, m_clickBg, m_stripe, m_timeTxt, m_contentTxt);
}

void AllianceEventCell::setData(AllianceEventInfo* event, const AllianceEventInfo* newer, bool isTeaser) {
    m_event = event;
    const std::string whole = contentOf(event), start = CCCommonUtils::subStrByUtf8(whole, 0, teaserLength);
    // Comparing with the first 50 characters shows whether anything was cut: a text of 50 stays as
    // it is, one of 60 becomes its first 50 and three dots.
    const std::string content = isTeaser && start != whole ? start + "..." : whole;
    const float height = bodyHeight(content);
    m_contentTxt->setString(content);
    m_contentTxt->setPositionY(height / 2);
    m_icon->setPositionY(height / 2);
    m_node2->setPositionY(height);
    m_node2->setVisible(showsTime(event, newer));
    m_timeTxt->setString(timeOf(event));
    m_cellBg->setContentSize(bodyWidth, height);
    m_clickBg->setContentSize(bodyWidth, height);
    m_clickBg->setVisible(!isTeaser);
    // A flash leaves the overlay at an opacity of 2, so a reused cell has to start from 0 again.
    m_clickBg->setOpacity(0);
    showKind();
}

void AllianceEventCell::showKind() {
    constexpr float iconSize = 50;
    const int kind = m_event->kind;
    const bool isBad = kind == Event::MineAttacked || kind == Event::CityAttacked;
    // Attacks are red, research is blue and the rest green. A CityAttacked entry uses
    // "Alliance_info_Red.png" with the stripe "Alliance_info_Red_02.png"; the other colours take
    // the stripe ending in "_01".
    const std::string colour = isBad ? "Alliance_info_Red" : kind == Event::Research ? "Alliance_info_blue" : "Alliance_info_green";
    m_cellBg->setSpriteFrame(CCLoadSprite::loadResource(colour + ".png"));
    m_stripe->setSpriteFrame(CCLoadSprite::loadResource(colour + (isBad ? "_02.png" : "_01.png")));
    m_icon->removeAllChildren();
    // The cast turns a negative kind into a huge number, so one comparison covers both ends. The
    // table has 11 icons, so a kind of 11 or -1 gets none.
    if (static_cast<unsigned>(kind) < std::size(eventIcons))
        m_icon->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(eventIcons[kind]), iconSize, true));
}

void AllianceEventCell::flash() {
    // Entries about a departure, and announcements for a player without the right to them, don't
    // react to a tap.
    const bool isLocked = m_event->kind == Event::Announcement && !alliances()->hasRight(RIGHT_ANNOUNCEMENT);
    if (m_event->kind == Event::Left || isLocked) return;
    // A second tap restarts the flash; otherwise both sequences would end in `act` and open the
    // target twice. `act` follows after 0.25 + 0.15 + 0.05 = 0.45 seconds.
    m_clickBg->stopAllActions();
    m_clickBg->runAction(Sequence::create(FadeTo::create(0.25f, 100), FadeTo::create(0.15f, 2), DelayTime::create(0.05f),
                                          Callback::createWeak(this, &AllianceEventCell::act)));
}

void AllianceEventCell::act() {
    const Point place(static_cast<float>(m_event->x), static_cast<float>(m_event->y));
    switch (m_event->kind) {
        case Event::MineAttacked:
        case Event::CityAttacked: return jumpToTile(WorldController::getIndexByPoint(place));
        case Event::Joined: return allianceScreens::openMembers(ownAlliance().uid);
        case Event::Announcement: popups()->addPopupView(AllianceEditAnnounceView::create(contentOf(m_event), true)); break;
        default: break;
    }
}

}
