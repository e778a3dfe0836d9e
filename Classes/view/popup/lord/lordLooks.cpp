/*
 * Small helpers that fill a node with an icon or particles, or change the frame of a sprite.
 */
#include "Classes/view/popup/lord/lordLooks.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"

namespace game {

Sprite* showIcon(Node* holder, const std::string& rowId, float largest, bool gray) {
    Sprite* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getIcon(rowId)), largest);
    CCCommonUtils::setSpriteGray(icon, gray);
    holder->removeAllChildren();
    holder->addChild(icon);
    return icon;
}

void showFrame(Sprite* sprite, const std::string& frameName) { sprite->setSpriteFrame(CCLoadSprite::loadResource(frameName)); }

void addParticles(Node* holder, const std::string& prefix, int count) {
    // Numbering starts at 1: "Glow" with a count of 2 requests "Glow1" and "Glow2". A system that
    // cannot be created is skipped.
    for (int i = 1; i <= count; ++i)
        if (Node* particles = ParticleController::createParticle(prefix + std::to_string(i))) holder->addChild(particles);
}

}
