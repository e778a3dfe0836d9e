/*
 * Downloads images and stores them in files named after the MD5 digest of their address.
 * `loadImageAsync` answers at once if a fresh file exists; otherwise, it queues the callback and
 * starts one `HFUrlImage` per address. That object downloads the bytes, checks their size, decodes
 * them and reports success or failure through `finish`. The cache then writes the file and answers
 * the waiting callbacks with its path, or with null.
 */
#include "Classes/Ext/webPictures/HFUrlImage.h"

#include <sys/stat.h>

#include "Classes/Ext/MD5.h"
#include "Classes/app/shell/CCDevice.h"
#include "engine/device/Files.h"
#include "engine/device/HttpClient.h"
#include "engine/picture/ForeignPicture.h"

namespace game {

namespace {
constexpr long keptSeconds = 3 * 24 * 3600;
constexpr float largestSide = 1024;
/// In bytes. Even an image of 1024 x 1024 pixels that cannot be compressed is smaller.
constexpr std::size_t largestFile = 5u << 20;

std::string fileNamed(const std::string& digest) {
    std::string folder = CCDevice::getSDcardPath();
    if (folder.empty()) folder = Files::shared()->getWritablePath();
    if (folder.back() != '/') folder += '/';
    return folder + "cache_" + digest;
}

void answer(Callback* callback, Object* result) {
    callback->setObject(result);
    callback->execute();
}
}

// `HFUrlImage`, which downloads one image

HFUrlImage* HFUrlImage::create() {
    auto* image = new HFUrlImage;
    image->autorelease();
    return image;
}

void HFUrlImage::startLoadImageAsync(const std::string& url, Callback* done) {
    if (url.empty()) {
        if (done) answer(done, nullptr);
        return;
    }
    m_url = url;
    m_done = done;
    m_state = Loading;
    Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setRequestType(HttpRequest::Type::Get);
    request->setUrl(url);
    request->setLargestResponse(largestFile);
    request->setResponseCallback(this, &HFUrlImage::onLoadCompleted);
    HttpClient::getInstance()->send(request);
}

void HFUrlImage::onLoadCompleted(HttpClient*, HttpResponse* response) {
    if (response->isSucceed()) m_bytes = response->getResponseData();
    // The size is checked first, so an image with longer sides is never passed to `decode`. The
    // captured reference keeps this object alive while decoding runs.
    if (isFit(m_bytes)) return foreignPicture::decode(m_bytes, m_url, [self = Ref(this)](const Ref<Image>& image) { self->finish(image); });
    if (response->isSucceed()) log::warning("image not shown, because it is too large or not an image: %s", m_url.c_str());
    finish(nullptr);
}

bool HFUrlImage::isFit(const std::string& bytes) {
    const Size size = foreignPicture::sizeOf(bytes);
    // A width of 0 means that the bytes are not a readable image. 1024 x 600 passes, but 1025 x 10
    // does not.
    return size.width > 0 && std::max(size.width, size.height) <= largestSide;
}

void HFUrlImage::finish(Image* image) {
    m_image = image;
    m_state = m_image ? Loaded : Failed;
    // `m_done` is emptied before the call, so the callback runs only once per download and may
    // start another one on this object.
    if (Ref<Callback> done = std::exchange(m_done, nullptr)) answer(done, this);
}

Texture* HFUrlImage::getTexture() {
    // The texture is created on first use and then kept. The cache needs only the bytes and never
    // asks for it.
    if (!m_texture && m_image) m_texture = Texture::createWithImage(m_image);
    return m_texture;
}

// `HFUrlImageCache`, which stores the downloaded images in files

HFUrlImageCache* HFUrlImageCache::shared() {
    static Ref<HFUrlImageCache> instance = adopt(new HFUrlImageCache);
    return instance;
}

/// Deletes the temporary files of images that an earlier run has not completely saved. Other applications may use the same folder, so only
/// files with the names of this cache are deleted.
HFUrlImageCache::HFUrlImageCache() {
    std::string anyDigest;
    // An MD5 digest has 32 hexadecimal digits, so the pattern has one group for each digit.
    for (int sign = 0; sign < 32; ++sign) anyDigest += "[0-9a-f]";
    Files::shared()->removeDrafts(fileNamed(anyDigest));
}

std::string HFUrlImageCache::getCachePath(const std::string& url) { return fileNamed(MD5(url).toString()); }

bool HFUrlImageCache::isFresh(const std::string& path) {
    struct stat file {};
    // A missing file is not fresh. The limit is 259200 seconds, and a file of exactly that age is
    // still used.
    if (stat(path.c_str(), &file) != 0 || clock::seconds() - file.st_mtime > keptSeconds) return false;
    // If the texture is already in memory, the file need not be read. Otherwise its contents are
    // checked, and an unsuitable file is downloaded again.
    return TextureCache::shared()->textureForKey(path) || HFUrlImage::isFit(Files::shared()->getString(path));
}

HFUrlImage* HFUrlImageCache::getLoader(const std::string& url) const {
    auto found = m_loaders.find(url);
    return found == m_loaders.end() ? nullptr : found->second.get();
}

void HFUrlImageCache::loadImageAsync(const std::string& url, Callback* done) {
    if (!done) return;
    std::string path = getCachePath(url);
    if (url.empty()) {
        done->execute();
    } else if (isFresh(path)) {
        // The callback runs before this function returns, so callers must store their state first,
        // as `HFHeadImgNode::request` does with its address.
        answer(done, String::create(path));
    } else {
        m_waiting.emplace(url, done);
        // The callback is already queued, so it is answered together with the others when the
        // running download ends.
        if (getLoader(url)) return;
        HFUrlImage* loader = HFUrlImage::create();
        // `create` returns an autoreleased object, so this entry holds it during the download. It
        // also lets later requests find it.
        m_loaders[url] = loader;
        loader->startLoadImageAsync(url, Callback::create(this, &HFUrlImageCache::imageLoadCompletedCallback));
    }
}

void HFUrlImageCache::imageLoadCompletedCallback(Object* object) {
    // This reference keeps the image alive after its entry in `m_loaders` is erased.
    Ref<HFUrlImage> image = dynamic_cast<HFUrlImage*>(object);
    if (!image) return;
    std::string url = image->getImageUrl(), path = getCachePath(url);
    // Stores the bytes as they were downloaded. If writing fails, the callbacks receive null, as
    // after a failed download.
    bool saved = image->getImage() && Files::shared()->write(path, image->getBytes());
    // Erased before the callbacks run, so that a new request from one of them starts a download
    // instead of waiting for this finished one.
    m_loaders.erase(url);
    // Remove the callbacks from `m_waiting` before calling them, because they may request the same image again.
    std::vector<Ref<Callback>> waiting;
    auto range = m_waiting.equal_range(url);
    for (auto entry = range.first; entry != range.second; ++entry) waiting.push_back(entry->second);
    m_waiting.erase(range.first, range.second);
    for (Callback* callback : waiting) answer(callback, saved ? String::create(path) : nullptr);
}

void HFUrlImageCache::cancelImageLoad(const std::string& url, const Object* target) {
    auto range = m_waiting.equal_range(url);
    // Removes at most one callback. A target that has requested the same address twice still
    // receives one answer.
    auto found = std::find_if(range.first, range.second, [target](const auto& entry) { return entry.second->getCallTarget() == target; });
    if (found != range.second) m_waiting.erase(found);
}

}
