/*
 * Limits a node's touch area to the diamond whose corners are the middles of its edges.
 */
#include "Classes/Ext/GUI/CCTouchNode.h"

#include <cmath>

namespace game {

CCTouchNode* CCTouchNode::create(Size size) {
    CCTouchNode* node = initialised(new CCTouchNode);
    node->setContentSize(size);
    return node;
}

bool CCTouchNode::containsPoint(Point window) const {
    const Point half(getContentSize().width / 2, getContentSize().height / 2);
    const Point fromMiddle = convertToNodeSpace(window) - half;
    // At 100 by 60, a point 25 right of and 15 above the middle gives 0.5 + 0.5 and still counts.
    // An empty size contains nothing.
    return half.x > 0 && half.y > 0 && std::abs(fromMiddle.x) / half.x + std::abs(fromMiddle.y) / half.y <= 1;
}

}
