/*
 * Shows one alliance research with its effect, stars and progress, and lets the player donate at
 * one of three tiers. init settles whether donations are possible and lays the dialog out for that
 * case; onRefreshData later redraws the parts that change. A donation passes the checks in
 * onSendDonate, which then clears m_isReady, moves the bar forward and sends the request. While
 * m_isReady is false, refreshes and further donations are ignored, until onHideDonate sets it
 * again. The waiting time between donations is kept in the shared alliance data.
 */
#include "Classes/view/popup/alliance/research/AllianceScienceDonateView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCStarBar.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/lord/AllianceScienceInfo.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
// Tiers are numbered from 1, as are the nodes in the vectors and the tags of the buttons.
constexpr int tiers = 3;
constexpr float starStep = 65, starSide = 50;
using namespace allianceScienceParams;
constexpr Color3 red{255, 0, 0}, calm{34, 252, 255}, plain{169, 149, 101}, grey{166, 166, 166};

int constant(Place which) { return data()->allianceScienceParams[which]; }
int waitLeft() { return ownAlliance().donateCDTime - now(); }
// At 60 seconds for one gold, a wait of 150 seconds costs 2 and one of 30 seconds costs the
// minimum of 1. A setting of 0 or less also gives 1, which avoids a division by zero.
int priceOfWait() { return constant(SecondsForOneGold) > 0 ? std::max(1, waitLeft() / constant(SecondsForOneGold)) : 1; }
}

AllianceScienceDonateView* AllianceScienceDonateView::create(int scienceId) {
    return initialised(new AllianceScienceDonateView, scienceId);
}

bool AllianceScienceDonateView::init(int scienceId) {
    // Rejects an unknown id before anything calls science(), which looks the id up without a
    // check.
    if (!research()->findAllianceScience(scienceId)) return false;
    if (!initWithLayout("AllianceScienceDonateView")) return false;
    onTapBeside(m_body);
    // Has to come before the first takesDonations(), which reads the research through this id.
    m_scienceId = scienceId;
    m_nameLabel->setString(lang(takesDonations() ? texts::donate : science().name));
    m_noticeLabel->setString(lang(texts::whatDonationsDo));
    // The visibility of this node also records which layout was chosen; onAllianceScience compares
    // it with the current state.
    m_longNode->setVisible(takesDonations());
    if (!takesDonations()) shortenBody(m_body, m_panel, m_mainNode, m_longNode->getContentSize().height);
    for (int number = 1; number <= tiers; ++number) {
        fitButtonTitle(m_btn[number], lang(texts::donate));
        m_getLabel[number]->setFittingString(lang(texts::getItem), 18, {80, 0});
    }
    showResearch();
    return true;
}

void AllianceScienceDonateView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_desLabel, m_curLabel, m_curNumLabel, m_nextLabel, m_nextNumLabel, m_barLabel, m_noticeLabel,
                 m_coolTimeLabel, m_body, m_panel, m_mainNode, m_longNode, m_iconNode, m_starNode, m_bar, m_coolNode, m_jianTouSpr);
    layout.members("m_resIcon", m_resIcon);
    layout.members("m_donateLabel", m_donateLabel).members("m_conLabel", m_conLabel);
    layout.members("m_proLabel", m_proLabel).members("m_btn", m_btn);
    layout.members("m_getLabel", m_getLabel);
    layout.selector("onDonateClick", this, &AllianceScienceDonateView::onDonateClick);
}

void AllianceScienceDonateView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &AllianceScienceDonateView::onRefreshData, "msg_science_donate");
    news()->addObserver(this, &AllianceScienceDonateView::onAllianceScience, "msg_al_science_push");
    schedule(&AllianceScienceDonateView::onEnterFrame, countdownInterval);
    onRefreshData();
}

// Looked up at each call and not stored, so that the dialog reads the current data after an
// update.
const AllianceScienceInfo& AllianceScienceDonateView::science() const { return research()->allianceSciences[m_scienceId]; }

// False while the research is running, at the highest level, or when the last star is full. With 5
// stars to fill, star 5 and progress 1000 of 1000 is full, whereas star 4 with the same progress
// is not.
bool AllianceScienceDonateView::takesDonations() const {
    const AllianceScienceInfo& research = science();
    const bool isFull = research.star == research.donate && research.currentProgress >= research.neededProgress;
    return now() >= research.finishTime && research.level != research.maxLevel && !isFull;
}

