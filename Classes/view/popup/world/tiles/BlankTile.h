#pragma once

#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct WorldCityInfo;

/// Menu for empty land: set up a camp, move the city, or invite an alliance member to move there.
class BlankTile : public NewBaseTileInfo {
public:
    using NewBaseTileInfo::NewBaseTileInfo;
    static BlankTile* create(WorldCityInfo& tile) { return initialised(new BlankTile(tile, false)); }
    bool init() override;
    Node* getFavoriteView() override;
    bool canOccupy() const;
    void onClickPlace(Object* sender, ControlEvent event);

private:
    using NewBaseTileInfo::init;
    void setBtnState();
    void onClickOccupy(Object* sender, ControlEvent event);
    void onClickTeleport(Object* sender, ControlEvent event);
    void onClickInviteTeleport(Object* sender, ControlEvent event);
};

}
