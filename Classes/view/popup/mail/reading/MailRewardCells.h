#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// A reward in a row: icon, name and count.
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

/// A reward's picture above its count and name.
class ItemAndGeneralCell : public Node {
public:
    static ItemAndGeneralCell* create(int type, int id, int count);
};

}
