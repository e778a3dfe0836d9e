#include "Classes/controller/PopupViewController.h"

#include <climits>

#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/guiExt/TouchSprite.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "Classes/view/transition/SceneTransition.h"

namespace game {

namespace {
constexpr int fullScreenLevel = 2;
constexpr int dialogLevel = 4;
constexpr int slideTag = 2103;

PopupViewController* s_instance = nullptr;

/// Returns the key in `m_goBack` for a view that waits there. Newer views have smaller keys, so they come first.
int parkedKey(int viewId) { return INT_MAX - viewId; }

/// Returns whether this is a page that `endPurchase` closes: the gold store, or the inbox, because purchases are delivered by mail.
bool isStopOfPurchase(const PopupBaseView* page) {
    return ViewTable::isA(page, "GoldExchangeView") || ViewTable::isA(page, "MailPopUpView");
}

/// If the closed view was a level-up window that the player has not answered, requests the window again. It opens when no view is open.
void recallLevelUp(const PopupBaseView* closed) {
    if (!ViewTable::isA(closed, "UserUpgradeView")) return;
    Director::getInstance()->performOnMainThread([] {
        if (scenes()->getCurrentSceneId() != SCENE_ID_LOADING) post("PlayerLevelup");
    });
}

constexpr int behindKeptDialogs = -1500;

/// Swallows all touches while a view moves in or out, except those on dialogs that are kept on top.
class MovingGuard : public Node, public TouchDelegate {
public:
    static MovingGuard* create() { return initialised(new MovingGuard); }
    void onEnter() override {
        Node::onEnter();
        Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, behindKeptDialogs, true);
    }
    void onExit() override {
        Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
        Node::onExit();
    }
    bool ccTouchBegan(Touch*) override { return popups()->isMoving(); }
};

/// Cancels the touches in progress when a view opens or moves.
class HeldFingers : public Node, public TouchDelegate {
public:
    static HeldFingers* create() { return initialised(new HeldFingers); }
    /// Cancels the touches at the end of the frame, so that the touch handler which opened the view can finish first.
    static void letGo() {
        if (!s_present || s_present->m_held.empty()) return;
        Director::getInstance()->performOnMainThread([held = s_present->m_held] {
            if (s_present) s_present->cancel(held);
        });
    }
    void onEnter() override {
        Node::onEnter();
        s_present = this;
        Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, behindKeptDialogs + 1, false);
        scheduleUpdate();
    }
    void onExit() override {
        Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
        m_held.clear();
        s_present = nullptr;
        Node::onExit();
    }
    void update(float) override {
        if (!m_held.empty() && popups()->isMoving()) cancel(std::vector(m_held));
    }
    bool ccTouchBegan(Touch* touch) override { return m_held.emplace_back(touch), true; }
    void ccTouchEnded(Touch* touch) override { m_held.erase(std::find(m_held.begin(), m_held.end(), touch)); }
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    void cancel(const std::vector<Ref<Touch>>& touches) {
        std::vector<std::pair<int, Point>> held;
        for (const auto& touch : touches)
            if (std::count(m_held.begin(), m_held.end(), touch)) held.emplace_back(touch->getID(), touch->getLocation());
        Director::getInstance()->getTouchDispatcher()->touchesCancelled(held);
    }

    inline static HeldFingers* s_present = nullptr;
    std::vector<Ref<Touch>> m_held;
};

}

PopupViewController* PopupViewController::getInstance() {
    if (!s_instance) {
        s_instance = new PopupViewController;
        s_instance->m_touches = TouchSprite::create();
        for (Node* guard : {static_cast<Node*>(MovingGuard::create()), static_cast<Node*>(HeldFingers::create())})
            s_instance->m_touches->addChild(guard);
    }
    return s_instance;
}

void PopupViewController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

