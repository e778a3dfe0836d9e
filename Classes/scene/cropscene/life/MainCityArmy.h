#pragma once

#include "Classes/engine.h"

namespace game {

/// Soldiers who march through the city. Unused in the game.
class MainCityArmy : public Layer {
public:
    static MainCityArmy* create(Node* layer, Node* batchNode, int buildingKey);
    bool init(Node* layer, int buildingKey);
    void onEnter() override;
    void onExit() override;

private:
    using Layer::init;
    void checkZOrder(Object* soldier);
    void onSoldierStop(Object* soldier);

    Ref<Node> m_batch;
    std::vector<int> m_depths;
    int m_count = 0, m_arrived = 0;
};

}
