/*
 * Builds vertical lists that fill an area, and replaces their contents. The functions set the
 * content size before they choose the scroll offset, because the offset that shows the top depends
 * on the heights of both view and contents.
 */
#include "Classes/Ext/GUI/lists.h"

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
template <class Table>
Table* fillFromTop(Node* area, Table* table) {
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(table);
    return table;
}
}

ScrollView* addScrollView(Node* area) {
    ScrollView* list = ScrollView::create(area->getContentSize());
    list->setDirection(ScrollDirection::Vertical);
    area->addChild(list);
    return list;
}

ScrollView* scrollInside(Node* area, Node* content) {
    ScrollView* list = addScrollView(area);
    list->addChild(content);
    list->setContentSize(content->getContentSize());
    list->showTop();
    return list;
}

ScrollView* scrollIfTaller(Node* area, Node* content) {
    ScrollView* list = scrollInside(area, content);
    list->setTouchEnabled(content->getContentSize().height > area->getContentSize().height);
    return list;
}

void showFromTop(ScrollView* list, Node* content, float height) {
    content->setPositionY(height);
    list->setContentSize(list->getViewSize().width, height);
    list->showTop();
}

void stackRows(ScrollView* list, const std::vector<Node*>& rows, float step) {
    list->stopScrolling();
    list->removeAllChildren();
    float height = 0;
    for (Node* row : rows) {
        // A null entry is skipped and leaves no gap.
        if (!row) continue;
        // The y axis points up, so each further row is placed above the one before it.
        row->setPosition(0, height);
        list->addChild(row);
        height += step > 0 ? step : row->getContentSize().height;
    }
    list->setContentSize(list->getViewSize().width, height);
    list->showTop();
}

TableView* addTable(Node* area, TableViewDataSource* source) {
    return fillFromTop(area, TableView::create(source, area->getContentSize()));
}

CCMultiColTableView* addGrid(Node* area, CCMultiColTableViewDataSource* source) {
    return fillFromTop(area, CCMultiColTableView::create(source, area->getContentSize()));
}

void refillInPlace(ScrollView* list, const std::function<void()>& refill, QuickTap quickTap) {
    const float height = list->getContentSize().height;
    // Distance from the top, since the smallest offset shows the top. In a view of 100 points with
    // contents of 300, the top is at -200, so an offset of -150 gives 50.
    const float scrolled = list->getContentOffset().y - list->minContainerOffset().y;
    refill();
    const float top = list->minContainerOffset().y;
    // If the contents grow from 300 to 400 points, the top moves to -300 and the offset becomes
    // -250. For contents shorter than the view `top` is above 0, and the upper limit rises with
    // it, so that the list rests at its top.
    list->setContentOffset(Point(0, std::clamp(top + scrolled, top, std::max(0.0f, top))));
    if (quickTap == QuickTap::Nothing && list->getContentSize().height != height) post(targetsMoved);
}

void reloadInPlace(TableView* list, QuickTap quickTap) {
    refillInPlace(
        list, [list] { list->reloadData(); }, quickTap);
}

}
