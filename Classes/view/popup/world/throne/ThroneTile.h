#pragma once

#include <string>

#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct WorldCityInfo;

/// Menu for the throne. Its buttons depend on the state of the war for the throne and on the player's side.
class ThroneTile : public NewBaseTileInfo {
public:
    explicit ThroneTile(const WorldCityInfo& tile) : NewBaseTileInfo(tile, true) {}
    static ThroneTile* create(WorldCityInfo& tile) { return initialised(new ThroneTile(tile)); }
    bool init() override;
    virtual std::string getShowText() const;
    virtual int getOwnerFlag() const { return getShowText().empty() ? 0 : 1; }
    virtual bool isSelfBuild() const;

protected:
    Node* getFavoriteView() override;
    /// Also returns true if the player's side or, in the player's own kingdom, the state of the war has changed: with the old buttons,
    /// soldiers sent as reinforcements would attack.
    bool hasChanged() const override;
    using NewBaseTileInfo::init;
    virtual void setPeaceTimeButtons();
    virtual void setNotOpenTimeButtons();
    virtual void setDefenderWarTimeButtons();
    virtual void setAttackerWarTimeButtons();
    virtual void onInfoClick(Object* sender, ControlEvent event);
    virtual void onClickKing(Object* sender, ControlEvent event);
    virtual void onClickOccupy(Object* sender, ControlEvent event);
    virtual void onClickRally(Object* sender, ControlEvent event);
    virtual void onTroopClick(Object* sender, ControlEvent event);
    virtual void onClickScout(Object* sender, ControlEvent event);
    virtual void onClickSurpport(Object* sender, ControlEvent event);

private:
    void chooseButtons();
    /// If the player has no alliance, shows this hint, closes the menu and returns false.
    bool requireAlliance(const char* textId);

    bool m_wasOurs = false;
    int m_warState = 0;
};

/// Menu for a trebuchet beside the throne. Unused in the game.
class TrebuchetTile : public ThroneTile {
public:
    using ThroneTile::ThroneTile;
    std::string getShowText() const override;
    bool isSelfBuild() const override;

private:
    void setPeaceTimeButtons() override;
};

}
