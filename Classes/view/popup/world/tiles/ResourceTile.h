#pragma once

#include <string>

#include "Classes/net/RequestInterval.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct WorldCityInfo;

/// Menu for a resource field. While soldiers gather, it counts down the remaining amount.
class ResourceTile : public NewBaseTileInfo {
public:
    enum Occupant { Nobody, Player, Ally, Stranger };

    using NewBaseTileInfo::NewBaseTileInfo;
    static ResourceTile* create(WorldCityInfo& tile) { return initialised(new ResourceTile(tile, false)); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    Node* getFavoriteView() override;
    /// Returns the button that starts gathering, for the tutorial to highlight.
    Node* getNodeByType(const std::string&) const { return findButton(ButtonOccupy); }
    Occupant getState() const;

private:
    using NewBaseTileInfo::init;
    void requestDetail();
    void onDetailCallback(Object* answer);
    void forgetGatherers();
    /// Returns the field's amount, including what is being gathered; 0 until the server has sent the field's details.
    int knownAmount() const;
    /// Returns the gathered amount, limited by what the soldiers can carry and what the field holds.
    int gathered() const;
    void showAmount();
    void updateView();
    void onClickButton(Object* sender, ControlEvent event) override;
    /// Requests the details once more, and then opens the gatherer's profile. The player waits for the answer.
    void openProfileWithDetails();
    void gather();
    void explain();

    std::string m_gathererUid;
    Occupant m_occupant = Nobody;
    bool m_isAsking = false, m_hasDetails = false;
    RequestInterval m_interval;
};

}
