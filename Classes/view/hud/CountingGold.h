#pragma once

#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Animates a label that shows an amount of gold: it counts up or down to a new amount, while the label and its icon pulse.
class CountingGold : public Node {
public:
    /// `resting` contains other nodes, which are hidden while the label is counting.
    static CountingGold* create(Node* icon, CCLabelZD* label, int gold, const std::vector<Node*>& resting = {});
    /// Starts counting to this amount; 0 is shown at once. If the label is already counting, only the target changes.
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
