/*
 * Declares a popup whose requests all start in one place: askServer() wraps the popup in an
 * Outcome and hands it to ask(), and askLater() leads to the same call. The phase, the retry count
 * and the waiting flag are kept in the popup itself, so they last from one request to the next.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/events/AllianceActivityInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Dialog for the monsters' siege. Unused in the game.
class AllianceActivityView : public PopupBaseView, public LayoutOwner {
public:
    static AllianceActivityView* create(ActivityEventObj* event);
    bool init() override;
    void askServer() override { ask(Outcome(this)); }

private:
    using Phase = AllianceActivityInfo::Phase;
    void bindLayout(LayoutBinder& layout) override;
    // Has the signature of a scheduler callback; the elapsed time is dropped because the request
    // doesn't depend on it.
    void askLater(float) { askServer(); }
    void ask(Outcome outcome);
    Outcome waiting();
    void onState(Object* result);
    void onStarted(Object* result);
    void freshView();
    void showWave();
    void showTimes();
    void tick(float);
    void flashPlace();
    void goToSiege();
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }
    void onInfoClick(Object*, ControlEvent);
    void onRewardClick(Object*, ControlEvent);
    void onBattleClick(Object*, ControlEvent);
    void onDetailClick(Object*, ControlEvent);

    // Until a state has been stored here, the popup counts as having no data.
    Phase m_phase = Phase::NoData;
    int m_retries = 5, m_askedAt = 0;
    bool m_isWaiting = false;
    CCSafeObject<Node> m_clickArea, m_readyNode, m_startNode, m_detailNode, m_sNode, m_coordinateNode, m_loadingNode;
    CCSafeObject<CCLabelZD> m_titleTxt, m_readyTime, m_readyTip, m_startTxt, m_startTip;
    std::vector<CCSafeObject<CCLabelZD>> m_lines;  // the text lines, indexed from 1
    CCSafeObject<Button> m_btnCheck, m_btnReward, m_btnBattle, m_bCheckReward, m_bDetail;
};

}
