#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/view/popup/world/tiles/TilePopup.h"

namespace game {

class CCLabelZD;

/// Menu of round buttons around a tile, with a plate that shows the tile's position. Each button has a slot with the same number.
class NewBaseTileInfo : public TilePopup, public TouchDelegate {
public:
    static constexpr unsigned slotCount = 6;

    NewBaseTileInfo(const WorldCityInfo& tile, bool isLarge);
    bool init(bool);
    void onEnter() override;
    void onExit() override;

    void addToParent();
    void resetPos(Point point) { m_root->setPosition(point); }
    virtual void closeThis();
    void closeImmediately();
    bool isClosing() const { return m_isClosing; }
    void keyPressedBtnFavorite(Object* sender, ControlEvent event);

    /// Replaces all six buttons with new ones, which are hidden at first.
    void setButtonCount(unsigned = slotCount, bool = false);
    /// Returns the first button with this action; null if there is none.
    Button* findButton(TileButtonState state) const;
    void setButtonName(unsigned index, const std::string& text);
    void setButtonState(unsigned index, TileButtonState state);
    void setButtonState(const Object* button, TileButtonState state) { setButtonState(indexOf(button), state); }
    /// Shows the button's image in colour or, if `enabled` is false, in grey. The button reacts to taps in both cases.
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
    /// Shows a button in the slot. This overload uses `onClickButton` as the handler.
    void offer(unsigned index, TileButtonState state, const std::string& textId);
    template <class T>
    void offer(unsigned index, TileButtonState state, const std::string& textId, void (T::*handler)(Object*, ControlEvent)) {
        showSlot(index, state, textId);
        setButtonCallback(index, static_cast<ControlMethod>(handler));
    }
    virtual void onClickButton(Object*, ControlEvent) { closeThis(); }
    void addNameNode();
    /// Returns whether something else is on the tile now, or whether the city, camp or throne on it has a new owner; the menu then closes.
    /// The menu of a resource field handles a new owner itself.
    virtual bool hasChanged() const;
    /// Returns whether the menu is still shown on an open map whose clock is set.
    bool isAlive() const;
    /// Returns a handler for an answer that runs `act`, unless the menu has closed or another view has opened by then.
    std::function<void(Object*)> whileOpen(std::function<void()> act);

    bool m_isLarge;
    CCSafeObject<Node> m_iconNode, m_nameNode, m_addNode, m_resourceNode;
    CCSafeObject<CCLabelZD> m_nameAndAlliance, m_title, m_tilePoint;
    CCSafeObject<NineSlice> m_infoBG;

private:
    static unsigned slotOf(unsigned index) { return index - 1 < slotCount ? index : slotCount; }
    void showSlot(unsigned index, TileButtonState state, const std::string& textId);
    void showPlace();
    /// Shows the button that adds the tile to the favourites. Hides it if the tile is a favourite already or belongs to another kingdom.
    void showFavoriteButton(Object* = nullptr);
    bool isFavorite() const;
    /// Enables or disables all buttons. They are disabled while the menu opens, because the player's finger may still be on the tapped
    /// tile.
    void takeTouches(bool takes);
    void onOpened();
    /// Returns the areas of the visible buttons, in window coordinates.
    std::vector<Rect> shownSlots() const;
    /// Returns how far the map has to scroll so that the HUD does not cover the menu.
    Point wayIntoView() const;
    /// Scrolls the map so that the HUD does not cover the menu; returns false if the map does not move.
    bool bringIntoView();
    void onInView(float = 0) { takeTouches(!m_isClosing); }
    /// Adapts the menu's size to the map's zoom level. Closes the menu if `hasChanged` returns true.
    void keepSize(float seconds);

    // The tile's state when the menu was opened
    const int m_mainIndex, m_type;
    const std::string m_owner;
    CCSafeObject<Node> m_root;
    CCSafeObject<Button> m_addBtn;
    std::vector<CCSafeObject<Node>> m_nodes, m_btnNodes;
    std::vector<CCSafeObject<Sprite>> m_btnNodeBgs;
    std::vector<CCSafeObject<CCLabelZD>> m_nameTexts;
    bool m_isClosing = false, m_takesTouches = false;
};

}
