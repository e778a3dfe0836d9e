#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Base class of the dialogs about the fight between kingdoms, with the event's name and countdown.
class CrossServiceDialog : public PopupBaseView, public LayoutOwner {
protected:
    bool initDialog(ActivityEventObj* event, const char* layout);
    void bindLayout(LayoutBinder& layout) override;
    Ref<ActivityEventObj> m_event;

private:
    void updateTime(float);
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }
    void onInfoClick(Object*, ControlEvent);

    CCSafeObject<Node> m_clickArea;
    CCSafeObject<CCLabelZD> m_titleTxt, m_timeTxt;
};

/// Dialog to enter the fight between kingdoms. For players who are already taking part, its button opens their results.
class CrossServiceActivityView : public CrossServiceDialog {
public:
    static CrossServiceActivityView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickBtn1(Object*, ControlEvent);

    CCSafeObject<CCLabelZD> m_readyTip, m_numTxt;
    CCSafeObject<Button> m_btn1;
};

/// Dialog for the player's results in the fight between kingdoms. The server does not send them yet, so the dialog shows fixed values.
class CrossServiceRankView : public CrossServiceDialog {
public:
    static CrossServiceRankView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreshData(int tab);
    void onTabClick(Object* sender, ControlEvent);

    std::vector<CCSafeObject<Button>> m_tabs;
    CCSafeObject<Node> m_scNode, m_btnNode;
    CCSafeObject<CCLabelZD> m_tipTxt2;
    CCSafeObject<Button> m_rewardBtn, m_kingdomBtn, m_playerBtn;
};

/// Icon for the fight between kingdoms. No screen shows it yet.
class CSAWorldBtn : public Node {
public:
    static CSAWorldBtn* create();
    bool init() override;
};

}
