#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Page for players who are in another kingdom during the fight between kingdoms: targets, two rankings, the rules, and
/// the button to return. The server does not send the targets and rankings yet, so they show fixed values.
class CrossServiceTargetView : public PopupBaseView, public LayoutOwner, public TableViewDataSource {
public:
    static CrossServiceTargetView* create();
    bool init() override;
    void onEnter() override;

private:
    enum Tab { Targets, Lords, Kingdoms, Rules };
    void bindLayout(LayoutBinder& layout) override;
    void showTab(int tab);
    void freshScrollView();
    long numberOfCellsInTableView(TableView*) override;
    Size tableCellSizeForIndex(TableView*, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void onTabClick(Object* sender, ControlEvent);
    void onClickExitBtn(Object*, ControlEvent);

    std::vector<CCSafeObject<Button>> m_tabs;
    std::vector<CCSafeObject<CCLabelZD>> m_lines;  // the page's text lines, indexed from 1
    CCSafeObject<Node> m_tableNode, m_scNode, m_rankNode, m_introNode;
    CCSafeObject<CCLabelZD> m_timeTxt, m_titleLabel, m_infoTxt;
    CCSafeObject<Button> m_exitBtn;
};

/// Row for one target of the fight between kingdoms.
class ActivityTargetCell : public Node, public LayoutOwner {
public:
    static ActivityTargetCell* create(Node* touchArea);
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickRwdBtn(Object*, ControlEvent);
    CCSafeObject<CCLabelZD> m_nameTxt;
    CCSafeObject<Button> m_rwdBtn;
};

/// Row for a place in a ranking, counted from 0. Place −1 is the row of buttons at the end.
class ActivityRankCell : public TableViewCell, public LayoutOwner {
public:
    static ActivityRankCell* create(int place, Node* touchArea);
    bool init(int place);
    void setData(int place);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onRewardClick(Object*, ControlEvent);

    CCSafeObject<Node> m_top3Node, m_normalNode, m_btnNode, m_icon;
    CCSafeObject<Sprite> m_numspr;
    CCSafeObject<CCLabelZD> m_nameTxt1, m_nameTxt2, m_scoreTxt1, m_scoreTxt2, m_numTxt, m_sTxt;
    CCSafeObject<Button> m_btn1, m_btn2;
};

}
