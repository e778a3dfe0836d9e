/*
 * Declares a node that holds a group of soldiers and passes orders to them together.
 */
#pragma once

#include "Classes/scene/battle/BattleSoldier2.h"

namespace game {

/// Formation of soldiers, or a general, in `BattlefieldScene`. Unused in the game.
class BattleArmy : public Node {
public:
    // The values index the formation table in BattleArmy.cpp, so a change of order here must be
    // made there too.
    enum Type { Infantry, DefendingArchers, Cavalry, Chariot, Archers, General, DefendingGeneral, DefendingChariot };
    // Jitter value that asks for random offsets; with others the soldiers stand exactly on the
    // grid.
    static constexpr int scattered = 99;

    static BattleArmy* create(Node* arrowBatch, Node* soldierBatch, Point point, int type, int value, int jitter);
    bool init(Node* arrowBatch, Node* soldierBatch, Point point, int type, int value, int jitter);

    void playAnimation(int status, float, Callback* done, int, int mode);
    void changeDirect(const std::string& direction, bool play);
    void hideSoldier(float delay);
    void destory();
    int getType() const { return m_type; }
    const std::vector<Ref<BattleSoldier2>>& getSoldiers() const { return m_soldiers; }

private:
    using Node::init;
    void loseSoldier(float);

    int m_type = 0;
    // Soldiers that still take orders; one leaves the list as it begins to die.
    std::vector<Ref<BattleSoldier2>> m_soldiers;
};

}
