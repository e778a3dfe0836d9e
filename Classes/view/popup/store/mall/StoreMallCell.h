#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Row with two entries of the mall. Touching a picture shows the item's description or, for a chest, its contents: a tap shows it until
/// the next touch, a long press until the touch ends. A tap on the price opens the purchase dialog.
class StoreMallCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static constexpr int noEntry = -1;
    static StoreMallCell* create(int left, int right, Node* listNode);
    bool init(int left, int right, Node* listNode);
    void onEnter() override;
    void onExit() override;
    void setData(int left, int right);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { endPress(); }

private:
    struct Column {
        void bind(LayoutBinder& layout, const std::string& number);
        void show(int id);
        void showHotSale();
        bool canBuy() const;

        int entryId = noEntry;
        CCSafeObject<Node> node, picNode, picBG, goldSpr, buySpr, buyGraySpr, saleOutSpr, hotNode;
        CCSafeObject<CCLabelZD> name, price, hotCaption, hotNum, formerPrice;
    };
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void setDesNode(float seconds);
    void noteLongPress(float) { m_isHeld = true; }
    void endPress();
    void onClickBuyBtn(int entryId);
    void onBuyTool(int entryId, int count);
    void onRetBuyTool();

    Column m_columns[2];
    int m_pressedColumn = 0;
    Point m_touchStart;
    bool m_isPending = false;  // whether a purchase waits for the server's answer
    bool m_isHeld = false;     // whether the touch is a long press; the description disappears when it ends
    Weak<Node> m_listNode;
    CCSafeObject<Node> m_desNode, m_tip;
    CCSafeObject<CCLabelZD> m_desName, m_desLabel;
};

}
