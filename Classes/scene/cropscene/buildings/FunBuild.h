#pragma once

#include <string>

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

class AllianceIntroTip;
class BuildCCB;
class CCLabelZDBMFont;
class FunBuildInfo;
class FunBuildState;

/// A plot of the city: free, or with the building that stands on it.
///
/// It shows level, lock, upgrade arrow and what the building works on, and turns a tap into the build list, the ring of
/// actions, or whatever the building has ready. How a building looks at work is told by its layout.
class FunBuild : public CityNode {
public:
    /// Ids below 1001 are free plots.
    static FunBuild* create(int id);
    bool init(int id);
    /// Takes the look of this plot or building. A free plot turns into its building this way.
    void initFunBuild(int id);
    ~FunBuild() override;
    void onEnter() override;
    void onExit() override;

    /// Lays a free plot's ground; that of closed land stays hidden.
    void setTileBatch();
    /// Shows what a building does at the moment it is put on its plot.
    void setNamePos();
    void doBuildDelete() override;

    int getId() const { return m_id; }
    int getType() const { return m_id / 1000; }
    bool isFreePlot() const { return m_id < 1001; }
    /// Null for a free plot, and once the building is gone from the model.
    FunBuildInfo* getInfo() const;

    /// Buildings look different as they grow: `pic_order` names the last level of each look.
    static int stageOf(const FunBuildInfo& info);
    /// The building has another look by now.
    bool isOutgrown() const;

    // What the city's tick tells
    /// Seconds until the job ends; `force` renews the level also before.
    void setTime(double remaining, bool force);
    void onUpdateUpIcon();
    /// The construction is over: the scaffold goes.
    void doChangeBg();

    // A look at a building before it is ordered
    void doShowTmpBuild(int itemId);
    void doHideTmpBuild();

    // Taps, in FunBuildTaps.cpp
    bool ccTouchBegan(Touch* touch) override;
    /// On the bubble or sign above it, which lies over all buildings.
    bool isOnSign(const Touch* touch) const;
    void ccTouchEnded(Touch* touch) override;
    void onClickThis() override;
    /// The next click comes from the game: it opens the ring, whatever the badge offers.
    void doSetClickType() { m_isClickedByGame = true; }
    /// The main building has grown: the lock jumps when it may be taken off.
    void onOpenLock();

    // What the building works on, in FunBuildActivity.cpp
    /// Looks whether what is shown still holds.
    void canShowState();
    /// Sparks while an output boost lasts.
    void checkIncreasedStatus();
    void addFunBuildState();
    void removeFunBuildState();
    /// A button of the badge for the tutorial, or null.
    Node* getGuideNode(const std::string& key) const;

    // Effects, in FunBuildEffects.cpp
    /// A job is done, or the building has moved.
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

    // Taps
    void clickPlot();
    void clickBuilding(const FunBuildInfo& info);
    void playOpenLock();
    /// Moves the city so that a ring or list below the building has room.
    void makeRoom(float below, float panelWidth, float panelScale);
    /// The plot as one that can be chosen for a move; −1 when it cannot.
    int getCurPos() const;
    void chooseForMove();
    void onMoveBuild(Object* plot);
    void onCancelLastMove(Object* plot);
    void onCancelMove(Object*);
    void showBase(Color3 color);

    // Activity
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
    /// The building's work is over; a job that builders do on it keeps its badge.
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

    // Effects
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
