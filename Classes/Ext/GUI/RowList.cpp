#include "Classes/Ext/GUI/RowList.h"

namespace game {

namespace {
/// Returns true if a list with the height `edge` would end clearly inside a row, and not between two rows.
bool cutsARow(const std::vector<Node*>& rows, float gap, float edge) {
    constexpr float leastPart = 15;
    for (const Node* row : rows) {
        const float height = row->getContentSize().height;
        if (edge < height + gap) return edge >= leastPart && edge <= height - leastPart;
        edge -= height + gap;
    }
    return false;
}
}

RowList* RowList::create(Size size, bool keepsHeight) {
    RowList* list = initialised(new RowList);
    list->m_size = size;
    list->m_keepsHeight = keepsHeight;
    list->setViewSize(size);
    list->setDirection(ScrollDirection::Vertical);
    return list;
}

void RowList::setRows(const std::vector<Node*>& rows, float gap) {
    const float scrolled = getContentOffset().y - (getViewSize().height - getContentSize().height);
    float height = rows.empty() ? 0 : -gap;
    for (const Node* row : rows) height += row->getContentSize().height + gap;
    const bool fits = height <= m_size.height;
    // A row that is cut off at the lower edge shows the player that the list continues. If the edge is between two rows, shorten the list
    // once. It may then still end between two rows.
    constexpr float mostCutOff = 60;
    const bool isWhole = fits || m_keepsHeight || cutsARow(rows, gap, m_size.height);
    const float view = isWhole ? m_size.height : m_size.height - std::min(mostCutOff, rows.back()->getContentSize().height / 2);

    removeAllChildren();
    setViewSize(Size(m_size.width, view));
    setPositionY(m_size.height - view);
    setContentSize(m_size.width, height);
    float y = height;
    for (Node* row : rows) {
        y -= row->getContentSize().height;
        row->setPosition(0, y);
        addChild(row);
        y -= gap;
    }
    setTouchEnabled(!fits);
    setContentOffset(Point(0, fits ? view - height : std::clamp(view - height + scrolled, view - height, 0.0f)));
}

}
