#pragma once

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
    /// The same with a slide from the right, and out again on the way back. Refused with −1 while a slide runs.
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
    /// For a view's `onExit`: it is being closed by itself, not covered and not swept away with all others.
    bool isClosingAlone(const PopupBaseView* view) const { return view == m_closing; }

    /// Queues a view until nothing else is open. True when nothing is: then the caller opens it.
    bool pushPop(PopupBaseView* view, bool force = false);
    void showPushPop();
    void setCanPush(bool enabled) { m_queueEnabled = enabled; }

    PopupBaseView* getPopupView(int id) const;
    /// What the player can answer now: a dialog that is kept on top, or else the latest view.
    PopupBaseView* getCurrentPopupView() const { return m_onTop.empty() ? currentView() : getKeptOnTop(); }
    /// The player opened this view, or what holds it, last and has not left it. Outside popups: nothing is open.
    bool isOnTop(const Node* view) const;
    /// A view is on its way in or out.
    bool isSliding() const { return m_slideEnd != nullptr; }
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
    void closeDialogs();
    void park(PopupBaseView* view);
    void forgetParked(int viewId);
    int topId() const;
    void goBackWithAnimation(PopupBaseView* current, PopupBaseView* restored);
    /// While a view slides away, nothing else closes or slides.
    void slideAway(PopupBaseView* view, float seconds, float way, SlideEnd end);
    void finishSlide();
    void slidAside(PopupBaseView* covered);
    void slidOut(PopupBaseView* gone);
    void slidBack(PopupBaseView* gone);

    Views m_current, m_goBack;
    std::vector<CCSafeObject<PopupBaseView>> m_queue, m_onTop;
    CCSafeObject<PopupBaseView> m_outgoing, m_restored;
    CCSafeObject<TouchSprite> m_touches;
    SlideEnd m_slideEnd = nullptr;
    const PopupBaseView* m_closing = nullptr;
    int m_currentId = -1, m_lastId = 0;
    bool m_queueEnabled = true;
};

inline PopupViewController* popups() { return PopupViewController::getInstance(); }

}
