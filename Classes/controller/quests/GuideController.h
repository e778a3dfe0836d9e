#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class PopupBaseView;

/// Walks a new player through the steps of the table "guide". Screens report what he did by "guide_index_change".
class GuideController : public Node {
public:
    static GuideController* share();
    /// At log-out.
    void purgeData();

    /// Once a log-in, when the city is ready; true when a step was begun.
    bool start();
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
    GuideController();
    ~GuideController() override;
    void doGuide();
    void finish();
    void saveCurrentStepToLocal();
    void checkUserAction(Object* code);
    void retryLater();
    void onEnterFrame(float);
    void goToMainScence(float);
    std::string attribute(const char* name) const;

    std::string m_currentStepId, m_serverStepId, m_pendingStepId;
    CCSafeObject<PopupBaseView> m_parkedLevelUpView;
    int m_pendingBuildingId = 0;
    bool m_started = false, m_scienceGuidePending = false;
};

}
