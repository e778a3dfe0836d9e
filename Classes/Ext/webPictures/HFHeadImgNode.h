#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class HFUrlImage;
class PlayerInfo;

/// Downloads the portrait that a player has uploaded, and shows it in a node. Until the download has finished, the node keeps its former
/// content, usually a built-in portrait.
class HFHeadImgNode : public Node {
public:
    static HFHeadImgNode* create();
    /// Adds the portrait to `node`. If `maximum` is above 0, the portrait is fitted into this size in points; otherwise, it is scaled by
    /// `scale`. With `replaces`, the node's other children are removed.
    void initHeadImgUrl2(Node* node, const std::string& url, float scale = 1, float maximum = 0, bool replaces = true, Point position = {});
    /// Shows the portrait from this address. Unused in the game.
    void initHeadImgUrl(Sprite* sprite, const std::string& url, float scale = 1);
    void initHeadImgUrl(Sprite* sprite, const PlayerInfo& player, float scale = 1);
    /// Shows the portrait that is packaged with the game. Unused in the game.
    void initHeadImg(Sprite* sprite, float scale = 1);
    /// Cancels the current request. Its portrait is then not shown.
    void cancel();
    /// Returns the image with this frame name or, if there is none, from the file with this path. Returns null if neither exists.
    static SpriteFrame* getSpriteFrame(const std::string& path);

private:
    void request(const std::string& url);
    void load();
    void onMyheadImgBack(Object* path);
    void onDecoded(const std::string& path, bool isIntact);
    void showInNode(SpriteFrame* frame);

    std::string m_url;  // the address of the running download, or ""
    CCSafeObject<Node> m_node;
    CCSafeObject<Sprite> m_sprite;  // the sprite that shows the portrait, if no node was given
    std::string m_fallback = "no_iconFlag.png";
    Point m_position;
    float m_scale = 1, m_maximum = 0;
    int m_retries = 0;
    bool m_replaces = true;
};

/// Sprite that shows an image from the web without storing it in a file.
class LoadWebImg : public Sprite {
public:
    static LoadWebImg* create();
    void setLoadURL(const std::string& url);

private:
    void onLoaded(Object* image);
    CCSafeObject<HFUrlImage> m_image;
};

}
