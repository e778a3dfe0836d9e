#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/engine.h"

namespace game {

class HFHeadImgNode;

/// A player's face around the node's position: the built-in portrait, and his own picture once it has come.
class PlayerHead : public Node {
public:
    /// Fills a node of a layout, in the middle of its size; a head that it holds already is reused, as recycled rows need.
    /// `picture` is the portrait's name as the server sends it, with or without ".png"; "" and "0" are the first portrait.
    static PlayerHead* showIn(Node* slot, float side, const std::string& picture, const std::string& uid = "", int pictureVersion = 0);

private:
    CCSafeObject<HFHeadImgNode> m_loader;
};

}
