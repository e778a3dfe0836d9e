#pragma once

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/webPictures/HFHeadImgNode.h"
#include "Classes/engine.h"

namespace game {

// Functions that the lists of friends share.

/// Shows a default portrait, centred on the node's origin, until the friend's own picture has loaded.
inline void showFriendHead(Node* slot, const std::string& address, float scale) {
    constexpr float pictureSide = 50;
    slot->removeAllChildren();
    slot->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("g044.png"), pictureSide * scale, true));
    if (address.empty()) return;
    LoadWebImg* picture = LoadWebImg::create();
    picture->setScale(scale);
    picture->setLoadURL(address);
    slot->addChild(picture);
}

inline void setUpSearchBox(EditBox* box) {
    box->setFontColor(BLACK);
    box->setReturnType(EditBox::ReturnType::Done);
    box->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
}

/// Whether the name contains the search text, whatever the case of the letters A to Z. False for an empty name.
inline bool isFoundBy(const std::string& name, const std::string& search) {
    const auto same = [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); };
    return std::search(name.begin(), name.end(), search.begin(), search.end(), same) != name.end();
}

}