PopupViewController::PopupViewController() {
    news()->addObserver(this, &PopupViewController::popupCloseEvent, "msg_popup_close_event");
    // After a log-out, discard the views and notices that still wait: they were meant for the old player.
    static const PurgeAtLogOut forgetWaiting([] {
        if (!s_instance) return;
        s_instance->m_queue.clear();
        s_instance->m_notices.clear();
        s_instance->m_queueEnabled = true;
        while (PopupBaseView* dialog = s_instance->getKeptOnTop()) s_instance->removePopupView(dialog);
    });
}

PopupViewController::~PopupViewController() {
    news()->removeObserver(this, "msg_popup_close_event");
    if (m_touches) m_touches->removeFromParent();
}

// Opening views

int PopupViewController::enter(PopupBaseView* view, int level) {
    Layer* layer = scenes()->getCurrentLayerByLevel(level);
    if (!layer) return -1;
    // The keyboard would cover the view's buttons, and what is typed would go into a covered field.
    if (TextInputDelegate* field = TextInput::shared()->getAttached()) field->detachWithIME();
    int id = ++m_lastId;
    view->setViewID(id);
    m_current[id] = view;
    m_currentId = id;
    layer->addChild(view);
    HeldFingers::letGo();
    return id;
}

int PopupViewController::addPopupView(PopupBaseView* view, bool useAnimation, bool centre, Point point) {
    if (!view) return -1;
    Size window = windowSize();
    if (centre) {
        view->setAnchorPoint(0.5f, 0.5f);
        view->setPosition(window.width / 2, window.height / 2);
        // Let the shade behind the dialog cover the whole window, even if the dialog is smaller.
        if (const float height = view->getContentSize().height; height > 0 && point == Point())
            view->setModelLayerPosition(Point(0, (height - window.height) / 2));
    }
    view->fitIntoWindow();
    view->setUseAnimation(useAnimation);
    if (!useAnimation && point != Point()) {
        view->setAnchorPoint(0, 0);
        point.x -= std::max(0.0f, point.x + view->getContent_Size().width - window.width);
        view->setPosition(point);
    }
    view->setInFlag(false);
    int id = enter(view, dialogLevel);
    Point from = useAnimation ? getTouchPoint() : Point(-1, -1);
    view->addToLayer(static_cast<int>(from.x), static_cast<int>(from.y));
    post("popup_view_in");
    if (UIComponent::exists()) hud()->resetQuestPrompt();
    return id;
}

void PopupViewController::placeFullScreen(PopupBaseView* view) {
    float height = windowSize().height;
    view->setAnchorPoint(0, 1);
    view->setPosition(0, height);
    // Move the touch-blocking layer so that it covers the whole window, whatever the view's own height is.
    bool arc = dynamic_cast<ArcPopupBaseView*>(view) != nullptr;
    float viewHeight = view->getContentSize().height > 0 ? view->getContentSize().height : layoutHeight;
    view->setModelLayerPosition(arc ? Point() : Point(0, viewHeight - height));
}

int PopupViewController::addPopupInView(PopupBaseView* view, bool reposition, bool, bool) {
    if (!view) return -1;
    Ref<PopupBaseView> held = view;
    // End a running slide first. Otherwise, `stackCurrent` could take the sliding view off the screen: its action would stop, and the slide
    // would never end.
    finishSlide();
    stackCurrent();
    if (WorldMapView* world = WorldMapView::instance()) world->doGUIUpdate(true);
    showHud(view->getShowUItype());
    if (reposition) placeFullScreen(view);
    view->setModelLayerTouchPriority(3);
    view->setInFlag(true);
    view->setUseAnimation(false);
    int id = enter(view, fullScreenLevel);
    view->addToLayer(-1, -1);
    m_wayBack = nullptr;
    post("popup_view_in");
    if (UIComponent::exists()) hud()->resetQuestPrompt();
    return id;
}

int PopupViewController::openPage(PopupBaseView* page, const Node* asker) {
    if (!page || (asker && !isOnTop(asker))) return -1;
    const Ref<PopupBaseView> held = page;
    closeDialogs();
    return addPopupInView(page);
}

