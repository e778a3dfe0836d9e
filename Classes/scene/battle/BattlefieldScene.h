/*
 * Declares a siege scene whose course is split into small steps that run one after another. The
 * scene keeps its armies in two lists, one for each side, and also keeps a general of each side in
 * a field of its own. Nodes of the layout reach it through the two binding functions and are
 * stored in the fields and in `m_places`.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class BattleArmy;

/// Siege for the tutorial. Unused in the game.
class BattlefieldScene : public Layer, public LayoutOwner {
public:
    static BattlefieldScene* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool onAssignCCBMemberVariable(Object* target, const char* name, Node* node) override;

    // Both getters return references to the scene's own lists. They show later changes, and must
    // not be used after the scene is gone.
    const std::vector<Ref<BattleArmy>>& getArrAttackers() const { return m_attackers; }
    const std::vector<Ref<BattleArmy>>& getArrDefenders() const { return m_defenders; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void initBattle();
    BattleArmy* addArmy(Node* place, int type, int value = 0, int jitter = 0);
    void onShowWarParticle();
    void addEffects(const std::string& prefix, int first, int last, Point point);
    void addWarParticleToBatch(const std::string& name, Point point);
    bool isOwnScene() const;
    void moveCamera(const char* time, int x, int y);

    // Steps of the siege, in their order
    void goBack(Object*);
    // The parameter types matter: a step with `float` can be given to the scheduler, one with
    // `Object*` can serve as a callback.
    void noticeToSoldier(float);
    void guidSoldier(float);
    void noticeToGen(Object*);
    void startAttack();
    void moveToTheGate(float);
    void startPlayBoom(float);
    void playBoombParticle(float);
    void playWallDestroy(float);
    void playWallFire(float);
    void atBattleAttack(float);
    void removeSelf(Object*);

    std::map<std::string, std::vector<Ref<Node>>> m_places;  // nodes of the layout, grouped by the beginning of their names
    CCSafeObject<Node> m_atk_gen1, m_def_gen1, m_wallNode, m_desWallParNode, m_groundNode;
    CCSafeObject<Node> m_soldierBatch, m_arrowBatch, m_warParticleLayer;
    Ref<BattleArmy> m_attackingGeneral, m_defendingGeneral;
    std::vector<Ref<BattleArmy>> m_attackers, m_defenders;
    std::size_t m_nextBomb = 0;
};

}
