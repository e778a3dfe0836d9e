#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Framed icon of an item, a general or a resource, on a background in the colour of its quality.
class GeneralHeadPic : public Node {
public:
    /// Values for `kind`. Any other value is the code of a resource.
    enum Kind { Item = 7, General = 8 };
    /// `color` is the quality, which selects the background; −1 stands for the quality that the table contains for this id.
    static GeneralHeadPic* create(const std::string& id, int color, int kind);
    bool init(const std::string& id, int color, int kind);
    void setGray();

private:
    using Node::init;
    CCSafeObject<Sprite> m_icon, m_frame, m_background;
};

/// Bust of a general. Unused in the game.
class GeneralBodySprite : public Node {
public:
    /// `size` is the height in points.
    static GeneralBodySprite* create(const std::string& generalId, int size, bool gray);
    bool init(const std::string& generalId, int size, bool gray);

private:
    using Node::init;
    void addPicture(float seconds);

    std::string m_generalId;
    int m_height = 0;
    bool m_gray = false;
};

}
