#pragma once

#include "Classes/engine.h"

namespace game {

/// Soldiers who march from their building through the city in blocks of nine, and disappear at the end of their path.
class MainCityArmy : public Layer {
public:
    /// Adds a batch node with the soldiers' sprites to `layer`. The caller has to add the returned node itself.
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
