/*
 * Fills an item's bubble, stretches it for long descriptions and keeps it inside its row.
 */
#include "Classes/view/popup/events/ItemBubble.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/model/store/ToolInfo.h"

namespace game {

void ItemBubble::bind(LayoutBinder& layout) { BIND_MEMBERS(layout, m_desNode, m_desTexts, m_desBg, m_desName, m_desLabel); }

void ItemBubble::describe(const ToolInfo& item) {
    constexpr float roomForDescription = 90;
    m_desName->setString(item.getName());
    m_desLabel->setString(lang(item.description));
    // A description 130 high exceeds the room by 40, so the texts move up by 40 and the background
    // grows by 40. Both start from fixed values, so repeated calls do not add up.
    const float more = std::max(0.0f, m_desLabel->boundingBox().size.height - roomForDescription);
    m_desTexts->setPositionY(more);
    m_desBg->setContentSize(m_desNode->getContentSize() + Size(0, more));
}

void ItemBubble::placeBeside(const Node* picture, float rowWidth) {
    constexpr float gap = 4;
    m_desNode->setPositionX(std::min(picture->boundingBox().getMaxX() + gap, rowWidth - m_desNode->getContentSize().width));
}

}
