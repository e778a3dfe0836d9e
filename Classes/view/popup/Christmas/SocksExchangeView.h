#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/Christmas/LevelListView.h"

namespace game {

/// Tab on which the player exchanges socks for rewards, one level after the other.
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

/// Row for a level of the exchange, which is completed, available or locked.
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

/// Dialog with the rules of the exchange, and a list of how the player has received socks.
class SocksTipView : public LayoutPopup {
public:
    static SocksTipView* create();
    bool init() override;
    /// Returns a text with one line for each entry of `history`. Entries with a wrong format are omitted.
    static std::string historyText(const std::string& history);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_titleLabel, m_tipLabel;
    CCSafeObject<Node> m_touchNode, m_infoList;
};

}
