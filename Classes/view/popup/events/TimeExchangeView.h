/*
 * Declares the list of chests and its cell on top of the shared level list. The view decides when
 * to redraw or ask the server, and a cell draws one level.
 */
#pragma once

#include "Classes/view/popup/Christmas/LevelListView.h"

namespace game {

/// List of the port's chests. Unused in the game.
class TimeExchangeView : public LevelListView {
public:
    static TimeExchangeView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    LevelCell* createCell(int level) override;
    void refresh(Object* = nullptr);
    void askAgain(Object* = nullptr);
    void tick(float = 0);
    void onClickTipBtn(Object*, ControlEvent);

    // Highest chest within reach when the rows were last drawn. A different value from the
    // controller makes `tick` redraw them.
    int m_reachable = 0;
    CCSafeObject<CCLabelZD> m_infoLabel;
};

/// Row for one chest, with its countdown and button.
class TimeExchangeCell : public LevelCell {
public:
    static TimeExchangeCell* create(int level);
    // Sets the whole row anew, as cells may be reused for another level.
    void setData(int level) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickRwdBtn(Object*, ControlEvent);

    CCSafeObject<CCLabelZD> m_timeLabel;
    CCSafeObject<Node> m_chestNode;
    CCSafeObject<Button> m_rwdBtn;
};

}
