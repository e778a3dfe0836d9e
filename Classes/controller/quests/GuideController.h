#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class GuideView;
class PopupBaseView;

/// Walks a new player through the steps of the table "guide". Screens report what he did by "guide_index_change".
class GuideController : public Node {
public:
    static GuideController* share();
    /// At log-out.
    void purgeData();

    /// Once a log-in, when the city is ready; true when a step was begun.
    bool start();
    /// As the log-in tells it.
    void takeSavedStep(const std::string& stepId);
    /// After a lost link: goes back to where the server is, which may never have heard of what was done since.
    void resume();
    /// The empty id ends the tutorial.
    void setGuide(const std::string& stepId);
    /// Waits until no popup is open.
    void willGuide(const std::string& stepId);
    /// Jumps to the step if the tutorial has not reached the bound yet.
    void doNextGuide(int bound, int stepId);
    /// Completes the current step.
    void next(float = 0);
    /// After every building job: begins the steps that wait for this building's level.
    void buildingUpdate(int buildingId);

    bool isInTutorial() const { return !m_currentStepId.empty() || !m_serverStepId.empty(); }
    /// The overlay covers the screen.
    bool hasGuide() const;
    const std::string& getCurrentId() const { return m_currentStepId; }
    /// The type of building that the current step wants built; 0 for none.
    int getWillBuildItemId() const;
    /// The step that the server holds; "" when none is to be taken up again.
    virtual std::string getSerVerGuideId() const { return m_serverStepId; }
    virtual void setSerVerGuideId(const std::string& stepId) { m_serverStepId = stepId; }

    /// As the table says, but for an area that had to move to another plot.
    std::string getStepAttribute(const std::string& stepId, const std::string& name) const;

    /// The overlay; null between steps.
    GuideView* getGView() const;
    void setGView(GuideView* view);
    /// What an area code names, if it is on the screen.
    Node* getNode(const std::string& code);
    /// The step has found its target, and that has left the screen since.
    bool isTargetLost() const;

    /// Holds the lord's level-up popup back until the tutorial ends.
    void addLevelUpPop(PopupBaseView* view);
    void removeLevelUpPop();

    /// Leads to the academy's research list.
    void startScienceGuide();
    /// The city calls it when its buildings are ready.
    void openSciencePanel();

    // What the world map and the tutorial tell one another
    bool worldCameraFollow = true;
    int foodTileIndex = -1, monsterTileIndex = -1;

private:
    /// A step's statistics numbers are its id and these.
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

    // In GuideControllerSkips.cpp; true skips the current step
    bool checkStep();
    bool checkBuildingStep(const std::vector<std::string>& area, const std::string& nextArea);

    // In GuideControllerAreas.cpp
    void getPositionNode(float = 0);
    /// False when the camera need not move.
    bool moveToTarget();
    void movingCallBack(float);
    void addGuideView(bool afterMove);
    void pointAt(Rect hole);
    void followTarget();
    /// False when the target is no tile of the map, or the tile has gone.
    bool findTileAgain();
    void releaseTarget();

    std::string m_currentStepId, m_serverStepId, m_pendingStepId;
    std::map<std::string, std::string> m_changedAreas;  // by step id
    CCSafeObject<GuideView> m_guideView;
    CCSafeObject<Node> m_targetNode;
    CCSafeObject<PopupBaseView> m_parkedLevelUpView;
    Rect m_pointedAt;
    int m_pendingBuildingId = 0, m_pulsingBuildingId = 0, m_queueReleaseTicks = 0;
    bool m_started = false, m_scienceGuidePending = false, m_scrollFirst = false, m_isPointing = false, m_holdsPopups = false;
    /// Where the server was when the link was lost.
    std::string m_stepAtLoss;
    /// The last step before which nothing is missing, and whether the tutorial was past that at the latest log-in.
    std::string m_toldStepId;
    bool m_isAhead = false;
};

inline GuideController* guide() { return GuideController::share(); }

}
