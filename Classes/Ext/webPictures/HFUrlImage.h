#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace engine {
class HttpClient;
class HttpResponse;
}

namespace game {

/// A picture that is downloaded.
class HFUrlImage : public Object {
public:
    enum LoadStat { NotStarted = 0, Loading = 1, Loaded = 2, Failed = 3 };
    static HFUrlImage* create();
    /// The callback gets this object when the download has ended, well or not; null without an address.
    void startLoadImageAsync(const std::string& url, Callback* done);
    const std::string& getImageUrl() const { return m_url; }
    LoadStat getImageLoadStat() const { return m_state; }
    Image* getImage() const { return m_image; }
    /// The picture's file as it came.
    const std::string& getBytes() const { return m_bytes; }
    /// Whether the file's header tells of a picture in a size that a head or an icon needs. Players upload these, and an
    /// absurd one would take all memory of whoever sees it.
    static bool isFit(const std::string& bytes);
    /// Null until the picture is there.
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

/// Keeps downloaded pictures as files for three days, and downloads each only once however many ask.
class HFUrlImageCache : public Object {
public:
    static HFUrlImageCache* shared();
    /// The callback gets the file's path as text, at once for a fresh file, or null when the download failed.
    void loadImageAsync(const std::string& url, Callback* done);
    /// The target is not called; the download goes on and fills the cache.
    void cancelImageLoad(const std::string& url, const Object* target);
    static std::string getCachePath(const std::string& url);
    /// Null when nothing is being downloaded from there.
    HFUrlImage* getLoader(const std::string& url) const;

private:
    HFUrlImageCache();
    static bool isFresh(const std::string& path);
    void imageLoadCompletedCallback(Object* image);

    std::map<std::string, CCSafeObject<HFUrlImage>> m_loaders;
    std::multimap<std::string, CCSafeObject<Callback>> m_waiting;
};

}
