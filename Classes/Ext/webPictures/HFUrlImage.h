#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace engine {
class HttpClient;
class HttpResponse;
}

namespace game {

/// Downloads one image from the web.
class HFUrlImage : public Object {
public:
    enum LoadStat { NotStarted = 0, Loading = 1, Loaded = 2, Failed = 3 };
    static HFUrlImage* create();
    /// Starts the download. `done` receives this object when the download has succeeded or failed. If `url` is empty, `done` receives null.
    void startLoadImageAsync(const std::string& url, Callback* done);
    const std::string& getImageUrl() const { return m_url; }
    LoadStat getImageLoadStat() const { return m_state; }
    Image* getImage() const { return m_image; }
    /// Returns the contents of the downloaded image file.
    const std::string& getBytes() const { return m_bytes; }
    /// Returns true if these bytes are an image whose sides are at most 1024 pixels long. Players upload these images, and a huge one could
    /// use up all memory of the devices that show it.
    static bool isFit(const std::string& bytes);
    /// Returns the image as a texture, or null if the download has not succeeded.
    Texture* getTexture();

private:
    void onLoadCompleted(HttpClient* client, HttpResponse* response);
    void finish(Image* image);

    CCSafeObject<Callback> m_done;
    CCSafeObject<Image> m_image;
    CCSafeObject<Texture> m_texture;
    std::string m_url, m_bytes;
    LoadStat m_state = NotStarted;
};

/// Downloads images and stores them in files. A file is used for three days, then the image is downloaded again. If several objects request
/// the same image at the same time, it is downloaded only once.
class HFUrlImageCache : public Object {
public:
    static HFUrlImageCache* shared();
    /// Downloads the image, unless its file is already in the cache. In both cases, `done` receives the path of the file as a `String`. If
    /// the download fails, `done` receives null.
    void loadImageAsync(const std::string& url, Callback* done);
    /// Cancels the target's request for this image. The download continues and fills the cache.
    void cancelImageLoad(const std::string& url, const Object* target);
    static std::string getCachePath(const std::string& url);
    /// Returns the running download from this address, or null if there is none.
    HFUrlImage* getLoader(const std::string& url) const;

private:
    HFUrlImageCache();
    static bool isFresh(const std::string& path);
    void imageLoadCompletedCallback(Object* image);

    std::map<std::string, CCSafeObject<HFUrlImage>> m_loaders;
    std::multimap<std::string, CCSafeObject<Callback>> m_waiting;
};

}
