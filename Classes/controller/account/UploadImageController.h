#pragma once

#include "Classes/engine.h"

namespace game {

/// Head pictures that players upload.
class UploadImageController : public Object {
public:
    static UploadImageController* shared();
    /// 0: switched off, as after log-in. Then no uploaded picture is loaded.
    int getUploadImageFlag() const { return m_flag; }
    void setUploadImageFlag(int flag) { m_flag = flag; }

private:
    int m_flag = 0;
};

}