// The lowest tier is open at all times; the other two depend on flags in the research. Any number
// other than 1 or 2 gives the highest tier.
AllianceScienceDonateView::Tier AllianceScienceDonateView::tier(int number) const {
    const AllianceScienceInfo& offers = science();
    if (number == 1) return {offers.lowRes, offers.lowNum, offers.lowContribute, offers.lowProgress, true};
    if (number == 2) return {offers.midRes, offers.midNum, offers.midContribute, offers.midProgress, offers.midAvailable != 0};
    return {offers.highRes, offers.highNum, offers.highContribute, offers.highProgress, offers.highAvailable != 0};
}

// Showing the research

void AllianceScienceDonateView::showResearch() {
    const AllianceScienceInfo& research = science();
    const std::string effectId = CCCommonUtils::getPropById(CC_ITOA(research.id), "destip");
    showPictureIn(m_iconNode, research.icon + ".png", 130);
    m_desLabel->setString(lang(research.description));
    m_curLabel->setString(lang(texts::allianceResearchEffectNow));
    // An empty value becomes 0, so that the sentence about the effect still has a number.
    m_curNumLabel->setString(lang(effectId, research.para2.empty() ? "0" : research.para2));
    if (research.level != research.maxLevel) {
        m_nextLabel->setString(lang(texts::allianceResearchEffectNext));
        m_nextNumLabel->setString(lang(effectId, research.nextPara2.empty() ? "0" : research.nextPara2));
    }
    // This part must run only once for a dialog: a second run would add another bar and move
    // m_starNode again, since the shift starts from its current position.
    m_starBar = CCStarBar::createStarBar(research.donate);
    m_starNode->addChild(m_starBar);
    // Centres the stars by moving the node left by half their total width. Five stars take 65 * 4
    // + 50 = 310, so it moves by 155.
    m_starNode->setPositionX(m_starNode->getPositionX() - (starStep * static_cast<float>(research.donate - 1) + starSide) / 2);
}

void AllianceScienceDonateView::showTier(int number) {
    const Tier offer = tier(number);
    const std::string icon = CCCommonUtils::getResourceIconByType(offer.resource);
    m_btn[number]->setEnabled(offer.isOpen);
    m_donateLabel[number]->setString(offer.isOpen ? CC_CMDITOA(offer.amount) : lang(texts::donationLocked));
    // Grey stands for a locked tier, red for an amount the player cannot pay.
    m_donateLabel[number]->setColor(!offer.isOpen                                                         ? grey
                                    : CCCommonUtils::isEnoughResourceByType(offer.resource, offer.amount) ? plain
                                                                                                          : red);
    m_conLabel[number]->setString(CC_CMDITOA(offer.honour));
    m_proLabel[number]->setString(CC_CMDITOA(offer.progress));
    m_proLabel[number]->setColor(plain);
    // Refreshes run many times, and without this the icons would pile up.
    m_resIcon[number]->removeAllChildren();
    if (offer.isOpen && !icon.empty()) showPictureIn(m_resIcon[number], icon, 44);
}

void AllianceScienceDonateView::showProgress(int progress) {
    constexpr float barWidth = 436;
    // Remembered so that onPlayText can go on from the value on display.
    m_shownProgress = progress;
    m_barLabel->setString(CC_CMDITOA(progress) + "/" + CC_CMDITOA(science().neededProgress));
    cooperation::showProgress(m_bar, barWidth, fractionOf(progress, science().neededProgress));
}

void AllianceScienceDonateView::onAllianceScience(Object* scienceId) {
    const auto* id = dynamic_cast<Integer*>(scienceId);
    if (!id || id->intValue() != m_scienceId) return;
    // Close the dialog if donations have become possible or impossible, for example because an officer has started the research: the dialog
    // has a different layout for each case.
    if (m_longNode->isVisible() != takesDonations()) return closeSelf();
    onRefreshData();
}

void AllianceScienceDonateView::onRefreshData(Object*) {
    // During the animation a refresh would make the bar jump and enable the buttons too early.
    // onHideDonate makes up for it afterwards.
    if (!m_isReady) return;
    const AllianceScienceInfo& research = science();
    for (int number = 1; number <= tiers; ++number) showTier(number);
    showProgress(research.currentProgress);
    m_jianTouSpr->setVisible(research.star > 0 && research.level != research.maxLevel);
    // Puts the sprite at the middle of the current star: star 1 gives 25, star 3 gives 65 * 2 + 25
    // = 155.
    m_jianTouSpr->setPositionX(starStep * static_cast<float>(research.star - 1) + starSide / 2);
    if (research.level == research.maxLevel)
        m_starBar->setProgress(research.donate, 1, true);
    else
        m_starBar->setProgress(research.star, static_cast<float>(research.currentProgress),
                               research.currentProgress >= research.neededProgress && research.star == research.donate);
    onEnterFrame(0);
}

