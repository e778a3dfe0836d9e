#pragma once

#include <string>

#include "Classes/net/QuestionPause.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct WorldCityInfo;

/// The ring over a resource field; it counts down what is left while soldiers gather.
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
    /// The tutorial points at the button that gathers.
    Node* getNodeByType(const std::string&) const { return findButton(ButtonOccupy); }
    Occupant getState() const;

private:
    using NewBaseTileInfo::init;
    void requestDetail();
    void onDetailCallback(Object* answer);
    void forgetGatherers();
    /// 0 until the server has told it. The record keeps its last amount, by which a march is filled.
    int knownAmount() const;
    /// No more than the soldiers carry and the field holds.
    int gathered() const;
    void showAmount();
    void updateView();
    void onClickButton(Object* sender, ControlEvent event) override;
    void gather();
    void explain();

    std::string m_gathererUid;
    Occupant m_occupant = Nobody;
    bool m_isAsking = false, m_hasDetails = false;
    QuestionPause m_pause;
};

}
