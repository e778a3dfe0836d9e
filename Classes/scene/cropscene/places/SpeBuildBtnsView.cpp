/*
 * Shows a ring of buttons for the tavern, filled anew from the current offers on each `doShow`.
 * `offersOfTavern` decides which buttons there are and in what order; `doShow` records their
 * caption ids in `m_actionIds`, and `onBtnClick` turns a tapped button back into an index for
 * `onClickFunc`. `doHide` only starts the fade, and `onAnimationEnd` makes the ring invisible when
 * it is over.
 */
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/AprilFoolActController.h"
#include "Classes/controller/events/LotteryController.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/view/popup/events/AprilFoolActView.h"

namespace game {

namespace {
// In cocos2d a lower number receives a touch first, so the buttons get it before the ring, which
// would swallow it.
constexpr int ringPriority = 5, buttonPriority = 4;
constexpr float iconSize = 62, captionSize = 18;
constexpr Size captionRoom{104, 0};
// Serves both as caption and as the mark by which `onClickFunc` recognises the button, so no other
// offer may share this text id.
constexpr const char* aprilFool = texts::showEventRewards;

struct Offer {
    const char *picture, *caption;
};

// Button 1 gets the first entry. The Facebook offer has no condition, so the list is never empty.
std::vector<Offer> offersOfTavern() {
    std::vector<Offer> offers;
    if (DailyActiveController::shared()->isOn()) offers.push_back({"dailyActive_icon.png", texts::dailyTasks});
    if (AprilFoolActController::shared()->getIsAprilFoolActOpen()) offers.push_back({"jester103.png", aprilFool});
    offers.push_back({"icon_binding_FB.png", texts::connectToFacebook});
    if (SpeBuildBtnsView::hasLottery()) offers.push_back({"icon_roulette_s.png", texts::lottery});
    return offers;
}
}

SpeBuildBtnsView* SpeBuildBtnsView::create() { return initialised(new SpeBuildBtnsView); }

bool SpeBuildBtnsView::hasLottery() { return LotteryController::shared()->getOpenFlag2() == 1 && data()->publishChannel != "common"; }

bool SpeBuildBtnsView::init() {
    if (!CCBLoadFile("BuildBtnViewNew", this, this)) return false;
    getAnimationManager()->setAnimationCompletedCallback(this, &SpeBuildBtnsView::onAnimationEnd);
    m_spdNode->setVisible(false);
    m_nameLabel->setString(lang(texts::tavern));
    setVisible(false);
    return true;
}

void SpeBuildBtnsView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_spdNode, m_touchNode);
    layout.members("m_btn", m_btns).members("m_icon", m_icons).members("m_name", m_names);
    layout.selector("onBtnClick", this, &SpeBuildBtnsView::onBtnClick);
}

void SpeBuildBtnsView::onEnter() {
    CCAniNode::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, ringPriority, true);
}

void SpeBuildBtnsView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    CCAniNode::onExit();
}

// The ring stays registered for touches until `onExit`, so it must not claim any while it is
// invisible.
bool SpeBuildBtnsView::ccTouchBegan(Touch* touch) { return isVisible() && isTouchInside(m_touchNode, touch); }

void SpeBuildBtnsView::doShow(int specialId) {
    m_buildId = specialId;
    m_actionIds.clear();
    const std::vector<Offer> offers = offersOfTavern();
    // Index 0 is not used. With three offers, buttons 1 to 3 are filled and the later ones hidden.
    for (std::size_t number = 1; number < m_btns.size(); ++number) {
        m_btns[number]->setVisible(number <= offers.size());
        // Removes the picture and the glow of an earlier call, also from buttons that are now
        // hidden.
        m_icons[number]->removeAllChildren();
        if (number > offers.size()) continue;
        const Offer& offer = offers[number - 1];
        m_actionIds.emplace_back(offer.caption);
        m_btns[number]->setTouchPriority(buttonPriority);
        m_btns[number]->setPosition(FunBuildBtnsView::placeOf(number - 1, offers.size()));
        m_icons[number]->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(offer.picture), iconSize, true));
        m_names[number]->setFittingString(lang(offer.caption), captionSize, captionRoom);
    }
    FunBuildBtnsView::fitTouchArea(m_touchNode, offers.size());
    // The daily tasks are the first offer while they are on, so their icon is number 1.
    if (DailyActiveController::shared()->canGetReward())
        for (const char* glow : {"free_button_1", "free_button_2"}) m_icons[1]->addChild(ParticleController::createParticle(glow));
    setVisible(true);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
    post(targetsMoved);
}

void SpeBuildBtnsView::doHide() {
    if (isVisible()) getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

void SpeBuildBtnsView::onAnimationEnd() {
    // The callback also comes after `FadeIn`, when the ring must stay visible.
    if (getAnimationManager()->getLastCompletedSequenceName() == "FadeOut") setVisible(false);
}

void SpeBuildBtnsView::onBtnClick(Object* sender, ControlEvent) {
    // `m_actionIds` counts from 0 and the buttons from 1: `m_btns[2]` belongs to `m_actionIds[1]`.
    for (int index = 0; index < static_cast<int>(m_actionIds.size()); ++index)
        if (m_btns[index + 1].get() == sender) return onClickFunc(index);
}

void SpeBuildBtnsView::onClickFunc(int index) {
    setVisible(false);
    if (ImperialScene* city = ImperialScene::current()) {
        city->doStopShadow(m_buildId);
        city->onResetLastBuildId();
    }
    // Compares the characters, not the pointers, because `m_actionIds` holds strings.
    if (m_actionIds[index] == aprilFool) popups()->openPage(AprilFoolActView::create());
}

}
