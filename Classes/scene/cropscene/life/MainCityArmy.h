#pragma once

#include "Classes/engine.h"

namespace game {

/// Soldiers who march from their building through the city, in blocks of nine, and are gone at the end of their way.
class MainCityArmy : public Layer {
public:
    /// The soldiers are drawn in a batch of their own in `layer`; the caller adds the formation itself.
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
