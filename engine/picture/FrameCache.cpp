#include <unordered_map>

#include "engine/base/Dictionary.h"
#include "engine/device/Log.h"
#include "engine/device/PropertyList.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"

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

namespace {

/// Description of a frame in a property list. The frame itself is created when it is first requested.
struct Entry {
    Rect rect;
    Point offset;
    Size originalSize;
    bool rotated = false;
    Ref<SpriteFrame> frame;

    bool isInside(Size texture) const {
        const Size stored = rotated ? Size(rect.size.height, rect.size.width) : rect.size;
        return rect.getMinX() >= 0 && rect.getMinY() >= 0 && stored.width >= 0 && stored.height >= 0 &&
               rect.getMinX() + stored.width <= texture.width && rect.getMinY() + stored.height <= texture.height;
    }
};

struct Sheet {
    std::string plist, textureFile;
    std::unordered_map<std::string, Entry> entries;
    Ref<Texture> texture;
    bool released = false;

    /// Returns whether a frame or the texture is in use elsewhere.
    bool isUsed() const {
        int own = 2;  // references to the texture that do not count as use; at first those of this sheet and of the texture cache
        for (const auto& [name, entry] : entries) {
            if (!entry.frame) continue;
            if (entry.frame->retainCount() > 1) return true;
            ++own;
        }
        return texture && texture->retainCount() > own;
    }

    /// Releases the texture and the sprite frames of the sheet. No sprite frame is destroyed before the next drawing is done, because
    /// running code may still use it.
    void letGo() {
        for (auto& [name, entry] : entries) {
            if (!entry.frame) continue;
            entry.frame->retain();
            entry.frame->autorelease();
            entry.frame = nullptr;
        }
        texture = nullptr;
    }
};

Entry entryOf(const Dictionary& description) {
    const auto frame = PropertyList::numbers(description.stringForKey("frame"), 4);
    const auto offset = PropertyList::numbers(description.stringForKey("offset"), 2);
    const auto size = PropertyList::numbers(description.stringForKey("sourceSize"), 2);
    Entry entry;
    entry.rect = Rect(frame[0], frame[1], frame[2], frame[3]);
    entry.offset = Point(offset[0], offset[1]);
    entry.originalSize = description.has("sourceSize") ? Size(size[0], size[1]) : entry.rect.size;
    entry.rotated = description.boolForKey("rotated");
    return entry;
}

std::string textureFileOf(const Dictionary& list, const std::string& plist) {
    const Dictionary* metadata = list.dictForKey("metadata");
    const std::string name = metadata ? metadata->stringForKey("textureFileName") : "";
    if (!name.empty()) return plist.substr(0, plist.rfind('/') + 1) + name;
    return plist.substr(0, plist.rfind('.')) + ".png";
}

}

struct FrameCache::State {
    std::unordered_map<std::string, Sheet> sheets;
    // Sheets by the names of their frames. If several sheets contain a name, the one loaded last comes first.
    std::unordered_map<std::string, std::vector<Sheet*>> holders;
    std::unordered_map<std::string, Ref<SpriteFrame>> added;
    Ref<SpriteFrame> white;

    Sheet* read(const std::string& plist);
    bool finish(const std::string& plist, Texture* texture);
    void forget(const std::string& plist);
};

/// Returns a sheet, and reads its property list if necessary. The sheet may still lack its texture. Returns null and logs one error if the
/// sheet is damaged.
Sheet* FrameCache::State::read(const std::string& plist) {
    const auto known = sheets.find(plist);
    if (known != sheets.end()) return &known->second;
    const Dictionary* list = PropertyList::readFile(plist);
    if (!list) return nullptr;
    const Dictionary* frames = list->dictForKey("frames");
    if (!frames) {
        log::error("Sheet %s holds no frames", plist.c_str());
        return nullptr;
    }
    Sheet& sheet = sheets[plist];
    sheet.plist = plist;
    sheet.textureFile = textureFileOf(*list, plist);
    for (const std::string& name : frames->keys())
        if (const Dictionary* description = frames->dictForKey(name)) sheet.entries[name] = entryOf(*description);
    return &sheet;
}

/// Adds the loaded texture to a sheet, or removes the sheet if `texture` is null. Returns whether the sheet is loaded then.
bool FrameCache::State::finish(const std::string& plist, Texture* texture) {
    const auto found = sheets.find(plist);
    if (found == sheets.end()) return false;
    if (!texture) {
        forget(plist);
        return false;
    }
    Sheet& sheet = found->second;
    if (sheet.texture) return true;
    sheet.texture = texture;
    int damaged = 0;
    for (auto it = sheet.entries.begin(); it != sheet.entries.end();) {
        const bool inside = it->second.isInside(texture->getContentSize());
        damaged += !inside;
        it = inside ? std::next(it) : sheet.entries.erase(it);
    }
    if (damaged) log::error("Sheet %s has %d frames outside its picture", plist.c_str(), damaged);
    for (const auto& [name, entry] : sheet.entries) {
        auto& list = holders[name];
        list.erase(std::remove(list.begin(), list.end(), &sheet), list.end());
        list.insert(list.begin(), &sheet);
    }
    return true;
}

