#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class QueueInfo;

/// Team of builders on the main HUD: free, at work on a building, or locked until the player hires the team again.
class BuildQueueCell : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    /// `qid` is the id of the team's queue.
    static BuildQueueCell* create(int qid);
    bool init(int qid);
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    enum State { Unknown = -1, Free = 0, Busy = 1, Locked = 2 };
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    void play(const char* timeline);
    void tick(float seconds);
    void showHammer();
    void showLocked();
    void showFree();
    void showRentLeft();
    void showJob(const QueueInfo& queue);
    void showBuilding(int buildingId);
    void offerFreeSpeedUp();

    void askToHire();
    void hire();
    void lookForWork();
    void openBuilding();
    void allowHint(float seconds);

    CCSafeObject<Node> m_iconNode, m_proNode, m_infoNode, m_info2Node, m_hammerNode, m_touchNode, m_freeNode;
    CCSafeObject<CCLabelZD> m_timeLabel, m_freeLabel, m_blankLabel, m_workerLabel, m_handLabel, m_hand2Label, m_hand3Label;
    CCSafeObject<Node> m_handBG1, m_handBG3, m_hand2BG1, m_hand2BG3;
    CCSafeObject<Sprite> m_buildQueueBg;
    CCSafeObject<Node> m_particles;
    CCSafeObject<ProgressTimer> m_bar;
    int m_qid = 0;
    int m_left = 0;  // seconds until the team's job ends
    State m_state = Unknown;
    /// Key of the job that is shown. If the queue has another key, the job has changed, for example during a lost connection.
    std::string m_key;
    bool m_isFreeOffered = false, m_hasHinted = false;
};

}
