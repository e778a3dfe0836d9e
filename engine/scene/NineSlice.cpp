/*
 * Draws an image as up to nine quads, so that its corners keep their size while the parts between
 * them stretch to the content size. The edge sizes are derived from the frame and the insets at
 * each draw. `Cuts` turns those of one axis into four positions in the image and in the node, and
 * `draw` combines both axes into rows and columns. Sizes of single edges must be set after
 * `setCapInsets`, which resets them.
 */
#include "engine/scene/NineSlice.h"

#include "engine/device/Log.h"
#include "engine/render/Quads.h"

namespace engine {

NineSlice* NineSlice::create() { return initialised(new NineSlice); }

NineSlice* NineSlice::createWithSpriteFrame(SpriteFrame* frame) { return createWithSpriteFrame(frame, Rect()); }

NineSlice* NineSlice::createWithSpriteFrame(SpriteFrame* frame, Rect capInsets) {
    NineSlice* slice = create();
    slice->setSpriteFrame(frame);
    slice->setCapInsets(capInsets);
    return slice;
}

NineSlice* NineSlice::createWithSpriteFrameName(const std::string& name) { return createWithSpriteFrameName(name, Rect()); }

NineSlice* NineSlice::createWithSpriteFrameName(const std::string& name, Rect capInsets) {
    SpriteFrame* frame = FrameCache::shared()->frameByName(name);
    // A name without a frame is shown as the white frame, and is logged unless it is empty.
    if (!frame && !name.empty()) log::warning("missing picture %s", name.c_str());
    return createWithSpriteFrame(frame ? frame : FrameCache::shared()->whiteFrame(), capInsets);
}

NineSlice::NineSlice() { setAnchorPoint(Point(0.5f, 0.5f)); }

void NineSlice::setSpriteFrame(SpriteFrame* frame) {
    // Has to be determined before `m_frame` changes. A size that was set earlier wins over that of
    // the image.
    const bool first = !m_frame && getContentSize() == Size();
    m_frame = frame;
    if (first && frame) setContentSize(frame->getOriginalSize());
}

void NineSlice::setCapInsets(Rect insets) {
    m_insets = insets;
    m_left = m_top = m_right = m_bottom = -1;
}

namespace {
/// Returns the size of one edge. This is `own` if it is set, otherwise the part beside the stretched middle. Without a middle, it is a
/// third of the image.
float inset(float own, float beside, float middle, float whole) {
    if (own >= 0) return own;
    // In an image 30 wide, a middle from 8 to 18 gives a left edge of 8 and a right edge of 12;
    // without a middle, both are 10. A middle that reaches beyond the image gives 0 instead of a
    // negative edge.
    return middle > 0 ? std::max(0.0f, beside) : whole / 3;
}
}

float NineSlice::getInsetLeft() const { return inset(m_left, m_insets.getMinX(), m_insets.size.width, getOriginalSize().width); }
float NineSlice::getInsetTop() const { return inset(m_top, m_insets.getMinY(), m_insets.size.height, getOriginalSize().height); }

float NineSlice::getInsetRight() const {
    const float width = getOriginalSize().width;
    return inset(m_right, width - m_insets.getMaxX(), m_insets.size.width, width);
}

float NineSlice::getInsetBottom() const {
    const float height = getOriginalSize().height;
    return inset(m_bottom, height - m_insets.getMaxY(), m_insets.size.height, height);
}

Size NineSlice::getOriginalSize() const { return m_frame ? m_frame->getOriginalSize() : Size(); }

namespace {

/// Positions of the cuts along one axis, in the image (`from`) and in the node (`to`), from the lower left.
struct Cuts {
    float from[4], to[4];
    Cuts(float low, float high, float picture, float shown, float rimLow, float rimHigh) {
        // Shrink both edges in proportion if they are larger than the image or than the shown size.
        const float fit = low + high > picture ? picture / (low + high) : 1;
        // Two edges of 20 in an image 30 wide have a `fit` of 0.75 and become 15 each. If the node
        // is only 15 wide, `shrink` is 0.5, so the places are 0, 7.5, 7.5 and 15, and the middle
        // vanishes.
        const float edges = (low + high) * fit;
        const float shrink = edges > shown ? shown / edges : 1;
        const float cuts[] = {0, low * fit, picture - high * fit, picture};
        const float places[] = {0, low * fit * shrink, shown - high * fit * shrink, shown};
        for (int i = 0; i < 4; ++i) {
            from[i] = cuts[i];
            to[i] = places[i];
        }
        clip(rimLow, picture - rimHigh);
    }
    /// Moves the cuts into the stored part of the image: sprite sheets omit the empty border of an image.
    void clip(float low, float high) {
        float placed[4];
        // `at` reads both arrays, so all places are computed before either array changes.
        for (int i = 0; i < 4; ++i) placed[i] = at(std::min(high, std::max(low, from[i])));
        for (int i = 0; i < 4; ++i) {
            // With cuts 0, 10, 20, 30 shown at 0, 10, 50, 60 and an empty border of 4 at the low
            // end, `from` becomes 0, 6, 16, 26 and `to` becomes 4, 10, 50, 60.
            from[i] = std::min(high, std::max(low, from[i])) - low;
            to[i] = placed[i];
        }
    }
    // Converts a position in the image to one in the node, by linear interpolation within the part
    // that contains it. A part without length yields its start, which avoids a division by zero.
    float at(float picture) const {
        int part = 0;
        while (part < 2 && picture > from[part + 1]) ++part;
        const float length = from[part + 1] - from[part];
        return length > 0 ? to[part] + (to[part + 1] - to[part]) * (picture - from[part]) / length : to[part];
    }
};

}

void NineSlice::draw(Renderer& renderer) {
    const Size shown = getContentSize();
    Texture* texture = m_frame ? m_frame->getTexture() : nullptr;
    if (!texture || getDisplayedOpacity() == 0 || shown.width <= 0 || shown.height <= 0) return;
    const Size picture = m_frame->getOriginalSize(), stored = m_frame->getRect().size;
    // The stored size is a divisor below.
    if (stored.width <= 0 || stored.height <= 0) return;
    const Size rim = picture - stored;
    // The offset moves the stored part away from the centre of the image: a total border of 10
    // with an offset of 2 leaves 7 at the low end and 3 at the high end.
    const Point offset = m_frame->getOffset();
    const Cuts x(getInsetLeft(), getInsetRight(), picture.width, shown.width, rim.width / 2 + offset.x, rim.width / 2 - offset.x);
    const Cuts y(getInsetBottom(), getInsetTop(), picture.height, shown.height, rim.height / 2 + offset.y, rim.height / 2 - offset.y);
    const Quad whole = texturedQuad(*texture, m_frame->getRect(), m_frame->isRotated(), Rect({}, stored),
                                    premultiplied(getDisplayedColor(), getDisplayedOpacity()));
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const float left = x.to[column], right = x.to[column + 1], bottom = y.to[row], top = y.to[row + 1];
            // Skips parts without area, such as a middle that has vanished or an edge that lies
            // wholly in the omitted border.
            if (left >= right || bottom >= top) continue;
            Quad part = partOf(whole, x.from[column] / stored.width, y.from[row] / stored.height, x.from[column + 1] / stored.width,
                               y.from[row + 1] / stored.height);
            // The corners are ordered upper left, lower left, upper right, lower right. Only their
            // positions are replaced, which stretches the part.
            part[0].x = part[1].x = left;
            part[2].x = part[3].x = right;
            part[0].y = part[2].y = top;
            part[1].y = part[3].y = bottom;
            renderer.draw(part, texture, m_blend, m_shader);
        }
    }
}

}
