#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// List row for a reward. Unused in the game.
class DetailRewardCell : public TableViewCell, public LayoutOwner {
public:
    static DetailRewardCell* create(int type, int id, int count, int number, bool isGrey);
    Node* getPicNode() const { return m_picNode; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void setData(int type, int id, int count, bool isGrey);

    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameText, m_numText;
};

/// The picture of a reward. Unused in the game.
class ItemAndGeneralCell : public Node {
public:
    static ItemAndGeneralCell* create(int type, int id, int count);
};

}
