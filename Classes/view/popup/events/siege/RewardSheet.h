#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// One reward of the siege: picture, name and amount.
class AllianceActivityRewardCell : public Node, public LayoutOwner {
public:
    static AllianceActivityRewardCell* create(const Dictionary* reward);
    bool init(const Dictionary* reward);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt;
    CCSafeObject<Node> m_iconNode;
};

/// A page of lines and rewards that is written from above, to scroll in a dialog.
class RewardSheet {
public:
    static constexpr Color3 headColor{108, 255, 253};

    CCLabelZD* addLine(const std::string& text, Color3 color = WHITE);
    /// With a tick or a cross behind it.
    void addCondition(const std::string& text, bool isMet);
    void addRewards(const Array* rewards, const char* background);
    /// The heading and rewards of the first row of a list with "rank" and "reward", if it has one.
    void addFirstPlace(const Array* rows, const char* headingId, const char* background);
    /// Takes the node from where it stands; it is placed by its lower left corner.
    void add(Node* node);
    /// In place of what the area held.
    ScrollView* showIn(Node* area);

private:
    Ref<Node> m_lines = Node::create();
    float m_height = 0;
};

}
