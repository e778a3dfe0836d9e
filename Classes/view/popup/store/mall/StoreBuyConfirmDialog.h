#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CountSlider;

/// Dialog that asks how many of a shop entry to buy, and shows the price. The caller sends the purchase.
class StoreBuyConfirmDialog : public LayoutPopup, public EditBoxDelegate {
public:
    /// Opens the dialog. `yes` is called with the count as an `Integer`.
    static StoreBuyConfirmDialog* create(int entryId, Callback* yes);
    bool init(int entryId);
    /// Adds a slider, so that the player can buy up to `maximum`.
    void showSliderBar(int maximum);
    /// Adds a slider up to the number that the player's gold can pay for, or up to `buyCountLimit` if that is set and lower.
    void showSliderBar();
    void setYesCallback(Callback* callback) { m_yes = callback; }
    Callback* getYesCallback() const { return m_yes; }
    /// Sets a callback for closing without a purchase. Unused in the game.
    void setCloseCallback(Callback* callback) { m_close = callback; }
    Callback* getCloseCallback() const { return m_close; }

    std::function<void()> getReopening() const override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void editBoxEditingDidEnd(EditBox* box) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showCount(int count);
    void setCostString();
    std::int64_t total() const { return static_cast<std::int64_t>(m_unitPrice) * m_count; }
    void onAddClick(Object* sender, ControlEvent event);
    void onSubClick(Object* sender, ControlEvent event);
    void keypressedBtnOk(Object* sender, ControlEvent event);
    void onOKBuy();
    void onClickCloseBtn(Object* sender = nullptr, ControlEvent event = ControlEventTouchUpInside);
    void closeDialog();

    int m_entryId = 0, m_unitPrice = 0, m_count = 1;
    float m_iconWidth = 0;
    bool m_isEnding = false;
    CCSafeObject<Callback> m_yes, m_close;
    CCSafeObject<CountSlider> m_slider;
    CCSafeObject<EditBox> m_field;
    CCSafeObject<Node> m_sprBG, m_costNode, m_editNode, m_numNode, m_barNode, m_picNode;
    CCSafeObject<CCLabelZD> m_costNum, m_lblTitle, m_lblDesc, m_numLabel, m_bagLabel;
};

}
