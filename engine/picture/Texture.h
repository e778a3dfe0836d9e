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

/// Image in memory: premultiplied RGBA, rows from the top.
class Image : public Object {
public:
    /// Decodes PNG, JPEG, WebP, ETC1 or compressed PVR, recognised by content. Returns null and logs one error if the image is missing,
    /// damaged, or has more than 8,192 pixels on a side.
    static Image* createWithFile(const std::string& path);
    static Image* createWithData(const std::string& bytes, const std::string& name = "memory");
    /// Creates an image from its pixels. Returns null if their number does not match the size.
    static Image* createWithPixels(int width, int height, std::vector<std::uint8_t> premultipliedRgba);
    /// `load` does the same as `createWithFile`, and `decode` the same as `createWithData`. Worker threads may call `load` and `decode`,
    /// but not the other two.
    static Ref<Image> load(const std::string& path);
    static Ref<Image> decode(const std::string& bytes, const std::string& name);
    /// These functions are the two steps of `load(path)`: `read` reads the file, and `load` decodes its contents. `read` returns "" and
    /// logs an error if the file cannot be read.
    static std::string read(const std::string& path);
    static Ref<Image> load(const std::string& path, const std::string& bytes);
    /// Returns the size of a PNG image that takes long to decode and seems to be complete; (0, 0) for any other image.
    static Size sizeOfLarge(const std::string& bytes);
    int getWidth() const { return m_width; }
    int getHeight() const { return m_height; }
    const std::vector<std::uint8_t>& getPixels() const;
    /// Returns the ETC1 blocks, which a GPU may accept instead of the pixels; "" for other formats.
    const std::string& getEtc1() const { return m_etc1; }
    /// Returns a second image whose brightness is the opacity of this one, or null. ETC1 has no opacity, so a file "NAME.pkm" may come with
    /// "NAME_alpha.pkm".
    Image* getAlpha() const { return m_alpha; }
    static std::string alphaPathOf(const std::string& path);
    /// Writes a PNG file, whatever the ending of the name.
    bool saveToFile(const std::string& path) const;

private:
    friend class Texture;
    Image(int width, int height, std::vector<std::uint8_t> pixels) : m_width(width), m_height(height), m_pixels(std::move(pixels)) {}
    int m_width = 0, m_height = 0;
    mutable std::vector<std::uint8_t> m_pixels;  // decoded from ETC1 only when requested
    std::string m_etc1;
    Ref<Image> m_alpha;
};

/// Image on the GPU. The upload happens when the texture is first drawn, so a texture can be created without an OpenGL context.
class Texture : public Object {
public:
    /// Image that a worker thread is still decoding. The result is null if the image is damaged.
    using Coming = std::shared_future<Ref<Image>>;

    static Texture* createWithImage(Image* image);
    /// Creates a transparent texture to draw into.
    static Texture* createEmpty(int width, int height);
    ~Texture() override;
    int getPixelsWide() const { return m_width; }
    int getPixelsHigh() const { return m_height; }
    Size getContentSize() const { return {static_cast<float>(m_width), static_cast<float>(m_height)}; }
    const std::string& getKey() const { return m_key; }
    /// Sets how the texture is scaled: interpolated if `smooth`, which is the default, otherwise with sharp pixels.
    void setSmooth(bool smooth);
    void setRepeat(bool repeat);
    /// Overwrites a part of the image with premultiplied RGBA pixels, rows from the top. Works only for textures that were created from
    /// an `Image`, not for those that `TextureCache` loads from a file.
    void write(int x, int y, int width, int height, const std::uint8_t* rgba);
    /// Sets a second texture whose brightness is the opacity of this one.
    void setAlphaTexture(Texture* alpha) { m_alpha = alpha; }
    Texture* getAlphaTexture() const { return m_alpha; }
    /// Returns the OpenGL name. Uploads the image if necessary, and waits for an image that is still being decoded.
    unsigned getName();
    /// Returns whether no worker thread is still decoding the image.
    bool isDecoded() const;
    /// Must be called when the OpenGL context was lost. Every texture is then uploaded again when it is next drawn.
    static void contextLost();
    /// Frees the OpenGL textures of destroyed objects. A texture may be destroyed on any thread, but only the main thread may use OpenGL.
    static void deleteForgotten();

private:
    friend class TextureCache;
    Texture(int width, int height) : m_width(width), m_height(height) {}
    void load();
    void loadWritten();
    std::string m_key;
    Ref<Image> m_image;  // released after the upload if the file can be read again
    Coming m_coming;     // set instead of `m_image` while the image is being decoded
    Ref<Texture> m_alpha;
    int m_width, m_height;
    int m_writtenFrom = 0, m_writtenTo = 0;  // written rows that are not uploaded yet
    unsigned m_name = 0, m_context = 0;
    bool m_fromFile = false, m_loaded = false, m_smooth = true, m_repeat = false, m_parametersChanged = true;
};

