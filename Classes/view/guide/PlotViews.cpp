/*
 * Plays the spoken part of the tutorial: dialogs with sliding portraits and text boxes, and plain
 * captions. A dialog reads its row of the table by id, fills one or two speakers from it, slides
 * them in, and then waits for a tap, a button or a timer. Captions just stay, except for the scene
 * caption, which runs a fixed timeline. Neither view removes itself: they post events through
 * which the tutorial learns that it can go on.
 */
#include "Classes/view/guide/PlotViews.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/quests/GuideController.h"

namespace game {

namespace {
// The dispatcher serves lower numbers first, so the dialog gets a touch before delegates with
// priority 1, such as the adviser's tip.
constexpr int touchPriority = -1000;
constexpr float slideSeconds = 0.3f, portraitWay = 600, boxWay = 700;
/// The step of the battle in the story in which the player orders the attack.
constexpr const char* attackStep = "3070500";
/// The dialogs that can have a button: "Attack" or "Onward".
constexpr const char *attackDialog = "3070510", *onwardDialog = "3080110";

const ViewEntry<NewPlotView> s_dialog("NewPlotView", [] { return NewPlotView::create("3080002"); });
const ViewEntry<GuidePlotView> s_caption("GuidePlotView", [] { return GuidePlotView::create(texts::shortJobsAreFree); });

bool isStoryShortened() { return CCCommonUtils::isTestPlatformAndServer("guide_skip_1"); }

// Moves the node to its start at once and lets it wait there, so that it does not appear at its
// final place during the delay. The final place is read from the node, so its position must be set
// before the call.
void slideIn(Node* node, float from, float delay) {
    const Point home = node->getPosition();
    node->setPositionX(home.x + from);
    node->runAction(Sequence::create(DelayTime::create(delay), MoveTo::create(slideSeconds, home)));
}

void addPortrait(Node* place, const std::string& figure, Point anchor) {
    Sprite* portrait = CCLoadSprite::createSprite(figure + ".png");
    portrait->setAnchorPoint(anchor);
    place->addChild(portrait);
}
}

void loadStoryPictures() {
    constexpr int sheet = 502;
    CCLoadSprite::doResourceByVekCommonIndex(sheet, true);
}

NewPlotView* NewPlotView::create(const std::string& plotId) { return initialised(new NewPlotView, plotId); }

bool NewPlotView::init(const std::string& plotId) {
    m_plotId = plotId;
    // The step is stored once, so that the timer and the touch rules of this dialog do not change
    // if the tutorial moves on while it is open.
    m_stepId = guide()->getCurrentId();
    loadStoryPictures();
    const Node* layout = CCBLoadFile("PlotViewCCB", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    CCCommonUtils::setButtonTitle(m_atkBtn, lang(texts::attackInStory));
    m_atkBtn->setVisible(false);
    // Must come before playMove, which needs the final positions, the side of the speaker and the
    // visibility of the second speaker, all set here.
    refreshWord();
    playMove();
    playSound("ui_guide");
    return true;
}

void NewPlotView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_mainNode, m_iconNode, m_txtNode, m_nextNode, m_npcNode, m_contentText, m_npcNameTTF, m_nextTTF, m_atkBtn,
                 m_main2Node, m_icon2Node, m_txt2Node, m_content2Text, m_name2Text);
    layout.selector("onCloseClick", this, &NewPlotView::onCloseClick);
    layout.selector("onAtkClick", this, &NewPlotView::onCloseClick);
}

void NewPlotView::onEnter() {
    static const std::set<std::string> battleSteps{"3070100", "3070200", "3070300", "3070400", "3070500", "3070600"};
    CCAniNode::onEnter();
    // In the battle steps of the shortened story, the dialog still receives touches but does not
    // swallow them, so they also reach the nodes below.
    const bool swallows = !(isStoryShortened() && battleSteps.count(m_stepId));
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, swallows);
    // onExit removes the touch delegate, so it is added again at each entry. The animation and the
    // timer start only at the first one.
    if (std::exchange(m_hasEntered, true)) return;
    getAnimationManager()->runAnimationsForSequenceNamed("Loop");
    // Taps count after one second at the earliest. A dialog that closes by itself gets its full
    // time: with step 3070400 this is max(1, 3) = 3 seconds, after which canClick closes it.
    scheduleOnce(&NewPlotView::canClick, std::max(1.0f, secondsUntilItCloses()));
}

void NewPlotView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    CCAniNode::onExit();
}

Node* NewPlotView::getGuideNode() const {
    if (m_atkBtn->isVisible()) return m_atkBtn;
    return m_stepId == attackStep ? nullptr : m_mainNode.get();
}

std::string NewPlotView::attribute(const char* name) const { return CCCommonUtils::getPropById(m_plotId, name); }

void NewPlotView::refreshWord() {
    m_nextTTF->setString(lang(texts::tapToContinue));
    // Exactly two names, separated by "|", make an exchange of two speakers. Any other number is
    // shown as a single speaker, with the whole attribute as the text id.
    const bool isExchange = CCCommonUtils::splitString(attribute("name"), "|").size() == 2;
    m_main2Node->setVisible(isExchange);
    isExchange ? showExchange() : showSpeaker();
}

