/*
 * Lays the tutorial over the screen: a dark cover with a hole, sparks along the hole's edges, a
 * moving arrow, and story dialogs. `addCover` stores the hole, which then governs both what
 * `drawCover` erases and which touches `ccTouchBegan` lets through. The arrow, dialogs and
 * captions share one content node, so `removeCover` can clear them together. `playPlotOver` clears
 * the view and then moves the tutorial on.
 */
#include "Classes/view/guide/GuideView.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guide/PlotViews.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/run/NotificationCenter.h"

namespace game {

namespace {
constexpr float coverAlpha = 0.7f;
constexpr int coverOpacity = 180;
constexpr BlendFunc alphaBlend{0x0302, 0x0303}, erasing{0, 0x0303};

/// Returns true if the topmost view is a `YesNoDialog`, such as the one after a lost connection. The player must be able to answer it,
/// although no step of the tutorial highlights it.
bool isQuestionOpen() { return dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView()); }
}

// Arrow of the tutorial (`ArrowAni`)

ArrowAni* ArrowAni::create(float) { return initialised(new ArrowAni); }

bool ArrowAni::init() {
    m_sprite = CCLoadSprite::createSprite("xinshou_arrow_01.png");
    addChild(m_sprite);
    return true;
}

// `point` is the lower left corner of the target, and a width or height of 0 counts as 100. For a
// target at (200, 300) without a size, the middle is (250, 350). Below it, an arrow 80 points high
// swings between y = 210 and y = 260, half a second each way.
void ArrowAni::play(Point point, int width, int height, int direction) {
    constexpr int usualSide = 100;
    constexpr float way = 50, seconds = 0.5f;
    // The previous movement repeats forever and would otherwise go on pulling the sprite along its
    // old path.
    stop();
    direction = std::max<int>(direction, Below);
    m_sprite->setVisible(direction <= Left);
    if (direction > Left) return;
    if (!width) width = usualSide;
    if (!height) height = usualSide;
    const Size size = m_sprite->getContentSize();
    const Point middle = point + Point(width / 2, height / 2);
    const float below = point.y - size.height / 2, above = point.y + size.height / 2 + height;
    const float right = middle.x + size.width, left = point.x - size.width / 2;
    const struct {
        float rotation;
        Point start, turn;
    } paths[] = {{0, {middle.x, below - way}, {middle.x, below}},
                 {180, {middle.x, above + way}, {middle.x, above}},
                 {-90, {right, middle.y}, {right + way, middle.y}},
                 {90, {left, middle.y}, {left - way, middle.y}}};
    const auto& path = paths[direction - Below];
    m_sprite->setRotation(path.rotation);
    m_sprite->setPosition(path.start);
    m_sprite->runAction(RepeatForever::create(Sequence::create(MoveTo::create(seconds, path.turn), MoveTo::create(seconds, path.start))));
}

void ArrowAni::stop() { m_sprite->stopAllActions(); }

// Dark cover with a hole, and the arrow

GuideView* GuideView::create() { return initialised(new GuideView); }

bool GuideView::init() {
    // The order of adding is the drawing order: the particles lie above the other two.
    for (CCSafeObject<Node>* holder : {&m_content, &m_flyContainer, &m_particleContainer}) {
        *holder = Node::create();
        addChild(*holder);
    }
    return true;
}

void GuideView::onEnter() {
    Node::onEnter();
    for (const char* name : {"popup_view_close", "clearArrow"}) news()->addObserver(this, &GuideView::removeGuideView, name);
    // This event comes from the engine's own notification centre, not from `news()`, so `onExit`
    // has to unregister from both.
    engine::NotificationCenter::shared()->addObserver(this, &GuideView::drawCover, "event_come_to_foreground");
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 0, true);
    Director::getInstance()->getKeypadDispatcher()->addDelegate(this);
}

void GuideView::onExit() {
    news()->removeAllObservers(this);
    engine::NotificationCenter::shared()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Director::getInstance()->getKeypadDispatcher()->removeDelegate(this);
    Node::onExit();
}

void GuideView::showCover() {
    if (!m_cover) {
        m_cover = RenderTexture::create(static_cast<int>(windowSize().width), static_cast<int>(windowSize().height));
        m_cover->getSprite()->setBlendFunc(alphaBlend);
        drawCover();
        m_cover->setPosition(windowSize().width / 2, windowSize().height / 2);
    }
    // The negative order keeps the cover behind the arrow and the dialogs.
    if (!m_cover->getParent()) addChild(m_cover, -1);
}

void GuideView::restoreCover() {
    if (m_cover && !m_cover->getParent()) addChild(m_cover, 1);
}

void GuideView::setModelLayerOpacity(int opacity) {
    showCover();
    // The opacity multiplies the alpha of the texture: 180 of 255 on 0.7 darkens the screen by
    // about 0.49.
    m_cover->getSprite()->setOpacity(opacity);
}

void GuideView::removeModelLayer() {
    if (m_cover) m_cover->removeFromParent();
    m_cover = nullptr;
}

void GuideView::addCover(Rect hole, int outline) {
    // A width of 0 means "no hole" to `drawCover` and `ccTouchBegan`, so an empty rectangle is
    // widened to 1 by 1 point.
    m_hole = Rect(hole.origin.x, hole.origin.y, std::max(hole.size.width, 1.0f), std::max(hole.size.height, 1.0f));
    setModelLayerOpacity(coverOpacity);
    // An existing cover still shows the previous hole, since `showCover` draws only a newly
    // created texture.
    drawCover();
    m_particleContainer->removeAllChildren();
    if (outline) addOutline();
}

