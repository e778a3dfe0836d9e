#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

class AffairInfo;

/// The small tasks that the server deals to the player, in two panels: his own, and those of his alliance.
/// Their times are local times, as the records have them.
class AffairsController : public Object {
public:
    enum Panel { OwnPanel = 1, AlliancePanel = 2 };
    /// By uid.
    using Affairs = std::map<std::string, Ref<AffairInfo>>;

    static AffairsController* getInstance();
    ~AffairsController() override;

    static int getPanelTypeByAffairType(int type) { return type == 1 || type == 2 ? OwnPanel : AlliancePanel; }
    Affairs& getAffairListByType(int panel) { return m_panels[panel != OwnPanel]; }

    /// An affair with the same uid is replaced.
    void addAffairs(const Dictionary* affair);
    void addAffairs(const Array* affairs);
    void removeAffair(const std::string& uid);
    void removeAllAffairs(int panel);
    /// Those that have not been taken on.
    void removeUnDoAffairs(int panel);
    /// The same, but the kinds that gold does not renew stay.
    void removeAffairsWhenUseGold(int panel);
    void quitLeague();

    // Cool-downs
    void refreshAffairRewardTime(const std::string& uid, std::int64_t time);
    /// For all affairs of the panel that have been taken on.
    void changeCDTime(std::int64_t time, int panel);
    bool canDealAffairs(int panel);
    /// Speeds up the queue with this key by an item; false when nothing was sent.
    bool costCD(int key, const std::string& itemId);

    /// From the server's time; 0 is none.
    void setRefreshTime(std::int64_t time, int panel);
    std::int64_t getRefreshTime(int panel) const { return m_refreshTimes[panel != OwnPanel]; }
    /// A full count brings an affair of its own.
    void setPeople(int people);
    int getPeoPle() const { return m_people; }

    static constexpr int peopleMax = 100;
    /// Of the affair that a full count of people brings.
    std::string reward;

private:
    AffairsController();

    Affairs m_panels[2];
    std::int64_t m_refreshTimes[2] = {};
    int m_people = 0;
};

}
