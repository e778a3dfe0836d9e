/*
 * Loads portraits through `HFUrlImageCache` and shows them in a node or a sprite. A request
 * cancels the previous one, stores its target and then passes through `load`, `onMyheadImgBack`
 * and `onDecoded`. `m_url` identifies the running request, so a result that arrives after a
 * cancellation or for another address is dropped. `LoadWebImg` instead takes its texture directly
 * from the downloaded image.
 */
#include "Classes/Ext/webPictures/HFHeadImgNode.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/webPictures/HFUrlImage.h"
#include "Classes/controller/account/UploadImageController.h"
#include "Classes/model/PlayerInfo.h"
#include "engine/device/Files.h"

namespace game {

namespace {
constexpr int mostRetries = 6;
constexpr float spriteWidth = 90;

bool canLoad(const std::string& url) { return !url.empty() && UploadImageController::shared()->getUploadImageFlag() != 0; }
}

HFHeadImgNode* HFHeadImgNode::create() { return initialised(new HFHeadImgNode); }

void HFHeadImgNode::initHeadImgUrl2(Node* node, const std::string& url, float scale, float maximum, bool replaces, Point position) {
    // This must come before the new values are stored, because it clears the target and the
    // address. It also ensures that only one of `m_node` and `m_sprite` is set.
    cancel();
    if (!canLoad(url)) return;
    m_scale = scale;
    m_maximum = maximum;
    m_replaces = replaces;
    m_node = node;
    m_position = position;
    request(url);
}

void HFHeadImgNode::initHeadImgUrl(Sprite* sprite, const std::string& url, float scale) {
    cancel();
    if (!canLoad(url)) return;
    m_sprite = sprite;
    m_scale = scale;
    request(url);
}

void HFHeadImgNode::initHeadImgUrl(Sprite* sprite, const PlayerInfo& player, float) {
    // Stored before the choice below, because `initHeadImg` reads it. The scale argument is
    // ignored in favour of the sprite's present scale.
    m_fallback = player.getPic();
    if (player.isUseCustomPic())
        initHeadImgUrl(sprite, player.getCustomPicUrl(), sprite->getScale());
    else
        initHeadImg(sprite, sprite->getScale());
}

void HFHeadImgNode::initHeadImg(Sprite* sprite, float scale) {
    cancel();
    sprite->setScale(scale);
    sprite->setSpriteFrame(CCLoadSprite::loadResource(m_fallback));
}

void HFHeadImgNode::cancel() {
    if (!m_url.empty()) HFUrlImageCache::shared()->cancelImageLoad(m_url, this);
    m_url.clear();
    m_node = nullptr;
    m_sprite = nullptr;
}

void HFHeadImgNode::request(const std::string& url) {
    m_retries = 0;
    m_url = url;
    load();
}

void HFHeadImgNode::load() { HFUrlImageCache::shared()->loadImageAsync(m_url, Callback::create(this, &HFHeadImgNode::onMyheadImgBack)); }

void HFHeadImgNode::onMyheadImgBack(Object* object) {
    auto* file = dynamic_cast<String*>(object);
    // A failed download arrives as null. The target keeps its content, and no retry follows.
    if (!file) return;
    // The captured reference keeps this object alive until the image is decoded. The address is
    // copied, so that it can be compared with the request that is current by then.
    TextureCache::shared()->addImageAsync(file->text(), [self = Ref(this), url = m_url, path = file->text()](Texture* texture) {
        if (self->m_url == url) self->onDecoded(path, texture);
    });
}

void HFHeadImgNode::onDecoded(const std::string& path, bool isIntact) {
    if (!m_node && !m_sprite) return;
    if (!isIntact) {
        // Delete the damaged file and download it again, up to `mostRetries` times. Do not rely on the result of `removeFile`, because
        // another node may have deleted the file already.
        Files::shared()->removeFile(path);
        // If the damaged file is still there, another load could return the same file, so the
        // attempt ends. Otherwise, six retries allow up to seven loads in all. `m_url` stays set,
        // so that the next result is accepted.
        if (!Files::shared()->isFileExist(path) && m_retries++ < mostRetries) load();
        return;
    }
    m_retries = 0;
    m_url.clear();
    SpriteFrame* frame = getSpriteFrame(path);
    if (m_node) return showInNode(frame);
    m_sprite->setSpriteFrame(frame);
    // Scales the width to 90 times `m_scale`: an image 180 wide gets the scale 0.5 if `m_scale` is
    // 1. The height follows the same factor.
    m_sprite->setScale(spriteWidth / frame->getOriginalSize().width * m_scale);
}

void HFHeadImgNode::showInNode(SpriteFrame* frame) {
    Sprite* picture = Sprite::createWithSpriteFrame(frame);
    Ref<Node> node = std::exchange(m_node, nullptr);
    // This object may be among the removed children. The reference captured in `onMyheadImgBack`
    // keeps it alive for the lines below.
    if (m_replaces) node->removeAllChildren();
    node->addChild(picture);
    if (m_maximum > 0)
        CCCommonUtils::setSpriteMaxSize(picture, m_maximum, true);
    else
        picture->setScale(m_scale);
    // The position (0, 0) counts as not given.
    if (m_position != Point()) picture->setPosition(m_position);
}

SpriteFrame* HFHeadImgNode::getSpriteFrame(const std::string& path) {
    SpriteFrame* known = FrameCache::shared()->frameByName(path);
    return known ? known : SpriteFrame::createWithFile(path);
}

// `LoadWebImg`, which shows an image without storing it in a file

LoadWebImg* LoadWebImg::create() { return initialised(new LoadWebImg); }

void LoadWebImg::setLoadURL(const std::string& url) {
    m_image = HFUrlImage::create();
    m_image->startLoadImageAsync(url, Callback::create(this, &LoadWebImg::onLoaded));
}

void LoadWebImg::onLoaded(Object*) {
    // After a failure there is no texture, and the sprite stays as it is.
    if (Texture* texture = m_image->getTexture()) initWithTexture(texture);
}

}