int PopupViewController::visit(PopupBaseView* page) {
    if (!page) return -1;
    std::vector<std::function<void()>> ways;
    // Dialogs that the player left earlier may still be waiting to reopen. Reopen them too when the player leaves this page.
    if (m_wayBack) ways.push_back(std::exchange(m_wayBack, nullptr));
    for (const PopupBaseView* dialog : openDialogs())
        if (std::function<void()> way = dialog->getReopening()) ways.push_back(std::move(way));
    if (!ways.empty())
        page->setWayBack([ways] {
            for (const auto& way : ways) way();
        });
    return openPage(page);
}

std::vector<Ref<PopupBaseView>> PopupViewController::openDialogs() const {
    std::vector<Ref<PopupBaseView>> dialogs;
    for (const auto& entry : m_current)
        if (!entry.second->getInFlag()) dialogs.emplace_back(entry.second.get());
    return dialogs;
}

// Closes the dialogs without showing queued views, which would lie above the page that opens next.
void PopupViewController::closeDialogs() {
    finishSlide();
    const std::vector<Ref<PopupBaseView>> dialogs = openDialogs();
    for (auto dialog = dialogs.rbegin(); dialog != dialogs.rend(); ++dialog) {
        removePopupView(*dialog, false, false);
        recallLevelUp(*dialog);
    }
}

int PopupViewController::addPopupInViewWithAnim(PopupBaseView* view, bool reposition) {
    if (!view || isSliding()) return -1;
    const Ref<PopupBaseView> held = view;
    closeDialogs();
    const Ref<PopupBaseView> covered = currentView();
    const bool slides = covered && covered->getInFlag();
    if (slides) {
        m_current.erase(covered->getViewID());
        m_goBack[parkedKey(covered->getViewID())] = covered;
        m_currentId = topId();
    }
    view->setOpenAnimation(true);
    const int id = addPopupInView(view, reposition);
    if (slides && covered->getParent()) slideAway(covered, 0.3f, -100, &PopupViewController::slidAside);
    return id;
}

// Takes the covered view off the screen after its slide. It is on the go-back stack already.
void PopupViewController::slidAside(PopupBaseView* covered) {
    covered->setPositionX(0);
    covered->removeFromParent(false);
}

int PopupViewController::addPopupInViewWithDirection(PopupBaseView* view, bool fromRight) {
    if (!view || isSliding()) return -1;
    PopupBaseView* current = currentView();
    if (!current || !current->getInFlag()) return addPopupInView(view);
    if (WorldMapView* world = WorldMapView::instance()) world->doGUIUpdate(true);
    showHud(view->getShowUItype());
    placeFullScreen(view);
    view->setModelLayerTouchPriority(3);
    view->setInFlag(true);
    slideAway(current, 0.4f, fromRight ? -100 : 100, &PopupViewController::slidOut);
    view->setUseAnimation(false);
    view->setOpenAnimation(true);
    int id = enter(view, fullScreenLevel);
    view->moveInView(fromRight);
    return id;
}

// Removes the view for good after its slide, so that going back skips it.
void PopupViewController::slidOut(PopupBaseView* gone) {
    m_current.erase(gone->getViewID());
    forgetParked(gone->getViewID());
    gone->onRemoveAnimationPlayBack(true);
}

void PopupViewController::slideAway(PopupBaseView* view, float seconds, float way, SlideEnd end) {
    m_outgoing = view;
    m_slideEnd = end;
    Action* slide = Sequence::create(EaseSineOut::create(MoveBy::create(seconds, Point(way, 0))),
                                     Callback::create(this, &PopupViewController::finishSlide));
    slide->setTag(slideTag);
    view->runAction(slide);
}

void PopupViewController::finishSlide() {
    const SlideEnd end = std::exchange(m_slideEnd, nullptr);
    const Ref<PopupBaseView> view = std::exchange(m_outgoing, nullptr);
    if (!end || !view) return;
    view->stopActionByTag(slideTag);
    (this->*end)(view);
}

