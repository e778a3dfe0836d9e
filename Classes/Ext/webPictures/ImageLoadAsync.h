#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A sprite sheet that is being loaded, with a callback that runs when the loading ends.
class ImageLoadAsync : public Object {
public:
    void setSuccessCallback(Callback* callback) { m_callback = callback; }
    Callback* getSuccessCallback() const { return m_callback; }
    void setPlistPath(const std::string& path) { m_plistPath = path; }
    const std::string& getPlistPath() const { return m_plistPath; }

    /// Runs the callback. Called when the sheet has been loaded or could not be read.
    void addImageCallback() {
        if (const Ref<Callback> callback = std::exchange(m_callback, nullptr)) callback->execute();
    }

private:
    Ref<Callback> m_callback;
    std::string m_plistPath;
};

}
