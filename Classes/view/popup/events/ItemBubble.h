#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ToolInfo;

/// Bubble with an item's name and description, beside the icon in a row. For long descriptions, the bubble grows
/// upwards.
class ItemBubble {
public:
    void bind(LayoutBinder& layout);
    void describe(const ToolInfo& item);
    /// Places the bubble to the right of the icon, within the row's width.
    void placeBeside(const Node* picture, float rowWidth);
    void setVisible(bool visible) { m_desNode->setVisible(visible); }

private:
    CCSafeObject<Node> m_desNode, m_desTexts;
    CCSafeObject<NineSlice> m_desBg;
    CCSafeObject<CCLabelZD> m_desName, m_desLabel;
};

}