void FrameCache::State::forget(const std::string& plist) {
    const auto found = sheets.find(plist);
    if (found == sheets.end()) return;
    for (const auto& [name, entry] : found->second.entries) {
        auto& list = holders[name];
        list.erase(std::remove(list.begin(), list.end(), &found->second), list.end());
        if (list.empty()) holders.erase(name);
    }
    found->second.letGo();
    sheets.erase(found);
}

FrameCache::FrameCache() : m_state(new State) {}
FrameCache::~FrameCache() = default;

FrameCache* FrameCache::shared() {
    static auto* cache = new FrameCache;
    return cache;
}

bool FrameCache::addSheet(const std::string& plist) {
    Sheet* sheet = m_state->read(plist);
    if (!sheet) return false;
    sheet->released = false;
    return sheet->texture || m_state->finish(plist, TextureCache::shared()->addImage(sheet->textureFile));
}

void FrameCache::addSheetAsync(const std::string& plist, std::function<void(bool)> done) {
    Sheet* sheet = m_state->read(plist);
    if (!sheet || sheet->texture) {
        if (sheet) sheet->released = false;
        done(sheet);
        return;
    }
    // Reset `released` now, not when the texture arrives: if the sheet is released in the meantime, it must stay marked as released.
    sheet->released = false;
    const auto finish = [this, plist, done](Texture* texture) { done(m_state->finish(plist, texture)); };
    if (Director::getInstance()->isDrawingEnabled()) return TextureCache::shared()->addImageAsync(sheet->textureFile, finish);
    // While nothing is drawn, `addImage` need not decode the image.
    Director::getInstance()->performOnMainThread([finish, file = sheet->textureFile] { finish(TextureCache::shared()->addImage(file)); });
}

bool FrameCache::isSheetLoaded(const std::string& plist) const {
    const auto found = m_state->sheets.find(plist);
    return found != m_state->sheets.end() && found->second.texture && !found->second.released;
}

void FrameCache::releaseSheet(const std::string& plist) {
    const auto found = m_state->sheets.find(plist);
    if (found != m_state->sheets.end()) found->second.released = true;
}

void FrameCache::removeUnused() {
    for (auto& [plist, sheet] : m_state->sheets) {
        if (!sheet.released || !sheet.texture || sheet.isUsed()) continue;
        sheet.letGo();
        TextureCache::shared()->removeTextureForKey(sheet.textureFile);
    }
}

void FrameCache::removeAll() {
    for (auto& [plist, sheet] : m_state->sheets) sheet.letGo();
    m_state->holders.clear();
    m_state->sheets.clear();
    m_state->added.clear();
}

void FrameCache::addFrame(SpriteFrame* frame, const std::string& name) {
    if (frame) frame->setName(name);
    m_state->added[name] = frame;
}

void FrameCache::removeFrame(const std::string& name) { m_state->added.erase(name); }

SpriteFrame* FrameCache::frameByName(const std::string& name) {
    const auto added = m_state->added.find(name);
    if (added != m_state->added.end()) return added->second;
    const auto found = m_state->holders.find(name);
    if (found == m_state->holders.end()) return nullptr;
    const auto& list = found->second;
    const auto loaded = std::find_if(list.begin(), list.end(), [](const Sheet* sheet) { return sheet->texture && !sheet->released; });
    Sheet& sheet = loaded == list.end() ? *list.front() : **loaded;
    Entry& entry = sheet.entries[name];
    if (entry.frame) return entry.frame;
    // The sheet was released and its texture freed, so load the texture again.
    if (!sheet.texture) sheet.texture = TextureCache::shared()->addImage(sheet.textureFile);
    if (!sheet.texture) {
        m_state->forget(std::string(sheet.plist));
        return nullptr;
    }
    entry.frame = SpriteFrame::create(sheet.texture, entry.rect, entry.rotated, entry.offset, entry.originalSize);
    entry.frame->setName(name);
    return entry.frame;
}

SpriteFrame* FrameCache::whiteFrame() {
    if (!m_state->white) m_state->white = SpriteFrame::create(TextureCache::shared()->whiteTexture(), Rect(0, 0, 2, 2));
    return m_state->white;
}

}
