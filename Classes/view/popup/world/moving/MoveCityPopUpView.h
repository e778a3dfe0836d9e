#pragma once

#include <string>
#include <vector>

#include "Classes/model/store/ItemIds.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/moving/PlacementView.h"

namespace game {

/// Shows the player's city at a tapped place and moves it there, with an item or for gold.
class MoveCityPopUpView : public PlacementView {
public:
    /// Null without a map.
    static MoveCityPopUpView* create(int index) { return initialised(new MoveCityPopUpView, index); }
    virtual bool init(int index);
    void onEnter() override;
    /// At home or, as a newcomer, into the kingdom on view.
    static void open(int index, const std::string& mailUid = "");
    std::function<void()> getReopening() const override;
    /// Of the invitation that has led here.
    void addMailUid(const std::string& uid) { m_mailUid = uid; }
    bool ccTouchBegan(Touch* touch) override { return !m_isRequesting && PlacementView::ccTouchBegan(touch); }

    /// The corner of the tile on which a city there stands.
    static int anchorOf(int index);
    static bool isNewcomer();
    /// Tells a newcomer that he may not settle in the middle of the map; false when he may.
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

    int m_tileIndex = 0, m_anchor = 0;
    bool m_isRequesting = false;
    std::string m_mailUid;
};

}
