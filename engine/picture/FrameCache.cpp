#include "engine/picture/Texture.h"

namespace engine {

SpriteFrame* SpriteFrame::create(Texture* texture, Rect pixels) { return create(texture, pixels, false, {}, pixels.size); }

SpriteFrame* SpriteFrame::create(Texture* texture, Rect pixels, bool rotated, Point offset, Size originalSize) {
    auto* frame = new SpriteFrame;
    frame->m_texture = texture;
    frame->m_rect = pixels;
    frame->m_rotated = rotated;
    frame->m_offset = offset;
    frame->m_originalSize = originalSize;
    frame->autorelease();
    return frame;
}

SpriteFrame* SpriteFrame::createWithFile(const std::string& path) {
    Texture* texture = TextureCache::shared()->addImage(path);
    return texture ? create(texture, Rect({}, texture->getContentSize())) : nullptr;
}

struct FrameCache::State {
    std::map<std::string, Ref<SpriteFrame>> frames;
    Ref<SpriteFrame> white;
};

FrameCache::FrameCache() : m_state(new State) {}
FrameCache::~FrameCache() = default;

FrameCache* FrameCache::shared() {
    static auto* cache = new FrameCache;
    return cache;
}

bool FrameCache::addSheet(const std::string&) { return false; }
void FrameCache::addSheetAsync(const std::string& plist, std::function<void(bool)> done) { done(addSheet(plist)); }
bool FrameCache::isSheetLoaded(const std::string&) const { return false; }
void FrameCache::releaseSheet(const std::string&) {}
void FrameCache::removeUnused() {}
void FrameCache::removeAll() { m_state->frames.clear(); }
void FrameCache::addFrame(SpriteFrame* frame, const std::string& name) { m_state->frames[name] = frame; }
void FrameCache::removeFrame(const std::string& name) { m_state->frames.erase(name); }

SpriteFrame* FrameCache::frameByName(const std::string& name) {
    auto found = m_state->frames.find(name);
    return found == m_state->frames.end() ? nullptr : found->second.get();
}

SpriteFrame* FrameCache::whiteFrame() {
    if (!m_state->white) m_state->white = SpriteFrame::create(TextureCache::shared()->whiteTexture(), Rect(0, 0, 2, 2));
    return m_state->white;
}

}