void PopupViewController::stackCurrent() {
    if (m_currentId == -1) return;
    for (auto it = m_current.rbegin(); it != m_current.rend(); ++it) {
        if (!it->second->getInFlag()) continue;
        park(it->second);
        m_currentId = topId();
        return;
    }
}

void PopupViewController::park(PopupBaseView* view) {
    Ref<PopupBaseView> held = view;
    view->setUseAnimation(false);
    view->removeFromParent(false);
    m_current.erase(view->getViewID());
    m_goBack[parkedKey(view->getViewID())] = view;
}

void PopupViewController::keepOnTop(PopupBaseView* dialog) {
    Node* level = scenes()->getNodeByLevel(SceneContainer::aboveAll);
    if (!dialog || !level) return;
    const Ref<PopupBaseView> held = dialog;
    m_current.erase(dialog->getViewID());
    m_currentId = topId();
    m_onTop.emplace_back(dialog);
    dialog->removeFromParent(false);
    level->addChild(dialog);
    // Covered dialogs disable their buttons. This dialog may have been covered until now, so post the notification that makes all dialogs
    // check again.
    post("popup_view_in");
}

int PopupViewController::topId() const { return m_current.empty() ? -1 : m_current.rbegin()->first; }

// Closing views

void PopupViewController::forgetParked(int viewId) { m_goBack.erase(parkedKey(viewId)); }

void PopupViewController::removePopupView(PopupBaseView* view, bool postSceneChanged, bool notifyWhenEmpty) {
    const auto onTop = std::find(m_onTop.begin(), m_onTop.end(), view);
    if (!view || (isSliding() && onTop == m_onTop.end())) return;
    Ref<PopupBaseView> held = view;
    if (onTop != m_onTop.end()) {
        m_onTop.erase(onTop);
        view->removeFromLayer(false);
        return post("popup_view_out");
    }
    int id = view->getViewID();
    if (m_current.count(id)) {
        m_current.erase(id);
        view->removeFromLayer(false);
        m_currentId = topId();
        if (m_currentId == -1 && postSceneChanged) post("scene_changed");
    }
    forgetParked(id);
    const std::function<void()> way = view->takeWayBack();
    reopenAfterDialogs(way ? way : m_wayBack);
    post("popup_view_out");
    if (m_current.empty() && m_goBack.empty() && notifyWhenEmpty) {
        post("msg_main_scence_goback");
        post("msg_main_scence_remove_tmpbuild");
        showPushPop();
    }
}

void PopupViewController::removeLastPopupView() { removePopupView(currentView(), true, true); }

int PopupViewController::goBackPopupView(PopupBaseView*) {
    if (isSliding()) return -1;
    const bool isDialogOverPage = currentView() && !currentView()->getInFlag() && openDialogs().size() < m_current.size();
    if (m_goBack.empty() || isDialogOverPage) {
        removeLastPopupView();
        return -1;
    }
    Ref<PopupBaseView> restored = m_goBack.begin()->second;
    if (PopupBaseView* current = currentView()) {
        if (current->getOpenAnimation()) {
            goBackWithAnimation(current, restored);
            return -1;
        }
        if (current == restored) return -1;
        removePopupView(current, true, true);
    }
    m_goBack.erase(parkedKey(restored->getViewID()));
    showHud(restored->getShowUItype());
    restored->refreshWhenGoBack();
    restored->setUseAnimation(false);
    return enter(restored, fullScreenLevel);
}

