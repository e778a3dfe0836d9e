#include "Classes/Ext/GUI/RowList.h"

namespace game {

RowList* RowList::create(Size size) {
    RowList* list = initialised(new RowList);
    list->setViewSize(size);
    list->setDirection(ScrollDirection::Vertical);
    return list;
}

void RowList::setRows(const std::vector<Node*>& rows, float gap) {
    const float view = getViewSize().height, before = getContentSize().height;
    const float scrolled = getContentOffset().y - (view - before);
    float height = rows.empty() ? 0 : -gap;
    for (const Node* row : rows) height += row->getContentSize().height + gap;

    removeAllChildren();
    setContentSize(getViewSize().width, height);
    float y = height;
    for (Node* row : rows) {
        y -= row->getContentSize().height;
        row->setPosition(0, y);
        addChild(row);
        y -= gap;
    }
    const bool fits = height <= view;
    setTouchEnabled(!fits);
    setContentOffset(Point(0, fits ? view - height : std::clamp(view - height + scrolled, view - height, 0.0f)));
}

}
