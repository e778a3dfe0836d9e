/*
 * Fills the counters, offer icons and warnings of the main HUD. Apart from `refreshAliNotify`,
 * which takes its counts from the notification, the update functions read the current state from
 * the models and controllers, so they can be repeated at any time. Icons of offers go through
 * `fillBox`, which empties a place before it fills or hides it. The mail buttons only switch the
 * mode and post notifications. The warnings are stacked: `checkCityFire` has to run before
 * `checkWatchInfo`, and both before `resetKingsGiftNodePos`, because each position depends on the
 * visibility of the nodes below.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/events/repay/RepayIcon.h"
#include "Classes/view/popup/events/threeDays/ActivityBoxLastWishes.h"
#include "Classes/view/popup/store/gold/ActivityBox.h"

// Counters, offers and warnings on the main HUD.

namespace game {

namespace {
// Tags of child nodes of the fire warning. The warning about attacks has only the child with `effectTag`.
constexpr int pictureTag = 88, effectTag = 99, lightTag = 199;

const PlayerInfo& player() { return data()->playerInfo; }

}

// New mails, and the buttons that delete mails

void UIComponent::updateMailCnt(Object*) {
    int unread = 0;
    for (int count : data()->unreadMail) unread = plus(unread, count);
    m_mailBGFlag2->setVisible(unread > 0);
    m_mailBtnTimes->setVisible(unread > 0);
    // The label keeps its old text while it is hidden, so the text matters only for a positive
    // number.
    if (unread > 0) m_mailBtnTimes->setString(badgeText(unread));
}

// Switches the mode in both directions. The button for deleting all mails is only hidden here, on
// leaving the mode; entering it leaves that button as it is. The state of the mailbox changes
// before the notification, so that receivers already find the new mode.
void UIComponent::setMailDeleteMode(bool isOn) {
    m_wrireMailBtn->setVisible(false);
    m_cancelDelMailBtn->setVisible(isOn);
    CCCommonUtils::setButtonTitle(m_cancelDelMailBtn, lang(texts::cancel));
    if (!isOn) m_delAllMailBtn->setVisible(false);
    mailbox()->delState = isOn;
    mailbox()->clearOpMails();
    post("mail_del_msg");
}

void UIComponent::changeMailDelState() { setMailDeleteMode(true); }

void UIComponent::onCancelDelMailClick(Object*, ControlEvent) {
    // Leaves the mode first, so `mail_del_msg` is posted before `mail_edit_msg`. The number in the
    // latter tells the buttons apart: 0 for cancelling, 1 for `onDelMailOPClick`.
    setMailDeleteMode(false);
    post("mail_edit_msg", Integer::create(0));
}

void UIComponent::onDelMailOPClick(Object*, ControlEvent) { post("mail_edit_msg", Integer::create(1)); }
void UIComponent::onDelAllMailClick(Object*, ControlEvent) { post("mail_del_all_msg"); }

// Counters of the alliance

void UIComponent::updateHelpData(Object*) { showAllianceNews(player().allianceInfo->newsCount()); }

/// Shows the new number of wars. It may be an estimate while the list of wars is outdated, so this function then also asks the server soon,
/// once for several changes.
void UIComponent::followWars(Object*) {
    constexpr float soon = 5;
    updateHelpData();
    // Moves the counter to 5 seconds before the interval ends. With an interval of 60, a counter
    // of 20 becomes 55, but 58 stays, so further changes do not delay the request.
    if (world()->allianceWarDirty)
        m_sinceAllianceNews = std::max(m_sinceAllianceNews, static_cast<float>(alliances()->getAllianceRefresh()) - soon);
}

void UIComponent::refreshAliNotify(Object* object) {
    // A null or an object of another type is ignored. Otherwise the badge shows the sum: 2 for
    // help, 1 for war and 3 for members give 6.
    if (auto* counts = dynamic_cast<Dictionary*>(object))
        showAllianceNews(plus(plus(counts->intForKey("help"), counts->intForKey("war")), counts->intForKey("member")));
}

void UIComponent::showAllianceNews(int count) {
    m_helpNode->setVisible(false);
    // A player without an alliance sees no badge, even if the count is positive.
    m_helpNumNode->setVisible(player().isInAlliance() && count > 0);
    for (CCLabelZD* label : {m_helpNum.get(), m_helpNumTxt.get()}) label->setString(CC_ITOA(count));
}

// Icons of offers and events. The place of an icon is hidden while there is nothing to offer.

bool UIComponent::fillBox(Node* place, Node* box, int tag) {
    // Returns whether the place now has an icon. Removing the old children first keeps repeated
    // calls from stacking icons.
    constexpr Point middle{43, 43};
    place->removeAllChildren();
    place->setVisible(box != nullptr);
    if (!box) return false;
    box->setPosition(middle);
    place->addChild(box, 0, tag);
    return true;
}

void UIComponent::resetGoldActivityBox(Object*) {
    const bool isSold = data()->publishChannel != "common";
    fillBox(m_rechargeNode, isSold ? ActivityBox::create() : nullptr, Node::noTag);
}

void UIComponent::resetKingLastWishesBox(Object*) {
    // This call must come first. It removes a box of last wishes that an earlier call may have put
    // into `m_rechargeNode`, and the visibility of that node then tells whether the place is free.
    resetGoldActivityBox();
    const bool isFree = !m_rechargeNode->isVisible();
    m_lastWishesNode->removeAllChildren();
    m_lastWishesNode->setVisible(false);
    fillBox(isFree ? m_rechargeNode : m_lastWishesNode, ActivityBoxLastWishes::create(), lastWishesTag);
}

void UIComponent::resetRepayActivity(Object*) {
    constexpr int iconTag = 999;
    // An existing icon is kept while the event runs, so it is created only once. If the event is
    // not running, the place is emptied and hidden, and the next step finds no icon.
    if (!repay()->isBegin() || !m_repayNode->getChildByTag(iconTag))
        fillBox(m_repayNode, repay()->isBegin() ? RepayIcon::create() : nullptr, iconTag);
    if (auto* icon = m_repayNode->childByTag<RepayIcon>(iconTag)) icon->showPartical(repay()->getChangeLV());
}

// Warnings about fire and attacks

void UIComponent::checkCityFire() {
    // The comparison is strict: at `cityFireTime` itself the warning is already gone.
    const bool burns = scenes()->isInCity() && world()->getTime() < data()->cityFireTime;
    m_fireNode->setVisible(burns);
    Node* effects = m_fireNode->getChildByTag(effectTag);
    if (!effects) return;
    if (!burns) {
        effects->removeAllChildren();
    } else if (effects->getChildrenCount() == 0) {
        if (Sprite* picture = m_fireNode->childByTag<Sprite>(pictureTag))
            picture->setSpriteFrame(CCLoadSprite::loadResource(data()->cityFireParam ? "icon_burning.png" : "icon_burning2.png"));
        if (Node* light = m_fireNode->getChildByTag(lightTag)) light->setVisible(false);
    }
}

void UIComponent::checkWatchInfo() {
    constexpr float aboveFire = 120;
    EnemyInfoController* enemies = watchtower();
    // The list has to be brought up to date before it is read below.
    enemies->checkEnemyData();
    const int scene = scenes()->getCurrentSceneId();
    const bool warns = (scene == SCENE_ID_CITY || scene == SCENE_ID_WORLD) && !enemies->enemies.empty();
    m_watchNode->setVisible(warns);
    // Stands 120 above the fire warning, or takes its place if there is no fire. With the fire
    // node at y = 200, that is 320 or 200.
    m_watchNode->setPosition(m_fireNode->getPosition() + Point(0, m_fireNode->isVisible() ? aboveFire : 0));
    Node* effects = m_watchNode->getChildByTag(effectTag);
    if (!effects) return;
    if (!warns)
        effects->removeAllChildren();
    else if (effects->getChildrenCount() == 0)
        effects->addChild(ParticleController::createParticle("Watchtower", Point(10, 0)));
}

void UIComponent::resetKingsGiftNodePos() {
    constexpr float height = 80;
    const Node* below = m_watchNode->isVisible() ? m_watchNode : m_fireNode;
    // Places the gift above the topmost visible warning. With the fire node at y = 200, it stands
    // at 400 if both warnings are visible, at 280 with the fire alone, and at 200 with neither.
    m_kingsGiftNode->setPositionY(below->getPositionY() + (below->isVisible() ? height : 0));
    m_kingsGiftNode->setVisible(OfficeInfo::isKings(player().officer));
}

void UIComponent::showFrameEff(Object*) {
    constexpr int attacks[] = {0, 1, 3, 7, 8};
    // Removes the old frame before the severity is checked, so a change to a severity outside the
    // list also ends the effect, and repeated calls do not stack frames.
    hideFrameEff();
    const int severity = watchtower()->severity;
    if (std::find(std::begin(attacks), std::end(attacks), severity) == std::end(attacks)) return;
    NineSlice* frame = CCLoadSprite::createScale9Sprite("Skeleton/Single/red_frame_test.png");
    frame->setContentSize(windowSize());
    // Starts transparent, so that the pulse of one second up and one second down begins without a
    // jump.
    frame->setOpacity(0);
    frame->runAction(RepeatForever::create(Sequence::create(FadeTo::create(1, 200), FadeTo::create(1, 0))));
    m_frameEffNode->addChild(frame);
}

void UIComponent::hideFrameEff() {
    m_frameEffNode->stopAllActions();
    m_frameEffNode->removeAllChildren();
}

// Runs the timed update at once, with 0 as the elapsed seconds.
void UIComponent::onCityFireBtnShow(Object*) { updateTime(0); }

// Message while a building is being moved

void UIComponent::onShowMoveBuild(Object*) {
    m_MoveBuildMsgNode->setVisible(true);
    m_moveBuildLabel->setString(lang(buildings()->movePlots.empty() ? texts::chooseBuildingToMove : texts::chooseNewPlot));
}

void UIComponent::cancelMoveBuild() {
    // The visible message is the sign that a building is being moved. Callers can therefore call
    // this at any time, as `onCDExpansion` does.
    if (!m_MoveBuildMsgNode->isVisible()) return;
    buildings()->CancelMoveBuild();
    m_MoveBuildMsgNode->setVisible(false);
}

}
