#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/device/Files.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"

namespace engine {

namespace {

/// Reads and decodes pictures one after another beside the main thread.
class Worker {
public:
    using Done = std::function<void(Ref<Image>)>;

    static Worker& shared() {
        Files::shared();  // used until the worker has ended
        static Worker worker;
        return worker;
    }

    void add(const std::string& path, Done done) {
        std::lock_guard<std::mutex> lock(m_mutex);
        m_jobs.push_back({path, std::move(done)});
        m_changed.notify_one();
    }

private:
    struct Job {
        std::string path;
        Done done;
    };

    Worker() : m_thread([this] { run(); }) {}
    ~Worker() {
        {
            std::lock_guard<std::mutex> lock(m_mutex);
            m_ended = true;
            m_changed.notify_one();
        }
        m_thread.join();
    }

    void run() {
        std::unique_lock<std::mutex> lock(m_mutex);
        for (;;) {
            m_changed.wait(lock, [this] { return m_ended || !m_jobs.empty(); });
            if (m_ended) return;
            Job job = std::move(m_jobs.front());
            m_jobs.pop_front();
            lock.unlock();
            Ref<Image> image = Image::load(job.path);
            // moved on, so that what the caller holds is let go on the main thread
            Director::getInstance()->performOnMainThread([image, done = std::move(job.done)] { done(image); });
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<Job> m_jobs;
    bool m_ended = false;
    std::thread m_thread;
};

}

TextureCache* TextureCache::shared() {
    static auto* cache = new TextureCache;
    return cache;
}

Texture* TextureCache::addImage(const std::string& path) {
    if (Texture* known = textureForKey(path)) return known;
    return addFile(path, Image::load(path));
}

void TextureCache::addImageAsync(const std::string& path, std::function<void(Texture*)> done) {
    if (Texture* known = textureForKey(path)) {
        done(known);
        return;
    }
    // weak, since a fresh start drops the work for the main thread, and the request with it
    if (const auto request = m_requests[path].lock()) {
        request->push_back(std::move(done));
        return;
    }
    auto request = std::make_shared<Callers>(1, std::move(done));
    m_requests[path] = request;
    Worker::shared().add(path, [this, path, request = std::move(request)](const Ref<Image>& image) {
        m_requests.erase(path);
        // somebody may have needed it at once meanwhile
        Texture* known = textureForKey(path);
        const Ref<Texture> texture = known ? known : addFile(path, image);
        for (const auto& caller : *request) caller(texture);
    });
}

Texture* TextureCache::addFile(const std::string& path, Image* image) {
    Texture* texture = addImage(image, path);
    if (texture) texture->m_fromFile = true;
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

void TextureCache::removeUnusedTextures() {
    for (auto it = m_textures.begin(); it != m_textures.end();) it = it->second->retainCount() == 1 ? m_textures.erase(it) : std::next(it);
}

void TextureCache::removeAllTextures() { m_textures.clear(); }

void TextureCache::reloadAllTextures() { Texture::contextLost(); }

Texture* TextureCache::whiteTexture() {
    static const std::string key = "white";
    if (Texture* known = textureForKey(key)) return known;
    return addImage(Image::createWithPixels(2, 2, std::vector<std::uint8_t>(16, 255)), key);
}

}
