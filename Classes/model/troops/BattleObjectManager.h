#pragma once

#include "Classes/engine.h"
#include "Classes/model/quests/RewardItem.h"
#include "Classes/model/troops/BattleGrid.h"

namespace game {

/// A troop unit or a general of a battle report.
struct BattleHero : Object {
    int postion = 0, level = 0;
    int arm = 0;  // id of the soldier type or of the general
    int currForces = 0, initForces = 0, maxForces = 0;
    BattleGrid grid;
};

/// One side of a battle.
struct BattlePlayer : Object {
    std::string playerid, playername, pic;
    int playerlevel = 1, side = 0, reputation = 0;
    std::vector<Ref<BattleHero>> member, generals;
};

/// One hit of an attack.
struct SequenceResult {
    int landStep = 0;
    std::string hurtType;
    int value = 0;
};

/// The effect of a skill on one of its targets.
struct SkillHurtResult {
    int side = 0, kind = 0, index = 0;
    std::string hurtType;
    int value = 0;
};

/// One step of a battle. `op` is "mv" for a move, "gj" for an attack, "xj" for a trap, "jn" for a skill on one unit, or "sk" for a skill on
/// several units.
struct BattleResult : Object {
    int actorSide = 0, actorKind = 0, actorIndex = 0;
    int targetSide = 0, targetKind = 0, targetIndex = 0;
    std::string op, refId;
    int total = 0, duration = 1, round = -1, valid = 1;
    BattleGrid attackPos;
    std::vector<SequenceResult> hurtList;
    std::vector<SkillHurtResult> skillhHurtEffs;
};

/// The steps that begin in one round.
struct BattleSequenceObject {
    std::vector<Ref<BattleResult>> results;
};

/// The battle that is being replayed. Reading another report overwrites it.
class BattleObjectManager {
public:
    static BattleObjectManager* shared();
    static void purgeData() { *shared() = {}; }

    int battleType = 0, winside = 0, fround = 0, maxRound = 0;
    int attForces = 0, defForces = 0, attRemainForces = 0, defRemainForces = 0;
    Ref<BattlePlayer> attacker, defender;
    std::vector<BattleSequenceObject> battleSequences;
    Ref<RewardItem> soulItem;
    /// The battle scene's sprite sheets, for `CCLoadSprite`.
    Ref<Dictionary> resDict;
};

}
