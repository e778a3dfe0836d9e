#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class HFUrlImage;

/// Brings a player's uploaded picture into a node, which shows the built-in one until then.
class HFHeadImgNode : public Node {
public:
    static HFHeadImgNode* create();
    /// Fits the picture into `maximum` when that is above 0, else scales it. `replaces`: the node's children go.
    void initHeadImgUrl2(Node* node, const std::string& url, float scale = 1, float maximum = 0, bool replaces = true, Point position = {});

private:
    void load();
    void onMyheadImgBack(Object* path);
    static SpriteFrame* getSpriteFrame(const std::string& path);

    std::string m_url;  // while it is on its way
    CCSafeObject<Node> m_node;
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