void PopupViewController::goBackWithAnimation(PopupBaseView* current, PopupBaseView* restored) {
    // Give the restored view a new id now, so that views opened during the slide lie above it.
    forgetParked(restored->getViewID());
    m_currentId = ++m_lastId;
    restored->setViewID(m_currentId);
    m_current[m_currentId] = restored;
    slideAway(current, 0.2f, current->getContentSize().width, &PopupViewController::slidBack);
    current->setZOrder(1);
    showHud(restored->getShowUItype());
    restored->setUseAnimation(false);
    scenes()->getCurrentLayerByLevel(fullScreenLevel)->addChild(restored);
    restored->refreshWhenGoBack();
    restored->setReturnPlayAnim();
    // Without this, the second tap of a double tap on the back button would also close the restored view.
    post(targetsMoved);
}

void PopupViewController::slidBack(PopupBaseView* gone) {
    m_current.erase(gone->getViewID());
    forgetParked(gone->getViewID());
    gone->onRemoveAnimationPlayBack(true);
    reopenAfterDialogs(gone->takeWayBack());
}

void PopupViewController::removeAllPopupView() {
    m_wayBack = nullptr;
    for (const Ref<PopupBaseView>& dialog : std::vector<Ref<PopupBaseView>>(m_onTop.begin(), m_onTop.end()))
        if (const auto* question = dynamic_cast<YesNoDialog*>(dialog.get()); question && question->closesWithAll()) removePopupView(dialog);
    if (m_currentId == -1) return;
    m_currentId = -1;
    m_slideEnd = nullptr;
    m_outgoing = nullptr;
    Views current, parked;
    current.swap(m_current);
    parked.swap(m_goBack);
    for (auto& entry : current) {
        entry.second->removeFromLayer(false);
        recallLevelUp(entry.second);
    }
    for (auto& entry : parked) entry.second->removeFromLayer(false);
    m_wayBack = nullptr;
    for (const char* name : {"popup_view_out", "scene_changed", "msg_main_scence_remove_tmpbuild", "msg_main_scence_goback"}) post(name);
    showPushPop();
}

void PopupViewController::popupCloseEvent(Object* viewId) {
    if (auto* id = dynamic_cast<Integer*>(viewId)) forgetParked(id->intValue());
}

// Return to earlier dialogs

void PopupViewController::reopenAfterDialogs(std::function<void()> way) {
    if (!way) return;
    m_wayBack = std::move(way);
    Director::getInstance()->performOnMainThread([] {
        if (s_instance) s_instance->followWayBack();
    });
}

// Reopens the dialogs that the player left for a page. Does nothing while another dialog is open, such as the thanks for a purchase:
// closing that dialog calls this function again.
void PopupViewController::followWayBack() {
    if (!m_wayBack || !openDialogs().empty()) return;
    const std::function<void()> way = std::exchange(m_wayBack, nullptr);
    way();
}

void PopupViewController::endPurchase() {
    const auto isLeft = [](const auto& entry) { return entry.second->getInFlag() && !isStopOfPurchase(entry.second); };
    if (std::any_of(m_current.begin(), m_current.end(), isLeft) || std::any_of(m_goBack.begin(), m_goBack.end(), isLeft)) {
        closeDialogs();
        while (!isSliding() && isStopOfPurchase(currentView())) goBackPopupView();
        return;
    }
    const std::function<void()> way = takeWayBack();
    removeAllPopupView();
    reopenAfterDialogs(way);
}

std::function<void()> PopupViewController::takeWayBack() {
    for (auto it = m_current.rbegin(); it != m_current.rend(); ++it)
        if (std::function<void()> way = it->second->takeWayBack()) return way;
    for (const auto& entry : m_goBack)
        if (std::function<void()> way = entry.second->takeWayBack()) return way;
    return nullptr;
}

// Notices

void PopupViewController::showNotice(std::function<void()> show) {
    m_notices.push_back(std::move(show));
    if (m_notices.size() > 1) return;
    scheduler()->schedule(this, &PopupViewController::showWaitingNotices, 0);
    showWaitingNotices(0);
}

