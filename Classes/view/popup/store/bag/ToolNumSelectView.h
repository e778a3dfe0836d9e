#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CountSlider;

/// Dialog that asks how many of an item to use at once, or to attach to a gift mail.
class ToolNumSelectView : public LayoutPopup {
public:
    enum Mode { Use = 0, Gift = 1 };
    /// Creates the dialog; returns null if the player has none of the item. The node `waiting` is shaded while the server uses the items.
    static ToolNumSelectView* create(int itemId, int mode = Use, Node* waiting = nullptr);
    bool init(int itemId, int mode, Node* waiting);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    int mostToUse() const;
    void addSlider(int count);
    void countAnew(Object*);
    void showCount(int count);
    void onUseClick(Object* sender, ControlEvent event);
    void onSubClick(Object* sender, ControlEvent event);
    void onAddClick(Object* sender, ControlEvent event);
    void onMaxClick(Object* sender, ControlEvent event);

    int m_itemId = 0, m_mode = Use;
    Weak<Node> m_waiting;
    CCSafeObject<CountSlider> m_slider;
    CCSafeObject<Node> m_touchNode, m_barNode, m_picNode;
    CCSafeObject<CCLabelZD> m_numLabel, m_itemNameText, m_nameLabel, m_useCountText, m_numNowText, m_numMaxText;
    CCSafeObject<Button> m_useBtn;
};

}
