#pragma once

#include "Classes/engine.h"

namespace game {

/// Number of lost soldiers that rises above a unit and fades out.
class SoldierHpAni : public Node {
public:
    static SoldierHpAni* create(int side);
    /// Sets the node to which the label with the number is added.
    void setBatchNode(Node* node) { m_batchNode = node; }
    void setLose(int type, int number, Point point, float delay);
    void remove(float = 0);

private:
    Weak<Node> m_batchNode;
    std::vector<Ref<Node>> m_numList;
};

}
