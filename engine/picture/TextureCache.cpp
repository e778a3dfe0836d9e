#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/device/Files.h"
#include "engine/picture/ForeignPicture.h"
#include "engine/run/Director.h"
#include "engine/run/Errands.h"

namespace engine {

namespace {

/// Worker threads that read and decode images.
class Workers {
public:
    using Done = std::function<void(Ref<Image>)>;

    // The workers are never destroyed, so that the process can end without waiting for an image.
    static Workers& shared() {
        static auto* workers = new Workers;
        return *workers;
    }

    /// Queues an image for decoding. If `bytes` is empty, the worker thread also reads the file.
    Texture::Coming add(const std::string& path, std::string bytes, Done done) {
        std::lock_guard<std::mutex> lock(m_mutex);
        m_jobs.push_back({errands::begin(), path, std::move(bytes), std::move(done), {}});
        m_changed.notify_one();
        return m_jobs.back().image.get_future();
    }
    /// Moves an image to the front of the queue, because it is needed now. A path may be queued twice if its texture was freed and
    /// requested again; the latest job counts.
    void hurry(const std::string& path) {
        std::lock_guard<std::mutex> lock(m_mutex);
        const auto job = std::find_if(m_jobs.rbegin(), m_jobs.rend(), [&](const Job& each) { return each.path == path; });
        if (job != m_jobs.rend()) std::rotate(m_jobs.begin(), std::prev(job.base()), job.base());
    }

private:
    struct Job {
        errands::Errand errand;  // must be the first member: it is destroyed last, and only then does the work count as finished
        std::string path, bytes;
        Done done;
        std::promise<Ref<Image>> image;
    };

    Workers() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; ++i) m_threads.emplace_back([this] { run(); });
    }

    void run() {
        std::unique_lock<std::mutex> lock(m_mutex);
        for (;;) {
            m_changed.wait(lock, [this] { return !m_jobs.empty(); });
            Job job = std::move(m_jobs.front());
            m_jobs.pop_front();
            lock.unlock();
            Ref<Image> image = job.bytes.empty() ? Image::load(job.path) : Image::load(job.path, job.bytes);
            job.image.set_value(image);
            // Move the handler, so that the objects that it holds are released on the main thread.
            if (job.done) Director::getInstance()->performOnMainThread([image, done = std::move(job.done)] { done(image); });
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<Job> m_jobs;
    std::vector<std::thread> m_threads;
};

}

void foreignPicture::decode(const std::string& bytes, const std::string& name, std::function<void(const Ref<Image>&)> done) {
    Workers::shared().add(name, bytes, std::move(done));
}

struct TextureCache::Request {
    std::vector<std::function<void(Texture*)>> callers;
    Texture::Coming image;
};

TextureCache* TextureCache::shared() {
    static auto* cache = new TextureCache;
    return cache;
}

Texture* TextureCache::addImage(const std::string& path) {
    if (Texture* known = textureForKey(path)) return known;
    const auto found = m_requests.find(path);
    const auto request = found == m_requests.end() ? nullptr : found->second.lock();
    std::string bytes;
    bool isWhole = false;
    // Of a large file, read only the beginning, which contains the image's size, and the end, which shows whether the file is complete.
    // Reading all of it could take a whole frame's time.
    const Size size = Files::shared()->glance(path, bytes, isWhole) ? Image::sizeOfLarge(bytes) : Size();
    if (!isWhole) bytes.clear();
    // While nothing is drawn, leave a large image undecoded: `Texture` reads the file when it is first drawn.
    if (size.width > 0 && !request && !Director::getInstance()->isDrawingEnabled()) return addLarge(path, size, {});
    if (size.width == 0 && !request) return addFile(path, bytes.empty() ? Image::load(path) : Image::load(path, bytes));
    const Texture::Coming image = request ? request->image : Workers::shared().add(path, std::move(bytes), nullptr);
    Workers::shared().hurry(path);
    return size.width == 0 ? addFile(path, image.get()) : addLarge(path, size, image);
}

void TextureCache::addImageAsync(const std::string& path, std::function<void(Texture*)> done) {
    if (Texture* known = textureForKey(path)) {
        done(known);
        return;
    }
    // Join a request for the same image that is still running. `m_requests` holds weak pointers, because a restart of the game discards
    // running requests without removing their entries.
    if (const auto request = m_requests[path].lock()) {
        request->callers.push_back(std::move(done));
        return;
    }
    auto request = std::make_shared<Request>();
    request->callers.push_back(std::move(done));
    m_requests[path] = request;
    request->image = Workers::shared().add(path, "", [this, path, request](const Ref<Image>& image) {
        m_requests.erase(path);
        // `addImage` may have loaded the texture while the worker thread decoded the image.
        Texture* known = textureForKey(path);
        const Ref<Texture> texture = known ? known : addFile(path, image);
        for (const auto& caller : request->callers) caller(texture);
    });
}

Texture* TextureCache::addLarge(const std::string& path, Size size, const Texture::Coming& image) {
    Texture* texture = Texture::createEmpty(static_cast<int>(size.width), static_cast<int>(size.height));
    texture->m_key = path;
    texture->m_fromFile = true;
    texture->m_coming = image;
    m_textures[path] = texture;
    return texture;
}

Texture* TextureCache::addFile(const std::string& path, Image* image) {
    Texture* texture = addImage(image, path);
    if (!texture) return nullptr;
    texture->m_fromFile = true;
    if (Texture* alpha = texture->m_alpha) {
        alpha->m_key = Image::alphaPathOf(path);
        alpha->m_fromFile = true;
    }
    return texture;
}

Texture* TextureCache::addImage(Image* image, const std::string& key) {
    Texture* texture = Texture::createWithImage(image);
    if (!texture) return nullptr;
    texture->m_key = key;
    m_textures[key] = texture;
    return texture;
}

Texture* TextureCache::textureForKey(const std::string& key) const {
    const auto found = m_textures.find(key);
    return found == m_textures.end() ? nullptr : found->second.get();
}

void TextureCache::removeTextureForKey(const std::string& key) { m_textures.erase(key); }

void TextureCache::removeAllTextures() { m_textures.clear(); }

void TextureCache::reloadAllTextures() { Texture::contextLost(); }

Texture* TextureCache::whiteTexture() {
    static const std::string key = "white";
    if (Texture* known = textureForKey(key)) return known;
    return addImage(Image::createWithPixels(2, 2, std::vector<std::uint8_t>(16, 255)), key);
}

}