/// Cache of textures by path or key.
class TextureCache {
public:
    static TextureCache* shared();
    /// Returns the texture of an image file. Returns null and logs one error if the file is missing or damaged. A large PNG image is
    /// decoded later: until then the texture is not drawn, and if the image turns out to be damaged, the texture stays transparent.
    Texture* addImage(const std::string& path);
    /// Loads a texture on a worker thread. `done` runs on the main thread, with null if the file cannot be read. If the texture is cached,
    /// `done` runs at once.
    void addImageAsync(const std::string& path, std::function<void(Texture*)> done);
    Texture* addImage(Image* image, const std::string& key);
    Texture* textureForKey(const std::string& key) const;
    void removeTextureForKey(const std::string& key);
    void removeAllTextures();
    /// Lets every texture be uploaded again when it is next drawn, after the OpenGL context was lost.
    void reloadAllTextures();
    /// Returns a white texture of 2 × 2 pixels.
    Texture* whiteTexture();

private:
    Texture* addFile(const std::string& path, Image* image);
    Texture* addLarge(const std::string& path, Size size, const Texture::Coming& image);
    std::map<std::string, Ref<Texture>> m_textures;
    struct Request;
    std::map<std::string, std::weak_ptr<Request>> m_requests;
};

/// Named part of a texture. If the empty border of the original image was cut off, the offset leads from the centre of the original to the
/// centre of the rest, y upwards. A frame may be stored rotated clockwise; its rectangle then still has the upright size.
class SpriteFrame : public Object {
public:
    static SpriteFrame* create(Texture* texture, Rect pixels);
    static SpriteFrame* create(Texture* texture, Rect pixels, bool rotated, Point offset, Size originalSize);
    /// Returns null if `TextureCache::addImage` does.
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
/// A screen may release a sheet that another screen still uses. A release therefore only marks the sheet: frames in use stay, and
/// requesting a frame of a known sheet loads the sheet again.
class FrameCache {
public:
    static FrameCache* shared();
    /// Loads a sheet by its property list; the texture is in the same folder. Returns false and logs one error on failure.
    bool addSheet(const std::string& plist);
    /// Like `addSheet`, but does not wait for the texture. `done` runs on the main thread, possibly within this call.
    void addSheetAsync(const std::string& plist, std::function<void(bool loaded)> done);
    bool isSheetLoaded(const std::string& plist) const;
    void releaseSheet(const std::string& plist);
    /// Frees the textures and frames of released sheets that are not in use.
    void removeUnused();
    void removeAll();
    void addFrame(SpriteFrame* frame, const std::string& name);
    void removeFrame(const std::string& name);
    /// Returns null if there is no such frame.
    SpriteFrame* frameByName(const std::string& name);
    /// Returns a white frame of 2 × 2 pixels, for callers that cannot handle null.
    SpriteFrame* whiteFrame();

private:
    FrameCache();
    ~FrameCache();
    struct State;
    std::unique_ptr<State> m_state;
};

}
