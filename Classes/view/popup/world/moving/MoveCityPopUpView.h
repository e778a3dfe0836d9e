#pragma once

#include <string>
#include <vector>

#include "Classes/model/store/ItemIds.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/moving/PlacementView.h"

namespace game {

/// Previews the player's city at the tapped place, and moves it there for an item or gold.
class MoveCityPopUpView : public PlacementView {
public:
    /// Creates the view; returns null if the world map is closed.
    static MoveCityPopUpView* create(int index) { return initialised(new MoveCityPopUpView, index); }
    virtual bool init(int index);
    void onEnter() override;
    /// Opens the view for a move within the player's kingdom, or for a new player's move to the kingdom that the map shows.
    static void open(int index, const std::string& mailUid = "");
    std::function<void()> getReopening() const override;
    /// Sets the mail whose invitation has opened this view.
    void addMailUid(const std::string& uid) { m_mailUid = uid; }
    bool ccTouchBegan(Touch* touch) override { return !m_isRequesting && PlacementView::ccTouchBegan(touch); }

    /// Returns the index of the grid point at the centre of the four tiles that a city at this tile would cover.
    static int anchorOf(int index);
    static bool isNewcomer();
    /// If the player is new and the tile is in the central area, where new players may not settle, shows a message and returns true.
    static bool refuseNewcomer(int index);

protected:
    using PopupBaseView::init;
    virtual int getFreeMoveItemId() const { return itemIds::freeMove; }
    virtual int getMoveItemId() const { return itemIds::chosenMove; }
    virtual void onMoveCityClick(Object*, ControlEvent);
    virtual void doWhenHasItem(Dictionary* order);
    virtual void doWhenUseMoney(Dictionary* order);
    void doClick(Object* = nullptr);

private:
    void addControls();
    int getItemNum() const;
    int itemToUse() const;
    void reDraw() override;
    static bool isCanRelocationTile(Point cell);
    static bool isInRelicAndNormalBlock(const std::vector<Point>& cells);
    void confirmMove();
    Dictionary* makeOrder() const;
    void useTool();
    void confirmBuy();
    void changeViewCloseCallBack(Object*) { closeSelf(); }

    /// Exactly one of these nodes is visible: the price, or the reason why the city cannot move here.
    CCSafeObject<Node> m_priceNode, m_refusal;
    int m_tileIndex = 0, m_anchor = 0;
    bool m_isRequesting = false;
    std::string m_mailUid;
};

}
