#pragma once

#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Counts a label of gold up or down to a new amount, while it and its icon pulse.
class CountingGold : public Node {
public:
    /// `resting`: what shows only while nothing is counted.
    static CountingGold* create(Node* icon, CCLabelZD* label, int gold, const std::vector<Node*>& resting = {});
    /// A new amount while it counts only moves the goal.
    void countTo(int gold);

private:
    void playAnimation(float seconds);
    void show(int gold);
    void stop();

    CCSafeObject<Node> m_icon;
    CCSafeObject<CCLabelZD> m_label;
    std::vector<CCSafeObject<Node>> m_resting;
    float m_fontSize = 0;
    int m_target = 0, m_shown = 0;
    bool m_isCounting = false;
};

}
