#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class QueueInfo;

/// Floats over a building: how long its job still lasts, and what one tap can do now: end the job for nothing, ask the
/// alliance for help, or collect what is ready. One swipe collects from several resource buildings.
class FunBuildState : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    enum Offer { NoOffer, FreeOffer, TroopsOffer, HelpOffer, OutputOffer };

    /// Null when the building has nothing to tell. `size` is the building's, `position` its plot's.
    static FunBuildState* create(int buildingId, Size size, Point position);
    bool init(int buildingId, Size size, Point position);
    void onEnter() override;
    void onExit() override;

    bool isCanClick() const { return shownOffer() != NoOffer; }
    /// The building was tapped: does what the badge offers.
    void ClickState();
    void onCheckAllianceHelp();
    /// What was made can be collected.
    void onShowRecState();
    void autoClickRecBtn();
    void doHideBtn(Offer offer);
    /// For the tutorial: "cd", "troop" or "collect"; null while that button does not show.
    Node* getGuideNode(const std::string& key) const;
    /// The finger that collects has left the glass.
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
    /// The button swings now and then; null only stops the others.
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
    int m_queueType = -1;  // −1: it offers output
    bool m_isTouchEnded = true, m_isCollecting = false;
    CCSafeObject<Node> m_upNode, m_msgNode, m_iconNode, m_freeNode, m_helpNode, m_helpIconNode, m_recNode, m_recIcon, m_getNode,
        m_getIconNode, m_freeTouchNode;
    CCSafeObject<CCLabelZD> m_timeLabel, m_msgLabel, m_freeLabel, m_helpLabel;
    CCSafeObject<NineSlice> m_bar, m_bar2;
    CCSafeObject<Button> m_freeBtn, m_helpBtn, m_recBtn, m_getBtn;
};

}
