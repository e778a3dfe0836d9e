#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One sheet on its way into the frame cache, and who waits for it.
class ImageLoadAsync : public Object {
public:
    void setSuccessCallback(Callback* callback) { m_callback = callback; }
    Callback* getSuccessCallback() const { return m_callback; }
    void setPlistPath(const std::string& path) { m_plistPath = path; }
    const std::string& getPlistPath() const { return m_plistPath; }

    /// The cache has taken the frames, or has given the sheet up.
    void addImageCallback() {
        if (const Ref<Callback> callback = std::exchange(m_callback, nullptr)) callback->execute();
    }

private:
    Ref<Callback> m_callback;
    std::string m_plistPath;
};

}
