#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/tiles/TileButtonState.h"

namespace game {

class CCLabelZD;
struct WorldCityInfo;

/// A ring of round buttons over a tile, with a plate that tells its place. Slots count from 1.
class NewBaseTileInfo : public PopupBaseView, public LayoutOwner, public TouchDelegate {
public:
    static constexpr unsigned slotCount = 6;

    NewBaseTileInfo(const WorldCityInfo& tile, bool isLarge);
    bool init(bool);
    void onEnter() override;
    void onExit() override;

    /// Looked up each time: the map forgets tiles.
    WorldCityInfo& tile() const;
    void addToParent();
    void resetPos(Point point) { m_root->setPosition(point); }
    virtual void closeThis();
    void closeImmediately();
    bool isClosing() const { return m_isClosing; }
    virtual Node* getFavoriteView();
    void keyPressedBtnFavorite(Object* sender, ControlEvent event);

    /// Starts all six slots afresh, hidden.
    void setButtonCount(unsigned = slotCount, bool = false);
    unsigned getButtonCount() const { return m_buttons.size(); }
    Button* getButton(unsigned index) const { return index - 1 < m_buttons.size() ? m_buttons[index - 1].get() : nullptr; }
    /// Of the first slot that offers this; null for none.
    Button* findButton(TileButtonState state) const;
    void setButtonName(unsigned index, const std::string& text);
    void setButtonCallback(unsigned index, ControlMethod handler);
    void setButtonState(unsigned index, TileButtonState state);
    void setButtonState(const Object* button, TileButtonState state) { setButtonState(indexOf(button), state); }
    TileButtonState getButtonState(unsigned index) const { return getButton(index) ? m_states[index - 1] : ButtonNone; }
    TileButtonState getButtonState(const Object* button) const { return getButtonState(indexOf(button)); }
    /// Only greys the picture; the button still answers.
    void setButtonEnable(unsigned index, bool enabled);
    static std::string getButtonPic(TileButtonState state);
    Node* getNode(unsigned index) const { return m_nodes[slotOf(index)]; }
    Node* getBtnNode(unsigned index) const { return m_btnNodes[slotOf(index)]; }
    Sprite* getBtnNodeBg(unsigned index) const { return m_btnNodeBgs[slotOf(index)]; }
    CCLabelZD* getNameText(unsigned index) const { return m_nameTexts[slotOf(index)]; }
    Button* getFavoriteButton() const { return m_addBtn; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Fills a slot. Without a handler of its own it calls `onClickButton`.
    void offer(unsigned index, TileButtonState state, const std::string& textId);
    template <class T>
    void offer(unsigned index, TileButtonState state, const std::string& textId, void (T::*handler)(Object*, ControlEvent)) {
        showSlot(index, state, textId);
        setButtonCallback(index, static_cast<ControlMethod>(handler));
    }
    virtual void onClickButton(Object*, ControlEvent) { closeThis(); }
    void addNameNode();
    /// Still on a map whose clock runs.
    bool isAlive() const;

    const int m_index;
    bool m_isLarge;
    CCSafeObject<Node> m_iconNode, m_nameNode, m_addNode, m_resourceNode;
    CCSafeObject<CCLabelZD> m_nameAndAlliance, m_title, m_tilePoint;
    CCSafeObject<NineSlice> m_infoBG;

private:
    static unsigned slotOf(unsigned index) { return index - 1 < slotCount ? index : slotCount; }
    unsigned indexOf(const Object* button) const;
    void showSlot(unsigned index, TileButtonState state, const std::string& textId);
    void showPlace();
    /// Only what is not kept yet can be kept.
    void showFavoriteButton(Object* = nullptr);
    bool isFavorite() const;
    /// Not while the ring grows, glides or shrinks: its buttons then lie under the finger that has tapped the tile.
    void takeTouches(bool takes);
    void onOpened();
    /// What each shown slot covers, in window points.
    std::vector<Rect> shownSlots() const;
    /// How far the map has to move until the ring lies clear of the HUD.
    Point wayIntoView() const;
    /// Lets the map glide until the ring lies clear of the HUD; false when it does already.
    bool bringIntoView();
    void onInView(float = 0) { takeTouches(!m_isClosing); }
    /// The city, camp or throne that was tapped has gone, or is another lord's. Fields follow their holder themselves.
    bool hasChanged() const;
    /// Large enough for a finger and small enough for the window, at every zoom of the map.
    void keepSize(float seconds);

    const int m_type;
    const std::string m_owner;
    CCSafeObject<Node> m_root;
    CCSafeObject<Button> m_addBtn;
    std::vector<CCSafeObject<Node>> m_nodes, m_btnNodes;
    std::vector<CCSafeObject<Sprite>> m_btnNodeBgs;
    std::vector<CCSafeObject<CCLabelZD>> m_nameTexts;
    std::vector<CCSafeObject<Button>> m_buttons;
    std::vector<TileButtonState> m_states;
    bool m_isClosing = false, m_takesTouches = false;
};

}
