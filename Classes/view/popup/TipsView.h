#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Dialog with an explanatory text. A tap outside closes it.
class TipsView : public PopupBaseView, public LayoutOwner {
public:
    static TipsView* create(const std::string& text, TextAlign align = TextAlign::Left);
    bool init(const std::string& text, TextAlign align);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<Node> m_buildBG;
    CCSafeObject<CCLabelZD> m_msgLabel;
};

/// `TipsView` with a title. The panel grows to fit both texts.
class TipsNewView : public PopupBaseView, public LayoutOwner {
public:
    /// If `titleSize` is 0, both texts keep the font sizes of the layout.
    static TipsNewView* create(const std::string& title, const std::string& text, TextAlign align = TextAlign::Center, float titleSize = 0,
                               float textSize = 0);
    bool init(const std::string& title, const std::string& text, TextAlign align, float titleSize, float textSize);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<NineSlice> m_buildBG, m_buildBG2;
    CCSafeObject<CCLabelZD> m_titleLabel, m_msgLabel;
};

/// `TipsView` with a title and a button.
class TipsVipView : public PopupBaseView, public LayoutOwner {
public:
    static TipsVipView* create(const std::string& title, const std::string& text);
    bool init(const std::string& title, const std::string& text);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickCloseBtn(Object* sender, ControlEvent event);
    CCSafeObject<Button> m_btnOk;
    CCSafeObject<NineSlice> m_buildBG;
    CCSafeObject<CCLabelZD> m_msgLabel, m_msgLabelTitle;
    CCSafeObject<Node> m_upNode;
};

}
