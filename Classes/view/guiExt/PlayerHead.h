#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/engine.h"

namespace game {

class HFHeadImgNode;

/// Portrait of a player, centred on the node's position. Shows a built-in portrait until the player's own picture has been loaded.
class PlayerHead : public Node {
public:
    /// Shows a portrait in the middle of `slot`, `side` points wide. Reuses the `PlayerHead` that `slot` may already contain, as in
    /// recycled rows. `picture` is the portrait's name as the server sends it, with or without ".png"; "" and "0" mean the first portrait.
    static PlayerHead* showIn(Node* slot, float side, const std::string& picture, const std::string& uid = "", int pictureVersion = 0);

private:
    CCSafeObject<HFHeadImgNode> m_loader;
};

}
