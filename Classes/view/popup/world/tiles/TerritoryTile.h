#pragma once

#include <string>

#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct WorldCityInfo;

/// Base class of the menus for an alliance's fortress, turret and mine. Unused in the game.
class TerritoryBuildingTile : public NewBaseTileInfo {
public:
    explicit TerritoryBuildingTile(const WorldCityInfo& tile) : NewBaseTileInfo(tile, true) {}
    bool init() override;
    void onExit() override;
    void update(float seconds) override;
    Node* getFavoriteView() override;
    virtual int getState() const = 0;

protected:
    enum Status { Building = 0, Standing = 1, Damaged = 3, Destroyed = 6 };

    using NewBaseTileInfo::init;
    int status() const;
    bool isOwn() const;
    bool hasMarchHere() const;
    /// Adds the buttons other than the information button.
    virtual void offerActions();
    void offerHostileActions();
    void onClickButton(Object* sender, ControlEvent event) override;

    std::string m_name;

private:
    void requestDetail();
    void onDetailCallback(Object* answer);
    void takeTerritory(const Dictionary* territory);
    void updateView();
    void rally();

    bool m_isWaiting = false;
    int m_maxSoldier = 0, m_alreadySoldier = 0;
};

/// Menu for an alliance's fortress. Unused in the game.
class TerritoryTile : public TerritoryBuildingTile {
public:
    using TerritoryBuildingTile::TerritoryBuildingTile;
    int getState() const override;

private:
    void offerActions() override;
};

/// Menu for an alliance's turret. Unused in the game.
class TerritoryTowerTile : public TerritoryBuildingTile {
public:
    using TerritoryBuildingTile::TerritoryBuildingTile;
    int getState() const override;
};

/// Menu for an alliance's mine. Unused in the game.
class TerritoryResourceTile : public TerritoryBuildingTile {
public:
    using TerritoryBuildingTile::TerritoryBuildingTile;
    int getState() const override;

private:
    void offerActions() override;
    void onClickButton(Object* sender, ControlEvent event) override;
};

}
