#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class HFUrlImage;
class PlayerInfo;

/// Brings a player's uploaded picture into a node, which shows the built-in one until then.
class HFHeadImgNode : public Node {
public:
    static HFHeadImgNode* create();
    /// Fits the picture into `maximum` when that is above 0, else scales it. `replaces`: the node's children go.
    void initHeadImgUrl2(Node* node, const std::string& url, float scale = 1, float maximum = 0, bool replaces = true, Point position = {});
    /// The picture becomes the sprite's frame, 90 points wide times the scale.
    void initHeadImgUrl(Sprite* sprite, const std::string& url, float scale = 1);
    void initHeadImgUrl(Sprite* sprite, const PlayerInfo& player, float scale = 1);
    /// Shows the stand-in picture in the sprite.
    void initHeadImg(Sprite* sprite, float scale = 1);
    /// A picture that is still on its way will not be shown.
    void cancel();
    /// By frame name or from a file; null when there is neither.
    static SpriteFrame* getSpriteFrame(const std::string& path);

private:
    void request(const std::string& url);
    void load();
    void onMyheadImgBack(Object* path);
    void onDecoded(const std::string& path, bool isSound);
    void showInNode(SpriteFrame* frame);

    std::string m_url;  // while it is on its way
    CCSafeObject<Node> m_node;
    CCSafeObject<Sprite> m_sprite;  // in place of the node
    std::string m_fallback = "no_iconFlag.png";
    Point m_position;
    float m_scale = 1, m_maximum = 0;
    int m_retries = 0;
    bool m_replaces = true;
};

/// A sprite that shows a picture from the web, without a file.
class LoadWebImg : public Sprite {
public:
    static LoadWebImg* create();
    void setLoadURL(const std::string& url);

private:
    void onLoaded(Object* image);
    CCSafeObject<HFUrlImage> m_image;
};

}
