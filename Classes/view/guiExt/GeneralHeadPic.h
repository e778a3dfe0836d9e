#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// The icon of an item, a general or a resource, framed, on the colour of its quality.
class GeneralHeadPic : public Node {
public:
    /// Every other kind is the code of a resource.
    enum Kind { Item = 7, General = 8 };
    /// Colour −1 takes that of the row.
    static GeneralHeadPic* create(const std::string& id, int color, int kind);
    bool init(const std::string& id, int color, int kind);
    void setGray();

private:
    using Node::init;
    CCSafeObject<Sprite> m_icon, m_frame, m_background;
};

/// A general's bust, which appears a moment after it is made.
class GeneralBodySprite : public Node {
public:
    /// Size 0 keeps the picture's own.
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
