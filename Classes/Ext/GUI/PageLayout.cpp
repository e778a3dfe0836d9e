/*
 * Adapts pages to windows whose height differs from the layout's, and offers helpers for tiled
 * backgrounds and tab buttons.
 */
#include "Classes/Ext/GUI/PageLayout.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
constexpr int behindLayout = -1;

float extraHeight() { return windowSize().height - layoutHeight; }
}

void stretchToWindow(std::initializer_list<Node*> growing, std::initializer_list<Node*> lowered) {
    const float extra = extraHeight();
    for (Node* node : growing) {
        // A node that ignores its anchor is placed by its lower edge, which is the same as anchor
        // 0.
        const float anchor = node->isIgnoreAnchorPointForPosition() ? 0 : node->getAnchorPoint().y;
        node->setContentSize(node->getContentSize().width, node->getContentSize().height + extra);
        // With 148 points extra and anchor 0.5, the upper edge would rise by 74, so the node moves
        // down by 74.
        node->setPositionY(node->getPositionY() - extra * (1 - anchor));
    }
    for (Node* node : lowered) node->setPositionY(node->getPositionY() - extra);
}

Node* addTiledBackground(Node* page, const std::string& frameName) {
    SpriteFrame* frame = CCLoadSprite::loadResource(frameName);
    const Size window = windowSize(), tile = frame->getOriginalSize();
    Node* tiles = Node::create();
    page->addChild(tiles, behindLayout);
    if (!CCLoadSprite::getSF(frameName)) return tiles;  // a missing image is replaced by one so small that 100,000 tiles would be needed
    // Begins below 0 in a taller window, to cover the extra room under the layout.
    for (float y = -std::max(0.0f, extraHeight()); y < window.height; y += tile.height)
        for (float x = 0; x < window.width; x += tile.width) {
            Sprite* sprite = Sprite::createWithSpriteFrame(frame);
            sprite->setAnchorPoint(0, 0);
            sprite->setPosition(x, y);
            tiles->addChild(sprite);
        }
    return tiles;
}

void selectTab(const std::vector<CCSafeObject<Button>>& tabs, int chosen) {
    // Empty entries are skipped. An index outside the list enables every tab.
    for (int i = 0; i < static_cast<int>(tabs.size()); ++i)
        if (tabs[i]) tabs[i]->setEnabled(i != chosen);
}

}