void NewPlotView::showSpeaker() {
    constexpr float seatStep = 100;
    addPortrait(m_npcNode, attribute("figure"), {0.5f, 0});
    m_contentText->setString(lang(attribute("content")));
    m_npcNameTTF->setString(lang(attribute("name")));
    const std::string seat = attribute("seat");
    // Seat "1" lifts the dialog by 100, seat "3" lowers it by 100, and other values leave it in
    // place.
    m_mainNode->setPositionY(m_mainNode->getPositionY() + (seat == "1" ? seatStep : seat == "3" ? -seatStep : 0));
    m_isOnRight = attribute("at") == "2";
    if (m_isOnRight) {
        m_iconNode->setPosition(38, -117);
        m_npcNode->setScaleX(-1);
        m_txtNode->setPositionX(-70.7f);
        m_contentText->setPositionX(-196.9f);
        m_npcNameTTF->setPositionX(m_contentText->getPositionX());
        m_nextNode->setPositionX(92);
    }
    if (m_plotId != attackDialog && m_plotId != onwardDialog) return;
    m_nextNode->setVisible(false);
    // In the shortened story the attack dialog has no button, since secondsUntilItCloses gives its
    // step two seconds instead. The other dialog with a button shows it in both stories.
    m_atkBtn->setVisible(m_plotId == onwardDialog || !isStoryShortened());
    if (m_plotId == onwardDialog) CCCommonUtils::setButtonTitle(m_atkBtn, lang(texts::onward));
}

void NewPlotView::showExchange() {
    constexpr float lift = 170;
    m_mainNode->setPositionY(m_mainNode->getPositionY() + lift);
    m_npcNameTTF->setString(lang(CCCommonUtils::splitString(attribute("name"), "|").front()));
    m_name2Text->setString("");
    if (const auto contents = CCCommonUtils::splitString(attribute("content"), "|"); contents.size() == 2) {
        m_contentText->setString(lang(contents[0]));
        m_content2Text->setString(lang(contents[1]));
    }
    if (const auto figures = CCCommonUtils::splitString(attribute("figure"), "|"); figures.size() == 2) {
        addPortrait(m_npcNode, figures[0], {0.5f, 0});
        addPortrait(m_icon2Node, figures[1], {0, 0});
    }
}

void NewPlotView::playMove() {
    const float side = m_isOnRight ? 1 : -1;
    slideIn(m_iconNode, side * portraitWay, 0);
    slideIn(m_txtNode, -side * boxWay, slideSeconds);
    if (!m_main2Node->isVisible()) return;
    slideIn(m_icon2Node, -portraitWay, 0.5f);
    slideIn(m_txt2Node, boxWay, 0.8f);
}

float NewPlotView::secondsUntilItCloses() const {
    static const std::map<std::string, float> stepsToWatch{{"3070200", 2}, {"3070300", 2}, {"3070400", 3}};
    if (m_stepId == attackStep) return isStoryShortened() ? 2 : 0;
    const auto found = stepsToWatch.find(m_stepId);
    return found == stepsToWatch.end() ? 0 : found->second;
}

void NewPlotView::canClick(float) {
    m_canTap = true;
    if (secondsUntilItCloses() > 0) onCloseClick();
}

bool NewPlotView::ccTouchBegan(Touch* touch) {
    if (!getParent() || !isVisible()) return false;
    // Remembers whether taps counted when the touch began. A touch that starts too early is
    // claimed but does not close the dialog, even if it ends after canClick has run.
    m_isMeant = m_canTap;
    // The dialog may swallow the touch before the button gets it, so it hands the touch on itself.
    // ccTouchEnded forwards the end only if the button accepted the beginning.
    m_isButtonPressed = m_canTap && m_atkBtn->isVisible() && m_atkBtn->isTouchInside(touch) && m_atkBtn->ccTouchBegan(touch);
    return true;
}

void NewPlotView::ccTouchEnded(Touch* touch) {
    if (m_isButtonPressed) return m_atkBtn->ccTouchEnded(touch);
    // While a button is visible, only the button closes the dialog. While a timer is to close it,
    // taps are ignored.
    if (m_isMeant && secondsUntilItCloses() == 0 && !m_atkBtn->isVisible()) onCloseClick();
}

void NewPlotView::onCloseClick(Object*, ControlEvent) { post("plot_play_over"); }

// Captions of the tutorial (`GuidePlotView`)

GuidePlotView* GuidePlotView::create(const std::string& textId) { return initialised(new GuidePlotView, textId); }

bool GuidePlotView::init(const std::string& textId) {
    constexpr float captionHeight = 320;
    m_textId = textId;
    if (!CCBLoadFile("GuidePlotViewCCB", this, this)) return false;
    setContentSize(windowSize());
    m_contentText->setString(lang(textId));
    if (textId == sceneCaption)
        playScene();
    else
        setPositionY(captionHeight - windowSize().height / 2);
    return true;
}

void GuidePlotView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_contentText, m_bg, m_colorLayer); }

// The text is visible from 1 s, fully from 1.5 to 3.5 s, and gone at 4 s. The layer reaches full
// opacity at 1 s and keeps it until 3.75 s, so the end of the battle, posted at 3.5 s, falls under
// the cover. The next step is announced at 4 s. Change both sequences together to keep this order.
void GuidePlotView::playScene() {
    m_bg->setVisible(false);
    m_contentText->setOpacity(0);
    m_contentText->setScale(2);
    m_contentText->runAction(Sequence::create(DelayTime::create(1), FadeIn::create(0.5f), DelayTime::create(2),
                                              Callback::createWeak(this, &GuidePlotView::guideBattleEnd), FadeOut::create(0.5f),
                                              Callback::createWeak(this, &GuidePlotView::guideToNext)));
    m_colorLayer->runAction(Sequence::create(FadeTo::create(1, 255), DelayTime::create(2.75f), FadeTo::create(1, 0)));
}

void GuidePlotView::guideToNext() { post("guide_index_change", String::create(m_textId)); }

void GuidePlotView::guideBattleEnd() { post("guide_battle_end"); }

}
