#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class QueueInfo;

/// Badge above a building. Shows the remaining time of the building's job, and a button for what the player can do now, such as finishing
/// the job free of charge. One swipe collects resources from several buildings.
class FunBuildState : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    enum Offer { NoOffer, FreeOffer, TroopsOffer, HelpOffer, OutputOffer };

    /// Null for a building without a job, except fields and the embassy. `size` is the building's size, `position` that of its plot.
    static FunBuildState* create(int buildingId, Size size, Point position);
    bool init(int buildingId, Size size, Point position);
    void onEnter() override;
    void onExit() override;

    bool isCanClick() const { return shownOffer() != NoOffer; }
    /// Does what the badge offers, after a tap on the building.
    void ClickState();
    void onCheckAllianceHelp();
    /// Shows the button that collects what has been produced.
    void onShowRecState();
    void autoClickRecBtn();
    void doHideBtn(Offer offer);
    /// For the tutorial: returns the button "cd", "troop" or "collect"; null while that button is hidden.
    Node* getGuideNode(const std::string& key) const;
    /// Returns false while a collecting touch that began on this badge is still on the screen.
    bool isTouchEnded() const { return m_isTouchEnded; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    void place(Size size);
    void fillIcons();
    std::string productText() const;

    void onEnterFrame(float seconds);
    void onCheckTime(Object* buildingId);
    void updateOutput();
    void updateJob();
    void endJob();
    void showFree();
    void hideFree();
    void showHelp(const std::string& word);
    /// Makes `button` swing every few seconds, and stops the other buttons. With null, stops all buttons.
    void onPlayCanRec(Node* button);
    Offer shownOffer() const;

    void onFreeBtnClick(Object* sender, ControlEvent event);
    void onRecBtnClick(Object* sender, ControlEvent event);
    void onHelpBtnClick(Object* sender, ControlEvent event);
    void onGetBtnClick(Object* sender, ControlEvent event);
    void collect();
    void onResGetAction(Object* touch);

    const FunBuildInfo* info() const;
    const QueueInfo* queue() const;
    int type() const { return m_id / 1000; }
    bool isCollector() const { return m_queueType < 0; }

    int m_id = 0, m_qid = 0;
    int m_queueType = -1;  // the type of the job's queue; −1 if the badge is for collecting resources
    bool m_isTouchEnded = true, m_isCollecting = false;
    CCSafeObject<Node> m_upNode, m_msgNode, m_iconNode, m_freeNode, m_helpNode, m_helpIconNode, m_recNode, m_recIcon, m_getNode,
        m_getIconNode, m_freeTouchNode;
    CCSafeObject<CCLabelZD> m_timeLabel, m_msgLabel, m_freeLabel, m_helpLabel;
    CCSafeObject<NineSlice> m_bar, m_bar2;
    CCSafeObject<Button> m_freeBtn, m_helpBtn, m_recBtn, m_getBtn;
};

}