// Runs at each tick and also writes to the shared data: once the wait is over, donating is allowed
// again. A wait alone does not forbid a donation, since onSendDonate tests donateAvailable and not
// the time. Red shows that the wait has reached its limit or that donating is not allowed.
void AllianceScienceDonateView::onEnterFrame(float) {
    if (waitLeft() <= 0) ownAlliance().donateAvailable = 1;
    m_coolNode->setVisible(waitLeft() > 0);
    m_coolTimeLabel->setString(CC_SECTOA(std::max(0, waitLeft())));
    m_coolTimeLabel->setColor(waitLeft() >= constant(LongestWait) || !ownAlliance().donateAvailable ? red : calm);
}

// Donating resources

void AllianceScienceDonateView::onDonateClick(Object* sender, ControlEvent) { onSendDonate(static_cast<Node*>(sender)->getTag()); }

// Checks in turn for a running animation, a recent joining, the wait, an empty offer and the
// player's resources; the first that applies ends the call. Past these, the bar starts to move
// without waiting for the answer.
void AllianceScienceDonateView::onSendDonate(int number) {
    constexpr int steps = 10;
    if (!m_isReady) return;
    // With a limit of 3600 seconds, someone who joined 600 seconds ago is turned away, unless
    // isFirstJoin is other than 0.
    if (now() - ownAlliance().joinTime < constant(SecondsAsMember) && data()->playerInfo.isFirstJoin == 0)
        return flyHintById(texts::newMembersCannotDonate);
    if (!ownAlliance().donateAvailable) {
        YesNoDialog::showButtonAndGold(lang(texts::askToSkipDonationWait),
                                       Callback::create(this, &AllianceScienceDonateView::onCostCDDonate), lang(texts::skipDonationWait),
                                       priceOfWait());
        return;
    }
    const Tier offer = tier(number);
    if (offer.amount < 1) return;
    if (!CCCommonUtils::isEnoughResourceByType(offer.resource, offer.amount)) return offerWhatIsMissing(offer.resource);
    m_isReady = false;
    m_targetProgress = science().currentProgress + offer.progress;
    // Divides by ten and rounds up, so the bar needs at most ten steps. A gain of 25 gives (25 +
    // 9) / 10 = 3 and nine steps; a gain of 0 still gives a step of 1.
    m_step = std::max(1, (offer.progress + steps - 1) / steps);
    // They stay disabled until the refresh in onHideDonate sets them by tier again.
    for (int each = 1; each <= tiers; ++each) m_btn[each]->setEnabled(false);
    schedule(&AllianceScienceDonateView::onPlayText);
    scheduleOnce(&AllianceScienceDonateView::onHideDonate, 1.2f);
    const bool fillsStar = m_targetProgress >= science().neededProgress;
    // Holds copies and not the dialog, because the dialog may be closed below before the answer
    // arrives.
    const auto thank = [honour = CC_CMDITOA(offer.honour), height = number == 1 ? 100 : 250] {
        CCCommonUtils::flyHint("Contribution_icon.png", "", lang(texts::donationGains, honour, honour), 3, height);
    };
    research()->startDonate(m_scienceId, number, Outcome().granted(thank));
    // A full star can end the donations for this research, so the dialog does not stay open with
    // its present layout.
    if (fillsStar) closeSelf();
}

// Types 0 to 3 lead to the items that supply the resource and type 5 to the purchase of gold. Type
// 4 and all others have no such page and get a hint.
void AllianceScienceDonateView::offerWhatIsMissing(int resource) {
    constexpr int lastOfItems = 3, gold = 5;
    if (resource >= 0 && resource <= lastOfItems) {
        closeSelf();
        allianceScreens::open(UseResToolView::create(resource));
    } else if (resource == gold) {
        popups()->removeAllPopupView();
        popups()->openPage(GoldExchangeView::create());
    } else {
        flyHintById(texts::notEnoughToDonate);
    }
}

void AllianceScienceDonateView::onCostCDDonate() {
    // The price is worked out again, because the wait goes on while the question is open: at 60
    // seconds for one gold, 600 seconds cost 10, and two minutes later the price is 8.
    if (affords(priceOfWait())) research()->costCDDonate();
}

void AllianceScienceDonateView::onPlayText(float) {
    // The last step is cut to the target. From 100 to 125 in steps of 3, the bar reaches 124 after
    // eight steps and then 125, so the comparison below is sure to be met.
    showProgress(std::min(m_targetProgress, m_shownProgress + m_step));
    if (m_shownProgress == m_targetProgress) unschedule(&AllianceScienceDonateView::onPlayText);
}

void AllianceScienceDonateView::onHideDonate(float) {
    // Must be set before the refresh, which otherwise returns at once. The refresh then replaces
    // the animated value with the progress stored in the research, whether or not the donation was
    // accepted.
    m_isReady = true;
    onRefreshData();
}

}