/// Draws the cover and its hole. Also called when the game returns to the foreground, since the device may have discarded the texture.
void GuideView::drawCover(Object*) {
    if (!m_cover) return;
    // Clearing also closes the old hole, so only the current one is open afterwards.
    m_cover->clear(0, 0, 0, coverAlpha);
    if (m_hole.size.width <= 0) return;
    Sprite* eraser = CCLoadSprite::createSprite("white.png");
    eraser->setAnchorPoint(0, 0);
    eraser->setPosition(m_hole.origin);
    eraser->setScale(m_hole.size.width / eraser->getContentSize().width, m_hole.size.height / eraser->getContentSize().height);
    // With this blending, the sprite takes away the cover beneath it instead of painting white on
    // it.
    eraser->setBlendFunc(erasing);
    m_cover->drawNode(eraser);
}

void GuideView::addOutline() {
    // For a hole of 120 by 60, `across` is (60, 0) and `up` is (0, 30), the half lengths that lead
    // from the middle to the edges.
    const Point across(m_hole.size.width / 2, 0), up(0, m_hole.size.height / 2), middle = m_hole.origin + across + up;
    for (const std::string number : {"1", "2"})
        for (const float side : {-1.0f, 1.0f}) {
            // The upper and lower edges use the "vertick" particles, and the left and right edges
            // the "horizontal" ones.
            addSparks("line_vertick_" + number, middle + up * side, across);
            addSparks("line_horizontal_" + number, middle + across * side, up);
        }
}

void GuideView::addSparks(const std::string& name, Point middle, Point reach) {
    constexpr float pointsPerSpark = 3;
    // One component of `reach` is 0, so the sum is half the edge. An edge of 120 points gets 60 *
    // 2 / 3 = 40 sparks, which `setPosVar` scatters over its full length.
    ParticleSystem* sparks = ParticleController::createParticle(name, middle, static_cast<int>((reach.x + reach.y) * 2 / pointsPerSpark));
    if (!sparks) return;
    sparks->setPosVar(reach);
    m_particleContainer->addChild(sparks);
}

void GuideView::removeCover() {
    removeModelLayer();
    removeGuideView();
    m_content->removeAllChildren();
    m_particleContainer->removeAllChildren();
    m_hole = {};
}

void GuideView::setArrow(Point point, int width, int height, int direction) {
    if (!m_arrow) m_arrow = ArrowAni::create();
    if (!m_arrow->getParent()) m_content->addChild(m_arrow);
    m_arrow->play(point, width, height, direction);
    // Direction 0 hides the arrow, although `play` treats it like `Below`.
    m_arrow->setVisible(direction != 0);
}

void GuideView::removeGuideView(Object*) {
    if (m_arrow) m_arrow->removeFromParent();
    m_arrow = nullptr;
}

// Dialogs and captions of the story

void GuideView::doPlot(const std::string& plotId, bool withCover) {
    NewPlotView* dialog = plotId.empty() ? nullptr : NewPlotView::create(plotId);
    if (!dialog) return;
    if (withCover) restoreCover();
    dialog->setPositionX((windowSize().width - dialog->getContentSize().width) / 2);
    m_content->addChild(dialog);
}

void GuideView::doPlot1(const std::string& textId, bool withCover) {
    static const std::map<std::string, float> lifts{{"3110113", 350}, {"3110114", 210}};
    GuidePlotView* caption = textId.empty() ? nullptr : GuidePlotView::create(textId);
    if (!caption) return;
    if (withCover) restoreCover();
    m_content->addChild(caption);
    // The cover becomes invisible here but stays in place, so it still holds back touches outside
    // the hole.
    if (textId == GuidePlotView::sceneCaption) setModelLayerOpacity(0);
    if (const auto lift = lifts.find(textId); lift != lifts.end()) caption->setPositionY(caption->getPositionY() + lift->second);
}

Node* GuideView::getGuideNode() const {
    // Only the first child of the content is examined, so a dialog behind another child is not
    // found.
    const auto* dialog = m_content->getChildren().empty() ? nullptr : dynamic_cast<NewPlotView*>(m_content->getChildren().front());
    return dialog ? dialog->getGuideNode() : nullptr;
}

void GuideView::playPlotOver() {
    // Clear first, so that whatever the next step puts on this view is not wiped.
    removeCover();
    guide()->next();
}

// Touches and the back key

bool GuideView::ccTouchBegan(Touch* touch) {
    // Returning true claims the touch and keeps it from the nodes behind. An open question
    // therefore comes before all other checks, even before `m_blockAllTouches`.
    if (isQuestionOpen()) return false;
    if (m_blockAllTouches) return true;
    if (!m_cover || !m_cover->getParent() || !m_cover->isVisible()) return false;
    // The highlighted button of a job disappears when the job ends, a moment before the hole does. A tap at that moment must not reach the
    // node behind the button.
    if (guide()->isTargetLost()) return true;
    // A cover without a hole blocks the whole screen; otherwise only touches inside the hole pass.
    return m_hole.size.width <= 0 || !m_hole.containsPoint(convertTouchToNodeSpace(touch));
}

/// Presses the back arrow if the tutorial highlights it.
void GuideView::keyBackClicked() {
    Button* arrow = UIComponent::exists() ? hud()->m_popupReturnBtn.get() : nullptr;
    // Without a highlighted area, the key does nothing, so the player cannot leave a step with it.
    if (isQuestionOpen() || !arrow || m_hole.size.width <= 0) return;
    if (guide()->getNode(guide()->getStepAttribute(guide()->getCurrentId(), "area")) == arrow)
        arrow->sendActionsForControlEvents(ControlEventTouchUpInside);
}

bool GuideView::isClickSwallowed() { return !isQuestionOpen(); }

}
