#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

class AffairInfo;

/// Controller of affairs: small tasks from the server, on one panel for the player and one for the player's alliance. The game stores them
/// but does not show them. Their times are in local time.
class AffairsController : public Object {
public:
    enum Panel { OwnPanel = 1, AlliancePanel = 2 };
    /// Affairs by uid.
    using Affairs = std::map<std::string, Ref<AffairInfo>>;

    static AffairsController* getInstance();
    ~AffairsController() override;

    static int getPanelTypeByAffairType(int type) { return type == 1 || type == 2 ? OwnPanel : AlliancePanel; }
    Affairs& getAffairListByType(int panel) { return m_panels[panel != OwnPanel]; }

    /// Adds an affair, or replaces the one with the same uid.
    void addAffairs(const Dictionary* affair);
    void addAffairs(const Array* affairs);
    void removeAffair(const std::string& uid);
    void removeAllAffairs(int panel);
    /// Removes the affairs that have not been started.
    void removeUnDoAffairs(int panel);
    /// Like `removeUnDoAffairs`, but keeps the types that cannot be renewed for gold.
    void removeAffairsWhenUseGold(int panel);
    void quitLeague();

    // Cool-downs
    void refreshAffairRewardTime(const std::string& uid, std::int64_t time);
    /// Sets the end time of all started affairs of the panel.
    void changeCDTime(std::int64_t time, int panel);
    bool canDealAffairs(int panel);
    /// Speeds up a queue with an item. Returns false if no request was sent.
    bool costCD(int key, const std::string& itemId);

    /// Sets when the panel is refreshed next. `time` is in the server's time; 0 for none.
    void setRefreshTime(std::int64_t time, int panel);
    std::int64_t getRefreshTime(int panel) const { return m_refreshTimes[panel != OwnPanel]; }
    /// Sets the number of people in the city. When it reaches `peopleMax`, a special affair appears.
    void setPeople(int people);
    int getPeoPle() const { return m_people; }

    static constexpr int peopleMax = 100;
    /// The reward of the special affair that appears at `peopleMax`.
    std::string reward;

private:
    AffairsController();

    Affairs m_panels[2];
    std::int64_t m_refreshTimes[2] = {};
    int m_people = 0;
};

}
