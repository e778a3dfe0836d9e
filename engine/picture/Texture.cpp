/*
 * Keeps images on the GPU and uploads them as late as possible. Creating a texture, changing its
 * settings and `write` only change fields; `getName` then does the outstanding work in a fixed
 * order: whole image, written rows, parameters. A texture remembers the context of its upload, and
 * a mismatch with `s_context` makes `getName` upload it again. Destructors only queue OpenGL
 * names, which `deleteForgotten` frees later on the main thread.
 */
#include "engine/picture/Texture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <chrono>
#include <cstring>
#include <mutex>

#include "engine/device/Log.h"

namespace engine {

namespace {

// Id of the current OpenGL context. A texture that was uploaded in an earlier context must be uploaded again.
unsigned s_context = 1;

// The mutex also covers the change of `s_context`, so a destructor cannot queue a name of a
// context that is just being given up.
struct Forgotten {
    std::mutex mutex;
    std::vector<unsigned> names;
};

// The list is never destroyed, so textures that are destroyed while the program exits can still
// use it.
Forgotten& forgotten() {
    static auto* list = new Forgotten;
    return *list;
}

// Gives 512 for 300, 256 for 256, and 1 for anything below 2.
int powerOfTwo(int least) {
    int size = 1;
    while (size < least) size *= 2;
    return size;
}

/// Returns whether the GPU supports ETC1, which needs an eighth of the memory of RGBA.
bool takesEtc1() {
    // The result is null if no context is current.
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    return extensions && std::strstr(extensions, "GL_OES_compressed_ETC1_RGB8_texture");
}

/// Returns the pixels of an image in another size. Pixels are copied, not mixed, which keeps repeating patterns sharp.
std::vector<std::uint8_t> resized(const Image& image, int width, int height) {
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    auto* to = reinterpret_cast<std::uint32_t*>(pixels.data());
    const auto* from = reinterpret_cast<const std::uint32_t*>(image.getPixels().data());
    // The divisions round down, so the source stays inside the image: from 300 to 512 columns,
    // column 511 reads 511 * 300 / 512 = 299.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) *to++ = from[y * image.getHeight() / height * image.getWidth() + x * image.getWidth() / width];
    return pixels;
}

}

// Calls itself for the opacity image and ends at null. `m_fromFile` stays false, so the image is
// kept after the upload and can be uploaded again in a new context.
Texture* Texture::createWithImage(Image* image) {
    if (!image) return nullptr;
    auto* texture = new Texture(image->getWidth(), image->getHeight());
    texture->m_image = image;
    texture->m_alpha = createWithImage(image->getAlpha());
    texture->autorelease();
    return texture;
}

Texture* Texture::createEmpty(int width, int height) {
    auto* texture = new Texture(std::max(1, width), std::max(1, height));
    texture->autorelease();
    return texture;
}

Texture::~Texture() {
    if (!m_name) return;
    std::lock_guard<std::mutex> lock(forgotten().mutex);
    // A name from a lost context must be dropped, because the new context may have given the same
    // number to another texture.
    if (m_context == s_context) forgotten().names.push_back(m_name);
}

void Texture::contextLost() {
    std::lock_guard<std::mutex> lock(forgotten().mutex);
    forgotten().names.clear();
    ++s_context;
}

void Texture::deleteForgotten() {
    std::lock_guard<std::mutex> lock(forgotten().mutex);
    if (forgotten().names.empty()) return;
    glDeleteTextures(static_cast<int>(forgotten().names.size()), forgotten().names.data());
    forgotten().names.clear();
}

void Texture::setSmooth(bool smooth) {
    // `|=` keeps an earlier change that has not been applied yet.
    m_parametersChanged |= smooth != m_smooth;
    m_smooth = smooth;
    if (m_alpha) m_alpha->setSmooth(smooth);
}

void Texture::setRepeat(bool repeat) {
    if (repeat == m_repeat) return;
    m_repeat = repeat;
    if (m_alpha) m_alpha->setRepeat(repeat);
    m_parametersChanged = true;
    // Only a texture whose sides are powers of two can repeat, so upload any other again in such a size.
    if (powerOfTwo(m_width) != m_width || powerOfTwo(m_height) != m_height) m_loaded = false;
}

// A rectangle that is partly outside is ignored, not clipped. The pixels are changed in the
// `Image` itself, so other holders of it see them too.
void Texture::write(int x, int y, int width, int height, const std::uint8_t* rgba) {
    if (!m_image || !m_image->getEtc1().empty() || x < 0 || y < 0 || width < 1 || height < 1 || x + width > m_width ||
        y + height > m_height)
        return;
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    for (int i = 0; i < height; ++i) {
        const auto to = (static_cast<std::size_t>(y + i) * static_cast<std::size_t>(m_width) + static_cast<std::size_t>(x)) * 4;
        std::memcpy(m_image->m_pixels.data() + to, rgba + row * static_cast<std::size_t>(i), row);
    }
    // Two writes merge into one range: rows 10 to 20 and 30 to 40 become 10 to 40. An empty range
    // must not take part, or its start of 0 would always win.
    m_writtenFrom = m_writtenFrom < m_writtenTo ? std::min(m_writtenFrom, y) : y;
    m_writtenTo = std::max(m_writtenTo, y + height);
}

bool Texture::isDecoded() const { return !m_coming.valid() || m_coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

// Needs a current context. It binds the texture only when there is work to do, so callers must
// bind the name themselves.
unsigned Texture::getName() {
    if (!m_loaded || m_context != s_context) load();
    if (m_writtenFrom < m_writtenTo) loadWritten();
    if (!m_parametersChanged) return m_name;
    m_parametersChanged = false;
    glBindTexture(GL_TEXTURE_2D, m_name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, m_smooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, m_smooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, m_repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, m_repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    return m_name;
}

/// Uploads the rows that `write` has changed. Each row is uploaded in full width: a part of a row would first have to be copied.
void Texture::loadWritten() {
    const auto start = static_cast<std::size_t>(m_writtenFrom) * static_cast<std::size_t>(m_width) * 4;
    glBindTexture(GL_TEXTURE_2D, m_name);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_writtenFrom, m_width, m_writtenTo - m_writtenFrom, GL_RGBA, GL_UNSIGNED_BYTE,
                    m_image->getPixels().data() + start);
    m_writtenFrom = m_writtenTo = 0;
}

void Texture::load() {
    if (m_coming.valid()) {
        // Clears `m_coming` before waiting for the result, so the image is taken over only once.
        m_image = std::exchange(m_coming, {}).get();
        // False for a damaged image: the texture is then uploaded as transparent, and its file is
        // not read again after a context loss.
        m_fromFile = m_image;
    } else if (m_fromFile && !m_image) {
        m_image = Image::load(m_key);
    }
    int limit = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &limit);
    // Only the stored size changes, while `m_width` keeps the original: a repeating texture 300
    // wide is stored with 512 columns, or 256 if that is the limit.
    const int width = std::min(limit, m_repeat ? powerOfTwo(m_width) : m_width);
    const int height = std::min(limit, m_repeat ? powerOfTwo(m_height) : m_height);
    std::vector<std::uint8_t> changed;
    // The new elements are zero, which is transparent.
    if (!m_image)
        changed.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    else if (width != m_image->getWidth() || height != m_image->getHeight())
        changed = resized(*m_image, width, height);
    // A reload in the same context keeps the name.
    if (!m_name || m_context != s_context) glGenTextures(1, &m_name);
    glBindTexture(GL_TEXTURE_2D, m_name);
    // ETC1 blocks fit only the original size, so a resized image is uploaded as RGBA. Without an
    // image `changed` holds zeros, so an empty `changed` also means that `m_image` is set.
    const std::string* etc1 = changed.empty() && takesEtc1() ? &m_image->getEtc1() : nullptr;
    if (etc1 && !etc1->empty())
        glCompressedTexImage2D(GL_TEXTURE_2D, 0, GL_ETC1_RGB8_OES, width, height, 0, static_cast<int>(etc1->size()), etc1->data());
    else
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     changed.empty() ? m_image->getPixels().data() : changed.data());
    m_context = s_context;
    m_loaded = true;
    // The upload above already contained all written rows.
    m_writtenFrom = m_writtenTo = 0;
    // A new name starts with a filter that expects mipmaps, and none are uploaded, so `getName`
    // must set the parameters next.
    m_parametersChanged = true;
    if (m_fromFile) m_image = nullptr;
}

}
