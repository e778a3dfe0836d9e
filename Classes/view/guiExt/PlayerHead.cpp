#include "Classes/view/guiExt/PlayerHead.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/webPictures/HFHeadImgNode.h"

namespace game {

namespace {
constexpr int headTag = 8602;

std::string portraitFrame(const std::string& picture) {
    const std::string frame = picture.find('.') == std::string::npos ? picture + ".png" : picture;
    return CCLoadSprite::getSF(frame) ? frame : "g044.png";
}
}

PlayerHead* PlayerHead::showIn(Node* slot, float side, const std::string& picture, const std::string& uid, int pictureVersion) {
    auto* head = slot->childByTag<PlayerHead>(headTag);
    if (!head) {
        head = initialised(new PlayerHead);
        head->m_loader = HFHeadImgNode::create();
        slot->addChild(head, 0, headTag);
    }
    head->setPosition(slot->getContentSize().width / 2, slot->getContentSize().height / 2);
    head->removeAllChildren();
    head->m_loader->cancel();

    // Let the loader fill a child of `head`, not `head` itself. The loader holds a strong reference to the node that it fills, and `head`
    // owns the loader, so they would keep each other alive.
    Node* face = Node::create();
    face->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(portraitFrame(picture)), side, true));
    head->addChild(face);
    if (!uid.empty() && CCCommonUtils::isUseCustomPic(pictureVersion))
        head->m_loader->initHeadImgUrl2(face, CCCommonUtils::getCustomPicUrl(uid, pictureVersion), 1, side);
    return head;
}

}
