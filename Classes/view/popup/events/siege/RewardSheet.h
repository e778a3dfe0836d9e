#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// One reward. Unused in the game.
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

/// Builds a page of text lines and rewards. Unused in the game.
class RewardSheet {
public:
    static constexpr Color3 headColor{108, 255, 253};

    CCLabelZD* addLine(const std::string& text, Color3 color = WHITE);
    /// Adds a line with a tick or a cross after the text.
    void addCondition(const std::string& text, bool isMet);
    void addRewards(const Array* rewards, const char* background);
    /// Adds a heading and the rewards of the first row of `rows`.
    void addFirstPlace(const Array* rows, const char* headingId, const char* background);
    /// Moves the node to the end of the page.
    void add(Node* node);
    /// Replaces the area's children with the page.
    ScrollView* showIn(Node* area);

private:
    Ref<Node> m_lines = Node::create();
    float m_height = 0;
};

}
