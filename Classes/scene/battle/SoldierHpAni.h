#pragma once

#include "Classes/engine.h"

namespace game {

/// A number of lost soldiers that rises over a unit and fades.
class SoldierHpAni : public Node {
public:
    static SoldierHpAni* create(int side);
    /// Where the numbers are drawn.
    void setBatchNode(Node* node) { m_batchNode = node; }
    void setLose(int type, int number, Point point, float delay);
    void remove(float = 0);

private:
    Weak<Node> m_batchNode;
    std::vector<Ref<Node>> m_numList;
};

}
