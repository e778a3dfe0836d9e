#pragma once

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Short message that names the kingdom to which the world map is changing.
class ChangeServerCover : public PopupBaseView {
public:
    /// Creates the message; returns null if the kingdom is not in the list of kingdoms.
    static ChangeServerCover* create(int serverId);
    bool init(int serverId);

private:
    using PopupBaseView::init;
    void onTimeOut(float);
};

}
