#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ToolInfo;

/// An item's name and description, beside its picture in a row. A long description makes it grow upwards.
class ItemBubble {
public:
    void bind(LayoutBinder& layout);
    void describe(const ToolInfo& item);
    /// Right of the picture, as far as the row reaches.
    void placeBeside(const Node* picture, float rowWidth);
    void setVisible(bool visible) { m_desNode->setVisible(visible); }

private:
    CCSafeObject<Node> m_desNode, m_desTexts;
    CCSafeObject<NineSlice> m_desBg;
    CCSafeObject<CCLabelZD> m_desName, m_desLabel;
};

}
