#pragma once

#include <functional>
#include <utility>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"
#include "Classes/view/hud/HudLook.h"

namespace game {

class CCModelLayerColor;

/// A node that plays the timelines of the layout it loaded.
class CCAniNode : public Node, public TimelinesOwner {
public:
    void setAnimationManager(Timelines* timelines) override { m_timelines = timelines; }
    /// Null without a layout or timelines; the layout's root keeps it.
    Timelines* getAnimationManager() const { return m_timelines; }

private:
    Weak<Timelines> m_timelines;
};

/// Base of every popup: the dimmed layer behind it, its ways to open and close, and its place in the popup stack.
class PopupBaseView : public CCAniNode {
public:
    static PopupBaseView* create();
    ~PopupBaseView() override;
    /// Every view's own `init` calls it first.
    bool init() override;
    void onEnter() override;
    void onExit() override;

    // Called by the popup stack
    virtual void addToLayer(int x, int y);
    virtual void doWhenClose() {}
    virtual bool getInFlag() const { return m_in; }
    virtual void setInFlag(bool in) { m_in = in; }
    /// Which look the main HUD takes while the view is open.
    virtual int getShowUItype() const { return m_showUItype; }
    virtual void setShowUItype(int type) { m_showUItype = type; }
    virtual void refreshWhenGoBack() {}
    /// Asks for what the view shows and no log-in brings. Called again when the player has logged in after a lost link: the first
    /// answer may never have come, or be old.
    virtual void askServer() {}
    /// What the back key does here; false when it just closes the view.
    virtual bool answerBackKey() { return false; }
    /// Opens this dialog anew after a visit for which it was put away; empty when it does not come back.
    virtual std::function<void()> getReopening() const { return nullptr; }
    /// Whether hints would cover there what the player reads or presses.
    virtual bool needsLowerPart() const { return !getInFlag(); }
    /// On its way in or out.
    bool isMoving() const { return getActionByTag(moveTag); }
    virtual void onRemoveAnimationPlayBack(bool played);
    virtual int getViewID() const { return m_viewId; }
    virtual void setViewID(int id) { m_viewId = id; }
    virtual int getCloseId() const { return m_closeId; }
    virtual void setCloseId(int id) { m_closeId = id; }
    virtual Size getContent_Size() const { return m_placingSize; }
    virtual void setContent_Size(Size size) { m_placingSize = size; }

    /// Called when the player goes back from this page.
    void setWayBack(std::function<void()> way) { m_wayBack = std::move(way); }
    std::function<void()> takeWayBack() { return std::exchange(m_wayBack, nullptr); }

    void closeSelf();
    void removeFromLayer(bool animated);
    void moveInView(bool fromRight);
    void setReturnPlayAnim();
    void setUseAnimation(bool use) { m_useAnimation = use; }
    void setOpenAnimation(bool open) { m_openAnimation = open; }
    bool getOpenAnimation() const { return m_openAnimation; }
    bool isAniComplete() const { return m_aniComplete; }

    /// The text in the title bar of a full-screen view.
    void setTitleName(const std::string& title, const std::string& subtitle = "");
    static float getBGHeight();
    /// How much taller than the 852 points of the layouts the window is.
    static float getExtendHeight();
    /// Shortens a dialog that has less to show than its layout has room for: the upper part, laid out at 0, comes down.
    static void shortenBody(Node* body, Node* panel, Node* upper, float spare);
    void changeBGHeight(Node* node);
    void changeBGMaxHeight(Node* node);

    // The dimmed layer; without one they do nothing
    CCModelLayerColor* getModelLayer() const { return m_modelLayer; }
    void setModelLayerTouchCallback(std::function<void(Touch*)> callback);
    /// Taps that begin and end beside this node close the view, or do what is given.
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
};

/// A popup with a spotlight: everything is dark but for a circle.
class ArcPopupBaseView : public PopupBaseView {
public:
    bool init(int type);

private:
    using PopupBaseView::init;
    void showArcModel(int type);
    CCSafeObject<RenderTexture> m_spotlight;
};

}
