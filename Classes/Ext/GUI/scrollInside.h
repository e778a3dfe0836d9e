#pragma once

#include "Classes/engine.h"

namespace game {

/// Shows one tall node in an area of a layout, from its top.
inline ScrollView* scrollInside(Node* area, Node* content) {
    ScrollView* view = ScrollView::create(area->getContentSize());
    view->setDirection(ScrollDirection::Vertical);
    view->addChild(content);
    view->setContentSize(content->getContentSize());
    view->setContentOffset(Point(0, area->getContentSize().height - content->getContentSize().height));
    area->addChild(view);
    return view;
}

}
