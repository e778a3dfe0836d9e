#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Row of a leaderboard. The first three places have a medal and a colour, the others a number.
class RankRow : public TableViewCell, public LayoutOwner {
protected:
    bool initWithLayout(const std::string& name);
    void showPlace(int index, bool isOwn);
    virtual void tapped();
    void bindLayout(LayoutBinder& layout) override;

    std::vector<CCSafeObject<Node>> m_medals, m_sprBGNodes;
    CCSafeObject<Node> m_hintBGNode;
    CCSafeObject<CCLabelZD> m_numText;
};

constexpr float rankTapTolerance = 20;

}
