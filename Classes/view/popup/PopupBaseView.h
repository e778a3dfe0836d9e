#pragma once

#include <functional>
#include <optional>
#include <utility>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"
#include "Classes/view/hud/HudLook.h"

namespace game {

class CCModelLayerColor;

/// Node that plays the timelines of its layout.
class CCAniNode : public Node, public TimelinesOwner {
public:
    void setAnimationManager(Timelines* timelines) override { m_timelines = timelines; }
    /// Returns the object that plays the layout's timelines; null if no layout has been loaded. The root node of the layout owns the
    /// object.
    Timelines* getAnimationManager() const { return m_timelines; }

private:
    Weak<Timelines> m_timelines;
};

/// Base of pages and dialogs: the dimmed layer behind it, opening and closing with or without animation, and its place in the popup stack.
class PopupBaseView : public CCAniNode {
public:
    static PopupBaseView* create();
    ~PopupBaseView() override;
    /// Initialises the view. The `init` of every derived view has to call this function first.
    bool init() override;
    void onEnter() override;
    void onExit() override;

    // Functions that the popup stack calls
    virtual void addToLayer(int x, int y);
    virtual void doWhenClose() {}
    virtual bool getInFlag() const { return m_in; }
    virtual void setInFlag(bool in) { m_in = in; }
    /// The look of the main HUD when this page opens or returns, a value of `HudLook`.
    virtual int getShowUItype() const { return m_showUItype; }
    virtual void setShowUItype(int type) { m_showUItype = type; }
    virtual void refreshWhenGoBack() {}
    /// Brings the view up to date, usually by requesting data from the server. Runs after each new log-in and when a new day begins. If the
    /// view is covered then, it runs when the view returns.
    virtual void askServer() {}
    /// Returns true if the view has handled the back key itself. Otherwise, the key usually closes the view.
    virtual bool answerBackKey() { return false; }
    /// Returns a function that opens this dialog again when the player comes back from a page that replaced it (see
    /// `PopupViewController::visit`); empty if the dialog stays closed.
    virtual std::function<void()> getReopening() const { return nullptr; }
    /// Whether the lower part of the view has text or buttons that hints must not cover.
    virtual bool needsLowerPart() const { return !getInFlag(); }
    /// Whether the view offers to join an alliance, and so has nothing more to offer once the player is a member.
    virtual bool offersMembership() const { return false; }
    /// Whether the opening or closing animation is running, except the slides that `PopupViewController` runs.
    bool isMoving() const { return getActionByTag(moveTag); }
    virtual void onRemoveAnimationPlayBack(bool played);
    virtual int getViewID() const { return m_viewId; }
    virtual void setViewID(int id) { m_viewId = id; }
    virtual int getCloseId() const { return m_closeId; }
    virtual void setCloseId(int id) { m_closeId = id; }
    virtual Size getContent_Size() const { return m_placingSize; }
    virtual void setContent_Size(Size size) { m_placingSize = size; }

    /// Sets a function that runs when the player goes back from this page.
    void setWayBack(std::function<void()> way) { m_wayBack = std::move(way); }
    std::function<void()> takeWayBack() { return std::exchange(m_wayBack, nullptr); }

    void closeSelf();
    void removeFromLayer(bool animated);
    void moveInView(bool fromRight);
    void setReturnPlayAnim();
    /// Makes a dialog smaller, and centres it, if its panels are higher than a low window.
    void fitIntoWindow();
    void setUseAnimation(bool use) { m_useAnimation = use; }
    void setOpenAnimation(bool open) { m_openAnimation = open; }
    bool getOpenAnimation() const { return m_openAnimation; }
    bool isAniComplete() const { return m_aniComplete; }

    /// Sets the text in the title bar of a full-screen view.
    void setTitleName(const std::string& title, const std::string& subtitle = "");
    static float getBGHeight();
    /// The difference between the window's height and the layouts' height of 852 points.
    static float getExtendHeight();
    /// Reduces a dialog's height by `spare` points, for content that is shorter than the layout. `upper` is the node with the dialog's
    /// upper part; this function moves it down. In the layout, its y coordinate must be 0.
    static void shortenBody(Node* body, Node* panel, Node* upper, float spare);
    void changeBGHeight(Node* node);
    void changeBGMaxHeight(Node* node);

    // Functions for the dimmed layer behind the view. After the layer has been removed, they do nothing, and `getModelLayer` returns null.
    CCModelLayerColor* getModelLayer() const { return m_modelLayer; }
    void setModelLayerTouchCallback(std::function<void(Touch*)> callback);
    /// Makes touches that begin and end outside `body` run `action`, or close the view if there is no action.
    void onTapBeside(Node* body, std::function<void()> action = nullptr);
    void setModelLayerDisplay(bool visible);
    void setModelLayerOpacity(int opacity);
    void setModelLayerColor(Color3 color);
    void setModelLayerTouchPriority(int priority);
    void setModelLayerPosition(Point position);
    void setModelLayerContentSize(Size size);
    void removeModelLayer();

private:
    static constexpr int moveTag = 2104;
    void onLogIn(Object*) { askServer(); }
    void move(Action* action);
    void zoomedIn();
    void closed();
    void slideBack(float way, float seconds, bool toZero);
    void atZero();

    CCSafeObject<CCModelLayerColor> m_modelLayer;
    std::function<void()> m_wayBack;
    Size m_placingSize;
    Point m_zoomPoint;
    int m_showUItype = 0, m_viewId = 0, m_closeId = 0, m_modalOpacity = 175;
    bool m_in = false, m_useAnimation = false, m_openAnimation = false, m_aniComplete = true;
    /// The log-in and the day when another page last covered this view.
    std::optional<std::pair<int, double>> m_dayWhenLeft;
};

/// Popup with a spotlight: the screen is dark except for a circle.
class ArcPopupBaseView : public PopupBaseView {
public:
    bool init(int type);

private:
    using PopupBaseView::init;
    void showArcModel(int type);
    CCSafeObject<RenderTexture> m_spotlight;
};

}
