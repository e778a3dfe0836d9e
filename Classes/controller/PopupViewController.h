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

/// Controller of full-screen views and dialogs, except those that `WorldMapView` adds to the map. A full-screen view replaces the previous
/// one, which reopens when the player goes back. Dialogs lie above it.
class PopupViewController : public Object {
public:
    static PopupViewController* getInstance();
    static void purgeData();
    ~PopupViewController() override;

    /// Opens a dialog in the centre or at a point, moved left if it would pass the window's edge.
    int addPopupView(PopupBaseView* view, bool useAnimation = false, bool centre = true, Point point = {});
    /// Opens a full-screen view. The previous one waits on the go-back stack.
    int addPopupInView(PopupBaseView* view, bool reposition = true, bool = false, bool = false);
    /// Closes the open dialogs, then opens a page. Use this to open a page from a dialog, or when a reply arrives. Opens nothing and
    /// returns −1 if `asker`, the view that requested the page, is no longer on top.
    int openPage(PopupBaseView* page, const Node* asker = nullptr);
    /// Like `openPage`, for a page on which the player gets something that a dialog needs, such as gold or wood: closed dialogs with a
    /// `getReopening` reopen when the player returns.
    int visit(PopupBaseView* page);
    /// Like `openPage`, but the page slides in from the right. Returns −1 while another slide runs.
    int addPopupInViewWithAnim(PopupBaseView* view, bool reposition = true);
    /// Replaces the open page by another one, which slides in from the right or from the left. Going back skips the replaced page.
    int addPopupInViewWithDirection(PopupBaseView* view, bool fromRight);

    /// Lifts an open dialog above every display level. `removeAllPopupView` leaves it open, except for a question that `closesWithAll`.
    void keepOnTop(PopupBaseView* dialog);
    /// Returns the latest dialog that was kept on top, or null.
    PopupBaseView* getKeptOnTop() const { return m_onTop.empty() ? nullptr : m_onTop.back().get(); }

    void removePopupView(PopupBaseView* view, bool postSceneChanged = true, bool notifyWhenEmpty = true);
    void removeLastPopupView();
    int goBackPopupView(PopupBaseView* view = nullptr);
    void removeAllPopupView();
    /// Calls `way`, which reopens earlier views, at the end of the first frame in which no dialog is open. `openPage` and
    /// `removeAllPopupView` discard it.
    void reopenAfterDialogs(std::function<void()> way);
    /// Closes the open dialogs and, unless another page covers them, the gold store and the inbox. Reopens the dialogs that the player left
    /// for these pages.
    void endPurchase();
    /// Takes from an open page the function that reopens the dialogs which the player left for it. Returns an empty function if there is
    /// none.
    std::function<void()> takeWayBack();

    /// Shows a notice that the game opens by itself, not in reply to a tap:
    ///     popups()->showNotice([text] { YesNoDialog::showYesDialog(text); });
    /// Calls `show` at once if nothing is in the way. Otherwise `show` waits until the change of scene, the slide, the tutorial and all
    /// open dialogs have ended; open pages do not delay it. Notices appear one after another, in the order of the calls, and a
    /// log-out discards those that still wait. Above the "Rebuild" screen of a fallen city, notices wait only for a change of scene.
    /// Texts must be made before the call, because the model may change while a notice waits.
    void showNotice(std::function<void()> show);

    /// Returns whether the caller can open the view now. If not, queues the view: it opens by itself when everything is closed. With
    /// `force`, which the game never sets, always queues the view, until another one closes.
    bool pushPop(PopupBaseView* view, bool force = false);
    void showPushPop();
    void setCanPush(bool enabled) { m_queueEnabled = enabled; }

    PopupBaseView* getPopupView(int id) const;
    /// Returns the view that receives the player's input: a dialog that is kept on top, or else the latest view.
    PopupBaseView* getCurrentPopupView() const { return m_onTop.empty() ? currentView() : getKeptOnTop(); }
    /// Wraps a handler that opens something when an answer arrives. The wrapped handler does nothing if another view or scene is on top by
    /// then.
    std::function<void(Object*)> whileHere(std::function<void(Object*)> handler) const;
    /// Whether a page that fills the window is open, not only dialogs.
    bool hasFullScreenView() const;
    /// Whether this view, or the popup that contains it, is the topmost one and not closing. For a node outside popups: whether nothing is
    /// open.
    bool isOnTop(const Node* view) const;
    /// Whether a page is sliding away for another. Meanwhile, `goBackPopupView` does nothing, and `removePopupView` closes only dialogs
    /// that are kept on top. `openPage` ends the slide at once.
    bool isSliding() const { return m_slideEnd != nullptr; }
    /// Whether a view is opening or closing. Meanwhile, touches and the back key reach only dialogs that are kept on top.
    bool isMoving() const;
    int getCurrViewCount() const { return static_cast<int>(m_current.size()); }
    int getGoBackViewCount() const { return static_cast<int>(m_goBack.size()); }
    /// The point where popup animations start, usually where the last touch ended.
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
    /// Slides a view sideways by `way`, and then calls `end`. See `isSliding`.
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
