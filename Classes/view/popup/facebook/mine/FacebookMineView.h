/*
 * Declares a page for a gold mine that keeps only view state: the bound nodes, two lists of
 * entries and a few counters. The mine's own numbers are read from a shared controller, which is
 * why the show methods take no mine data.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CellList;
class FBFriendInfo;

/// Page for the gold mine. Unused in the game.
class FacebookMineView : public LayoutPopup {
public:
    static FacebookMineView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void showFriends(Object* list);
    /// Updates the mine every second.
    void checkMine(float);
    void showTimes(float);
    void showLevel();
    void chatter();
    // Returns whether the timeline changed.
    bool switchTimeline(const std::string& name);
    void showDigging();
    void showIdle();
    void showButton();
    void showWorkers();
    void addWorker(const FBFriendInfo& worker);
    void showWorkingFriends(Object*);
    void showRope();
    void afterSelfWork(Object* result);
    void showArrival();
    /// Reads the ids of the miners, separated by "|".
    void takeWorkers(const std::string& helpInfo);
    void onBtnSendClick(Object*, ControlEvent);
    void onCallHelpClick(Object*, ControlEvent);
    void onRecordClick(Object*, ControlEvent);
    void onLVInfoBtnClick(Object*, ControlEvent);
    void onFBInfoBtnClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_lvTxt, m_goldTxt, m_dialogTxt, m_workerNum, m_timeTxt, m_btnSendTxt, m_btnTime;
    CCSafeObject<NineSlice> m_progress, m_goldGouLine, m_dialogArea;
    CCSafeObject<Sprite> m_gouGlod;
    CCSafeObject<Node> m_bgNode, m_frieNode, m_smokingNode, m_dialogNode, m_buttomNode, m_mineNode, m_workerNode, m_btnNode, m_friendNode;
    CCSafeObject<Button> m_btnSend, m_btnCallHelp, m_btnRecord;
    // Not owned here; CellList::addTo attaches it to m_friendNode. It is null until init has
    // loaded the layout.
    CellList* m_friendTable = nullptr;
    // After showFriends, m_friendList ends with at least one empty slot.
    std::vector<CCSafeObject<FBFriendInfo>> m_friendList, m_workerList;
    // Extra length of the rope on tall windows, at most 230.
    float m_ropeExtra = 0;
    // Both count calls of checkMine, not seconds.
    int m_bubbleCountdown = 5, m_smokeTicks = 0;
};

}
