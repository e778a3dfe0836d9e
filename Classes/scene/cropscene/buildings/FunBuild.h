#pragma once

#include <string>

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

class AllianceIntroTip;
class BuildCCB;
class CCLabelZDBMFont;
class FunBuildInfo;
class FunBuildState;

/// Plot of the city: free, or with a building.
///
/// The node shows the building's level, lock, upgrade arrow and present work. A tap opens the build list or the building's ring of buttons,
/// or does what the building's badge offers.
class FunBuild : public CityNode {
public:
    /// `id` is a building's id, or the number of a free plot, which is always below 1001.
    static FunBuild* create(int id);
    bool init(int id);
    /// Sets up the node for this building or free plot. Also turns a free plot into the building that is built on it.
    void initFunBuild(int id);
    ~FunBuild() override;
    void onEnter() override;
    void onExit() override;

    /// Shows the ground of a free plot. The ground of locked land stays hidden.
    void setTileBatch();
    /// Adds the building's signs to the city's layers. Must be called after the node has been added to its plot.
    void setNamePos();
    void doBuildDelete() override;

    int getId() const { return m_id; }
    int getType() const { return m_id / 1000; }
    bool isFreePlot() const { return m_id < 1001; }
    /// Returns the building's record in the model; null for a free plot, and after the building has been removed from the model.
    FunBuildInfo* getInfo() const;

    /// Returns the number of the image that the building has at its level. `pic_order` lists the last level of image 1, 2 and so on.
    static int stageOf(const FunBuildInfo& info);
    /// Returns whether the building's level has a different image than the one that the node shows.
    bool isOutgrown() const;

    // Called by the city's timer
    /// Updates the display of a job with this many seconds left. With `force`, updates the level even if the job is not over.
    void setTime(double remaining, bool force);
    void onUpdateUpIcon();
    /// Removes the scaffold.
    void doChangeBg();

    // Preview of a building that is not ordered yet
    void doShowTmpBuild(int itemId);
    void doHideTmpBuild();

    // Handling of taps, in FunBuildTaps.cpp
    bool ccTouchBegan(Touch* touch) override;
    /// Whether the touch is on the wishing well's bubble or the infirmary's sign. Both are in front of all buildings.
    bool isOnSign(const Touch* touch) const;
    void ccTouchEnded(Touch* touch) override;
    void onClickThis() override;
    /// Makes the next click open the ring of buttons, whatever the badge offers. For clicks that the game triggers itself.
    void doSetClickType() { m_isClickedByGame = true; }
    /// Makes the padlock on a locked building jump if the player can now remove it.
    void onOpenLock();

    // Display of the building's present work, in FunBuildActivity.cpp
    /// Updates the building's signs, such as those of its present work.
    void canShowState();
    /// Shows sparks while a boost of the output is active.
    void checkIncreasedStatus();
    void addFunBuildState();
    void removeFunBuildState();
    /// Returns the badge's button that the tutorial highlights: "cd", "troop" or "collect". Null while that button is hidden.
    Node* getGuideNode(const std::string& key) const;

    // Effects of a finished job or a harvest, in FunBuildEffects.cpp
    /// Celebrates a finished job or, with `moved`, the building's new place.
    void onPlayUpEnd(bool moved);
    void onFlyOutPut(int amount);

private:
    using CityNode::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTinted(const char* name) override;
    void initBuilding(const FunBuildInfo& info);
    void showLevel();
    void setSignsVisible(bool visible);
    void onUnlockTile(Object* plot);
    void onPlayBuildShadow(Object* id);
    void onStopBuildShadow(Object* id);
    bool isNamedBy(Object* number) const;

    // Handling of taps
    void clickPlot();
    void clickBuilding(const FunBuildInfo& info);
    void playOpenLock();
    /// Moves the city so that the panel of this tapped building or plot has enough room: the ring of buttons, or else the build list.
    void makeRoom(bool isRing);
    /// Returns this node's plot if the player can choose it for moving a building, else −1.
    int getCurPos() const;
    void chooseForMove();
    void onMoveBuild(Object* plot);
    void onCancelLastMove(Object* plot);
    void onCancelMove(Object*);
    void showBase(Color3 color);

    // Display of the building's present work
    void doShowUping();
    void doHideUping();
    void showWork(int queueType);
    void showHealing();
    void showWoundedSign(bool shown);
    void showHelp();
    void showOutPut();
    void showPray();
    void onResetDirc(float seconds);
    void showReady();
    void setWorking(bool working);
    /// Removes the badge for the building's own work. A badge for a construction job stays.
    void removeWorkBadge();
    void onShowTimeBar(Object* buildingId);
    void onRemoveBuildState(Object* buildingId);
    void quickProduceTroop(Object* text);
    void onBuildFunctionEffect(Object* buildingId);

    // Smoke and sparks, in FunBuildParticles.cpp
    void onShowParticle();
    void showForgeFire(float seconds);
    void showReadySparks();
    void showBrewing(bool brewing);
    void showFire();

    // Effects of a finished job or a harvest
    void onStopUpEffect(float seconds);
    void playCompleteSound(float seconds);
    void showHarvestAni(Object* seconds);
    void showFlyOut(float seconds);
    void playFortSkillEffect(Object*);
    void playFortSkill(float seconds);
    void flyText(const std::string& text, Point at, int size);

    int m_id = 0;
    int m_stage = 0;
    CCSafeObject<Node> m_lvNode, m_arrNode, m_workNode, m_woundedSign;
    CCSafeObject<Sprite> m_lvBG, m_arrSpr, m_lock, m_base;
    CCSafeObject<CCLabelZDBMFont> m_level;
    CCSafeObject<FunBuildState> m_state;
    CCSafeObject<BuildCCB> m_scaffold;
    CCSafeObject<FunBuild> m_preview;
    CCSafeObject<AllianceIntroTip> m_tip;
    CCSafeObject<Node> m_readySparks, m_boostSparks, m_burst, m_ambient, m_brew;
    int m_harvestSeconds = 0;
    bool m_isWorkShown = false, m_isActive = false, m_isLockJumping = false, m_isClickedByGame = false;
};

}