void PopupViewController::showWaitingNotices(float) {
    while (!m_notices.empty() && isFreeForNotice()) {
        const std::function<void()> show = std::move(m_notices.front());
        m_notices.pop_front();
        show();
        DoubleTapGuard::protectDialog();
    }
    if (m_notices.empty()) scheduler()->unschedule(this, &PopupViewController::showWaitingNotices);
}

bool PopupViewController::isFreeForNotice() const {
    if (SceneTransition::isUnderWay()) return false;
    if (CityCrashView::isShown()) return true;
    const Layer* scene = scenes()->findLayerByLevel(0);
    const bool isLoading = scene && SceneController::getSceneIdByTag(scene->getTag()) == SCENE_ID_LOADING;
    return m_queueEnabled && !isLoading && !isMoving() && m_onTop.empty() && openDialogs().empty() && !WorldMapView::hasTileDialog();
}

// Queued views

bool PopupViewController::pushPop(PopupBaseView* view, bool force) {
    if (!view) return false;
    if (m_currentId == -1 && m_queueEnabled && !force && !WorldMapView::hasTileDialog()) {
        if (!SceneTransition::isUnderWay()) return true;
        // Wait for the end of the scene change: a view that opens now would close with the old scene.
        showNotice([view = Ref<PopupBaseView>(view)] {
            if (popups()->pushPop(view)) popups()->addPopupView(view);
        });
        return false;
    }
    m_queue.push_back(view);
    return false;
}

void PopupViewController::showPushPop() {
    if (!m_queueEnabled || m_queue.empty() || WorldMapView::hasTileDialog()) return;
    auto next = std::find_if(m_queue.begin(), m_queue.end(), [](PopupBaseView* view) { return ViewTable::isA(view, "UserUpgradeView"); });
    if (next == m_queue.end()) next = m_queue.begin();
    Ref<PopupBaseView> view = next->get();
    m_queue.erase(next);
    addPopupView(view);
    DoubleTapGuard::protectDialog();
}

// Information about open views

PopupBaseView* PopupViewController::getPopupView(int id) const {
    if (m_currentId == -1) return nullptr;
    auto found = m_current.find(id);
    return found == m_current.end() ? nullptr : found->second.get();
}

bool PopupViewController::hasFullScreenView() const {
    const Layer* pages = scenes()->findLayerByLevel(fullScreenLevel);
    return pages && pages->getChildrenCount() > 0;
}

bool PopupViewController::isOnTop(const Node* view) const {
    if (!view || !view->isRunning()) return false;
    // The screen of a destroyed city covers everything except the dialogs that stay on top.
    if (m_onTop.empty() && CityCrashView::isShown()) return false;
    const PopupBaseView* popup = nullptr;
    for (const Node* node = view; node; node = node->getParent())
        if (auto* holder = dynamic_cast<const PopupBaseView*>(node)) popup = holder;
    return popup == getCurrentPopupView() && (!popup || popup != m_outgoing);
}

// Returns the id of the topmost view or, if none is open, a negative number for the scene.
int PopupViewController::getPlace() const { return m_currentId != -1 ? m_currentId : -1 - scenes()->getCurrentSceneId(); }

std::function<void(Object*)> PopupViewController::whileHere(std::function<void(Object*)> handler) const {
    return [place = getPlace(), handler = std::move(handler)](Object* answer) {
        if (popups()->getPlace() == place) handler(answer);
    };
}

bool PopupViewController::isMoving() const {
    if (isSliding()) return true;
    for (const int level : {fullScreenLevel, dialogLevel}) {
        const Layer* layer = scenes()->findLayerByLevel(level);
        if (!layer) continue;
        for (const Node* child : layer->getChildren())
            if (const auto* view = dynamic_cast<const PopupBaseView*>(child); view && view->isMoving()) return true;
    }
    return false;
}

Point PopupViewController::getTouchPoint() const { return m_touches ? m_touches->getTouchPoint() : Point(); }

void PopupViewController::setTouchPos(Point point) {
    if (m_touches) m_touches->setTouchPoint(point);
}

}
