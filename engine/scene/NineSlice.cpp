#include "engine/scene/NineSlice.h"

namespace engine {

NineSlice* NineSlice::create() { return initialised(new NineSlice); }

NineSlice* NineSlice::create(const std::string& path) { return create(Rect(), path); }

NineSlice* NineSlice::create(Rect capInsets, const std::string& path) {
    SpriteFrame* frame = SpriteFrame::createWithFile(path);
    return frame ? createWithSpriteFrame(frame, capInsets) : nullptr;
}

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
    return createWithSpriteFrame(frame ? frame : FrameCache::shared()->whiteFrame(), capInsets);
}

NineSlice::NineSlice() { setAnchorPoint(Point(0.5f, 0.5f)); }

void NineSlice::setSpriteFrame(SpriteFrame* frame) {
    const bool first = !m_frame && getContentSize() == Size();
    m_frame = frame;
    if (first && frame) setContentSize(frame->getOriginalSize());
}

void NineSlice::setCapInsets(Rect insets) { m_insets = insets; }
void NineSlice::setInsetLeft(float inset) { m_left = inset; }
void NineSlice::setInsetTop(float inset) { m_top = inset; }
void NineSlice::setInsetRight(float inset) { m_right = inset; }
void NineSlice::setInsetBottom(float inset) { m_bottom = inset; }

Size NineSlice::getOriginalSize() const { return m_frame ? m_frame->getOriginalSize() : Size(); }

void NineSlice::draw(Renderer&) {}

}
