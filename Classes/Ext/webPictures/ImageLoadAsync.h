#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Sprite sheet that is being loaded into the frame cache, with a callback for the end.
class ImageLoadAsync : public Object {
public:
    void setSuccessCallback(Callback* callback) { m_callback = callback; }
    Callback* getSuccessCallback() const { return m_callback; }
    void setPlistPath(const std::string& path) { m_plistPath = path; }
    const std::string& getPlistPath() const { return m_plistPath; }

    /// Called when the sheet has been loaded or could not be read. Runs the callback.
    void addImageCallback() {
        if (const Ref<Callback> callback = std::exchange(m_callback, nullptr)) callback->execute();
    }

private:
    Ref<Callback> m_callback;
    std::string m_plistPath;
};

}
