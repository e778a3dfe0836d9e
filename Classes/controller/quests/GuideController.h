#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class GuideView;
class PopupBaseView;

/// Guides a new player through the steps of the table "guide". Screens report the player's actions with "guide_index_change".
class GuideController : public Node {
public:
    static GuideController* share();
    /// Called at log-out.
    void purgeData();

    /// Called when the city is ready. The first call starts the tutorial, or returns false if there is no step to start. Until the player
    /// logs out, later calls return true.
    bool start();
    /// Called at log-in with the step that is saved on the server.
    void takeSavedStep(const std::string& stepId);
    /// Called after each log-in. If a lost connection has left the tutorial stuck or ahead of the server, returns to the step that the
    /// server has reached.
    void resume();
    /// Starts a step. An empty id ends the tutorial for now.
    void setGuide(const std::string& stepId);
    /// Starts a step as soon as no popup is open.
    void willGuide(const std::string& stepId);
    /// Jumps to `stepId` if the current step comes before `bound`.
    void doNextGuide(int bound, int stepId);
    /// Completes the current step.
    void next(float = 0);
    /// Starts the lesson for this building's level; the present table has none. The lesson may have to wait, for example until the city is
    /// shown.
    void buildingUpdate(int buildingId);

    bool isInTutorial() const { return !m_currentStepId.empty() || !m_serverStepId.empty(); }
    /// Whether the overlay covers the screen.
    bool hasGuide() const;
    const std::string& getCurrentId() const { return m_currentStepId; }
    /// Returns the type of building that the player has to build or tap in the current step; 0 for none.
    int getWillBuildItemId() const;
    /// Returns the last step that was saved on the server; "" before the tutorial and after its end.
    virtual std::string getSerVerGuideId() const { return m_serverStepId; }
    virtual void setSerVerGuideId(const std::string& stepId) { m_serverStepId = stepId; }

    /// Returns a step's attribute from the table. The "area" may differ from the table if its plot was already taken.
    std::string getStepAttribute(const std::string& stepId, const std::string& name) const;

    /// Returns the overlay; null if there is none now.
    GuideView* getGView() const;
    void setGView(GuideView* view);
    /// Returns the node that an area code of the table "guide" names; null if the node is not on the screen.
    Node* getNode(const std::string& code);
    /// Whether the target of the current step has left the screen, but is still needed.
    bool isTargetLost() const;

    /// Holds the lord's level-up popup back until the tutorial ends.
    void addLevelUpPop(PopupBaseView* view);
    void removeLevelUpPop();

    /// Opens the academy's research list, or shows why this is impossible.
    void startScienceGuide();
    /// Does the work of `startScienceGuide`, if it is still to do.
    void openSciencePanel();

    // Values shared with the world map
    bool worldCameraFollow = true;
    int foodTileIndex = -1, monsterTileIndex = -1;

private:
    /// Events that are reported to the statistics. The reported number is the step's id plus the event's value.
    enum Record { pointedRecord = 1, completedRecord = 2 };
    using Timer = void (GuideController::*)(float);

    GuideController();
    ~GuideController() override;
    std::string attribute(const char* name) const { return getStepAttribute(m_currentStepId, name); }
    void startTimer(Timer timer, float delay);
    void stopTimer(Timer timer);

    // Steps
    void doGuide();
    void playCartoon(const std::string& cartoon);
    void leaveStep();
    void finish();
    void skipLesson(float);
    void saveCurrentStepToLocal();
    void recordStep(Record record) const;
    void checkUserAction(Object* code);
    void onPlotOver(Object*);
    void keepTicking();
    void onEnterFrame(float);
    void checkTarget();
    void closeStrayPopups();
    void releasePopups();
    void goToMainScence(float);

    // The overlay
    void createGuideView();
    void removeGuidView(float = 0);
    void lockInput();
    void lockInputFor(float seconds);
    void clearLock(float = 0);

    // In GuideControllerSkips.cpp. Both functions return true if the current step is to be skipped.
    bool checkStep();
    bool skipsBuildingStep(const std::vector<std::string>& area, const std::string& nextArea);

    // In GuideControllerAreas.cpp
    void getPositionNode(float = 0);
    /// Moves the camera to the step's target. Returns false if the camera need not move.
    bool moveToTarget();
    void movingCallBack(float);
    void addGuideView(bool afterMove);
    void pointAt(Rect hole);
    void followTarget();
    /// Finds the target again after the map has redrawn its tiles. Returns false if the target is not a tile, or is gone. While the camera
    /// moves, returns true for every tile.
    bool findTileAgain();
    void releaseTarget();

    std::string m_currentStepId, m_serverStepId, m_pendingStepId;
    std::map<std::string, std::string> m_changedAreas;  // step id → area code that replaces the one in the table
    CCSafeObject<GuideView> m_guideView;
    CCSafeObject<Node> m_targetNode;
    CCSafeObject<PopupBaseView> m_parkedLevelUpView;
    Rect m_pointedAt;
    /// Ids of finished buildings whose lessons have to wait.
    std::set<int> m_finishedBuildings;
    int m_pulsingBuildingId = 0, m_queueReleaseTicks = 0;
    bool m_started = false, m_scienceGuidePending = false, m_scrollFirst = false, m_isPointing = false, m_holdsPopups = false;
    /// The step that was saved on the server when the connection was lost.
    std::string m_stepAtLoss;
    /// At the latest log-in: the last step that the server is known to have reached.
    std::string m_toldStepId;
    /// At the latest log-in: whether the client was already past `m_toldStepId`.
    bool m_isAhead = false;
};

inline GuideController* guide() { return GuideController::share(); }

}
