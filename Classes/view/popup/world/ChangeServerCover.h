#pragma once

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Shows for a moment which kingdom the world map is changing to.
class ChangeServerCover : public PopupBaseView {
public:
    /// Null for a kingdom that is not on the list.
    static ChangeServerCover* create(int serverId);
    bool init(int serverId);

private:
    using PopupBaseView::init;
    void onTimeOut(float);
};

}
