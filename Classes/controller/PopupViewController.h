#pragma once

#include <deque>
#include <functional>
#include <map>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class PopupBaseView;
class TouchSprite;

/// Opens, closes and steps back through popups. Full-screen views replace one another and can come back; dialogs lie
/// over whatever is open.
class PopupViewController : public Object {
public:
    static PopupViewController* getInstance();
    static void purgeData();
    ~PopupViewController() override;

    /// Opens a dialog, centred or at a point, which is moved left where it would pass the window's edge.
    int addPopupView(PopupBaseView* view, bool useAnimation = false, bool centre = true, Point point = {});
    /// Opens a full-screen view; the one before it waits on the go-back stack.
    int addPopupInView(PopupBaseView* view, bool reposition = true, bool = false, bool = false);
    /// For whoever opens a page while a dialog is open, or on an answer that may come late: puts the open dialogs away first.
    /// Opens nothing, with −1, when the view that asked for it is no longer on top.
    int openPage(PopupBaseView* page, const Node* asker = nullptr);
    /// The same for a page to which the player goes for something, such as gold or wood: when he comes back from it, the dialogs
    /// that it put away open anew.
    int visit(PopupBaseView* page);
    /// The same as `openPage` with a slide from the right, and out again on the way back. Refused with −1 while a slide runs.
    int addPopupInViewWithAnim(PopupBaseView* view, bool reposition = true);
    /// Slides a full-screen view in while the present one slides aside.
    int addPopupInViewWithDirection(PopupBaseView* view, bool fromRight);

    /// Lifts an open dialog above every level, mask and cover. No sweep of popups removes it, only the player or a log-out.
    void keepOnTop(PopupBaseView* dialog);
    /// The latest of those, or null.
    PopupBaseView* getKeptOnTop() const { return m_onTop.empty() ? nullptr : m_onTop.back().get(); }

    void removePopupView(PopupBaseView* view, bool postSceneChanged = true, bool notifyWhenEmpty = true);
    void removeLastPopupView();
    int goBackPopupView(PopupBaseView* view = nullptr);
    void removeAllPopupView();
    /// Called once, at the end of the first frame in which no dialog is open. Forgotten when the player goes elsewhere.
    void leadBack(std::function<void()> way);
    /// The player has what he went to the gold store for: store and mail close, and what he left for them is back.
    void endPurchase();
    /// For who closes all views and goes on with what the player has left one of them for. Empty when he has not.
    std::function<void()> takeWayBack();

    /// Shows a notice that the game opens by itself, not in reply to a tap:
    ///     popups()->showNotice([text] { YesNoDialog::showYesDialog(text); });
    /// Calls `show` at once if nothing is in the way. Otherwise `show` waits until the change of scene, the slide, the tutorial step and
    /// all open dialogs have ended; open pages do not delay it. Notices appear one after another, in the order of the calls, and a
    /// log-out discards those that still wait. Above the "Rebuild" screen of a fallen city, every notice appears at once.
    /// Texts must be made before the call, because the model may change while a notice waits.
    void showNotice(std::function<void()> show);

    /// Queues a view until nothing else is open. True when nothing is: then the caller opens it.
    bool pushPop(PopupBaseView* view, bool force = false);
    void showPushPop();
    void setCanPush(bool enabled) { m_queueEnabled = enabled; }

    PopupBaseView* getPopupView(int id) const;
    /// What the player can answer now: a dialog that is kept on top, or else the latest view.
    PopupBaseView* getCurrentPopupView() const { return m_onTop.empty() ? currentView() : getKeptOnTop(); }
    /// For an answer that opens something, where no view can be named as its asker: it is passed on only when what is on top now
    /// still is then.
    std::function<void(Object*)> whileHere(std::function<void(Object*)> handler) const;
    /// A page that fills the window, not only dialogs.
    bool hasFullScreenView() const;
    /// The player opened this view, or what holds it, last and has not left it. Outside popups: nothing is open.
    bool isOnTop(const Node* view) const;
    /// A page makes room for another, and nothing else closes or slides.
    bool isSliding() const { return m_slideEnd != nullptr; }
    /// A view is on its way in or out: nobody hears finger and back key but a dialog that is kept on top.
    bool isMoving() const;
    int getCurrViewCount() const { return static_cast<int>(m_current.size()); }
    int getGoBackViewCount() const { return static_cast<int>(m_goBack.size()); }
    /// Where the player touched last; popup animations start there.
    Point getTouchPoint() const;
    void setTouchPos(Point point);

private:
    using Views = std::map<int, CCSafeObject<PopupBaseView>>;
    using SlideEnd = void (PopupViewController::*)(PopupBaseView* outgoing);
    PopupViewController();
    void popupCloseEvent(Object* viewId);
    PopupBaseView* currentView() const { return getPopupView(m_currentId); }
    int enter(PopupBaseView* view, int level);
    void placeFullScreen(PopupBaseView* view);
    void stackCurrent();
    std::vector<Ref<PopupBaseView>> openDialogs() const;
    void closeDialogs();
    void followWayBack();
    bool isFreeForNotice() const;
    void showWaitingNotices(float);
    void park(PopupBaseView* view);
    void forgetParked(int viewId);
    int topId() const;
    int getPlace() const;
    void goBackWithAnimation(PopupBaseView* current, PopupBaseView* restored);
    /// While a view slides away, nothing else closes or slides.
    void slideAway(PopupBaseView* view, float seconds, float way, SlideEnd end);
    void finishSlide();
    void slidAside(PopupBaseView* covered);
    void slidOut(PopupBaseView* gone);
    void slidBack(PopupBaseView* gone);

    Views m_current, m_goBack;
    std::vector<CCSafeObject<PopupBaseView>> m_queue, m_onTop;
    CCSafeObject<PopupBaseView> m_outgoing;
    CCSafeObject<TouchSprite> m_touches;
    SlideEnd m_slideEnd = nullptr;
    std::function<void()> m_wayBack;
    std::deque<std::function<void()>> m_notices;
    int m_currentId = -1, m_lastId = 0;
    bool m_queueEnabled = true;
};

inline PopupViewController* popups() { return PopupViewController::getInstance(); }

}
