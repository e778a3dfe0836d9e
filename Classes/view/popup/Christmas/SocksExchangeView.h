#pragma once

#include "Classes/view/popup/Christmas/LevelListView.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The tab on which socks are exchanged for rewards, level after level.
class SocksExchangeView : public LevelListView {
public:
    static SocksExchangeView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    LevelCell* createCell(int level) override;
    void refresh(Object* = nullptr);
    void tick(float = 0);
    void onClickTipBtn(Object*, ControlEvent);

    CCSafeObject<CCLabelZD> m_numLabel, m_socksMsg1, m_socksMsg2;
};

/// A level of the socks exchange: done, next, or locked.
class SocksExchangeCell : public LevelCell {
public:
    static SocksExchangeCell* create(int level);
    void setData(int level) override;
    void touched(const Touch* touch) override;

private:
    void bindLayout(LayoutBinder& layout) override;

    int m_price = 0;
    CCSafeObject<CCLabelZD> m_statLabel, m_needLabel;
    CCSafeObject<Sprite> m_canCollectSpr, m_unCollectSpr;
    CCSafeObject<Node> m_touchNode;
};

/// The rules of the socks exchange, and where the player's socks came from.
class SocksTipView : public PopupBaseView, public LayoutOwner {
public:
    static SocksTipView* create();
    bool init() override;
    /// A line for each entry that can be read.
    static std::string historyText(const std::string& history);

private:
    void bindLayout(LayoutBinder& layout) override;
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<CCLabelZD> m_titleLabel, m_tipLabel;
    CCSafeObject<Node> m_touchNode, m_infoList;
};

}
