#pragma once

#include <string>

#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct PlayerTileInfo;
struct WorldCityInfo;

/// Menu for a player's city or camp. Its buttons depend on the owner's relation to the player.
class PlayerTile : public NewBaseTileInfo {
public:
    using NewBaseTileInfo::NewBaseTileInfo;
    static PlayerTile* create(WorldCityInfo& tile);
    bool init() override;
    void onEnter() override;
    Node* getFavoriteView() override;
    bool isInProtect() const;
    bool isInResourceProtect() const;

private:
    using NewBaseTileInfo::init;
    const PlayerTileInfo& owner() const;
    void requestDetail();
    /// Returns whether the details that the button's action needs have arrived.
    bool isReadyFor(TileButtonState state) const;
    /// Requests the details once more, and then carries out the button's action. The player waits for the answer.
    void actWithDetails(TileButtonState state);
    void onDetailCallback(Object* answer);
    void refreshView(Object* = nullptr);
    void offerForAlly();
    void offerForStranger(bool withRally);
    bool isRallyOffered() const;

    void onClickButton(Object* sender, ControlEvent event) override;
    /// `act` and `rally` return whether the menu should close.
    bool act(TileButtonState state);
    bool rally();
    void scout();
    void attack();
    void reinforce();
    void viewTroopInfo();
    static void gotoOpenMarchDeploy(int index, bool isCamp);

    std::string m_ownerUid;
    bool m_hasDetails = false, m_isReinforced = false, m_isTooStrong = false;
};

}
