#pragma once

#include <cstdint>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Dictionary;

/// Pixels in memory, premultiplied RGBA, rows from the top.
class Image : public Object {
public:
    /// PNG, JPEG, WebP, ETC1 or a packed PVR, told by content; null with one error line when damaged or larger than 8,192
    /// pixels a side.
    static Image* createWithFile(const std::string& path);
    static Image* createWithData(const std::string& bytes, const std::string& name = "memory");
    /// Null when the pixels do not fill the size.
    static Image* createWithPixels(int width, int height, std::vector<std::uint8_t> premultipliedRgba);
    /// As `createWithFile` and `createWithData`, but nothing goes to the frame's pool, so that workers may call them.
    static Ref<Image> load(const std::string& path);
    static Ref<Image> decode(const std::string& bytes, const std::string& name);
    /// The two steps of loading. Without bytes after an error line.
    static std::string read(const std::string& path);
    static Ref<Image> load(const std::string& path, const std::string& bytes);
    /// The size of a picture that takes long to decode and that looks whole at a glance, else nothing.
    static Size sizeOfLarge(const std::string& bytes);
    int getWidth() const { return m_width; }
    int getHeight() const { return m_height; }
    const std::vector<std::uint8_t>& getPixels() const;
    /// What the graphics side can take in place of the pixels, or "".
    const std::string& getEtc1() const { return m_etc1; }
    /// A second picture whose brightness is this one's opacity: ETC1 has none, so "NAME.pkm" may bring "NAME_alpha.pkm".
    Image* getAlpha() const { return m_alpha; }
    static std::string alphaPathOf(const std::string& path);
    /// As PNG, whatever the name ends in.
    bool saveToFile(const std::string& path) const;

private:
    friend class Texture;
    Image(int width, int height, std::vector<std::uint8_t> pixels) : m_width(width), m_height(height), m_pixels(std::move(pixels)) {}
    int m_width = 0, m_height = 0;
    mutable std::vector<std::uint8_t> m_pixels;  // of ETC1 only once somebody asks
    std::string m_etc1;
    Ref<Image> m_alpha;
};

/// A picture on the graphics side. Loaded there at its first use in a drawing, so it can be made without a context.
class Texture : public Object {
public:
    /// What a worker still decodes; null when that fails.
    using Coming = std::shared_future<Ref<Image>>;

    static Texture* createWithImage(Image* image);
    /// Transparent, to be drawn into.
    static Texture* createEmpty(int width, int height);
    ~Texture() override;
    int getPixelsWide() const { return m_width; }
    int getPixelsHigh() const { return m_height; }
    Size getContentSize() const { return {static_cast<float>(m_width), static_cast<float>(m_height)}; }
    const std::string& getKey() const { return m_key; }
    /// Smooth when scaled (the default) or crisp.
    void setSmooth(bool smooth);
    void setRepeat(bool repeat);
    /// Writes over a part of the picture that the texture was made from: premultiplied RGBA, rows from the top. For pages
    /// that fill up while the game runs.
    void write(int x, int y, int width, int height, const std::uint8_t* rgba);
    /// A second picture whose brightness is this one's opacity.
    void setAlphaTexture(Texture* alpha) { m_alpha = alpha; }
    Texture* getAlphaTexture() const { return m_alpha; }
    /// The number on the graphics side; loads the pixels there when need be, and waits for those that are still decoded.
    unsigned getName();
    /// Whether `getName` has nothing to wait for.
    bool isDecoded() const;
    /// The drawing context is gone, and with it every number: pictures are loaded there again at their next use.
    static void contextLost();
    /// Frees what destroyed textures held there. They may die on any thread, but only the drawing one may free it.
    static void deleteForgotten();

private:
    friend class TextureCache;
    Texture(int width, int height) : m_width(width), m_height(height) {}
    void load();
    void loadWritten();
    std::string m_key;
    Ref<Image> m_image;  // let go after loading when the file can be read again
    Coming m_coming;     // in place of the image
    Ref<Texture> m_alpha;
    int m_width, m_height;
    int m_writtenFrom = 0, m_writtenTo = 0;  // rows that the graphics side lacks
    unsigned m_name = 0, m_context = 0;
    bool m_fromFile = false, m_loaded = false, m_smooth = true, m_repeat = false, m_parametersChanged = true;
};

/// Textures by path or key.
class TextureCache {
public:
    static TextureCache* shared();
    /// Null, with one error line, when the file is missing or damaged. A worker decodes a large picture, which is not drawn
    /// until then; damage that only shows there leaves it transparent.
    Texture* addImage(const std::string& path);
    /// Reads and decodes on a worker; `done` runs on the main thread, at once when the texture is there already,
    /// and with null when the file cannot be read.
    void addImageAsync(const std::string& path, std::function<void(Texture*)> done);
    Texture* addImage(Image* image, const std::string& key);
    Texture* textureForKey(const std::string& key) const;
    void removeTextureForKey(const std::string& key);
    void removeAllTextures();
    /// After a lost context: everything is loaded again at its next use.
    void reloadAllTextures();
    /// A white picture of 2 × 2 pixels.
    Texture* whiteTexture();

private:
    Texture* addFile(const std::string& path, Image* image);
    Texture* addLarge(const std::string& path, Size size, const Texture::Coming& image);
    std::map<std::string, Ref<Texture>> m_textures;
    struct Request;
    std::map<std::string, std::weak_ptr<Request>> m_requests;
};

/// A named part of a texture. Its empty rim may be cut off: the offset leads from the middle of the original to that of
/// the rest, y upwards. It may be stored turned clockwise, while its rectangle keeps the upright size.
class SpriteFrame : public Object {
public:
    static SpriteFrame* create(Texture* texture, Rect pixels);
    static SpriteFrame* create(Texture* texture, Rect pixels, bool rotated, Point offset, Size originalSize);
    /// Null, with one error line, for a missing or damaged file.
    static SpriteFrame* createWithFile(const std::string& path);
    Texture* getTexture() const { return m_texture; }
    Rect getRect() const { return m_rect; }
    bool isRotated() const { return m_rotated; }
    Point getOffset() const { return m_offset; }
    Size getOriginalSize() const { return m_originalSize; }
    const std::string& getName() const { return m_name; }
    void setName(const std::string& name) { m_name = name; }

private:
    Ref<Texture> m_texture;
    Rect m_rect;
    Point m_offset;
    Size m_originalSize;
    std::string m_name;
    bool m_rotated = false;
};

/// Finds frames by name across all sheets.
///
/// Screens load and release sheets without balance, so a release only marks a sheet: frames in use stay, and
/// asking for a frame of a known sheet loads it again.
class FrameCache {
public:
    static FrameCache* shared();
    /// A sheet's property list; its texture stands beside it. False, with one error line, when damaged.
    bool addSheet(const std::string& plist);
    /// Decodes the texture on a worker, then calls `done` on the main thread; at once for a loaded sheet, and
    /// also, after the error line, for an unreadable one.
    void addSheetAsync(const std::string& plist, std::function<void(bool loaded)> done);
    bool isSheetLoaded(const std::string& plist) const;
    void releaseSheet(const std::string& plist);
    /// Lets go of released sheets whose frames nobody uses.
    void removeUnused();
    void removeAll();
    void addFrame(SpriteFrame* frame, const std::string& name);
    void removeFrame(const std::string& name);
    /// Null for a name that no known sheet holds.
    SpriteFrame* frameByName(const std::string& name);
    /// A white 2 × 2 picture, for those who must not meet null.
    SpriteFrame* whiteFrame();

private:
    FrameCache();
    ~FrameCache();
    struct State;
    std::unique_ptr<State> m_state;
};

}
