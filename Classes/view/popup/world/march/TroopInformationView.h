#pragma once

#include <string>
#include <utility>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"

namespace game {

class CCLabelZD;
class RowList;
struct MarchDetailInfo;

/// The leader of a march, shown above the soldiers.
class TroopGeneralCell : public Node, public LayoutOwner {
public:
    static TroopGeneralCell* create(const MarchDetailInfo& march, bool showsFlag) {
        return initialised(new TroopGeneralCell, march, showsFlag);
    }
    bool init(const MarchDetailInfo& march, bool showsFlag);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt0, m_numTxt1, m_levelTTF;
    CCSafeObject<Node> m_iconNode, m_genenalFlag;
};

/// One type of soldier in a march.
class TroopArmyCell : public Node, public LayoutOwner {
public:
    static TroopArmyCell* create(const std::string& name, const std::string& count, const std::string& armyId) {
        return initialised(new TroopArmyCell, name, count, armyId);
    }
    bool init(const std::string& name, const std::string& count, const std::string& armyId);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt, m_levelTTF;
    CCSafeObject<Node> m_iconNode;
};

/// The soldiers of one march, or of all marches that occupy the throne.
class TroopInformationView : public BaseTileInfo {
public:
    using BaseTileInfo::BaseTileInfo;
    static TroopInformationView* create(const std::string& uuid, bool isThrone);
    bool init(const std::string& uuid, bool isThrone);
    void askServer() override;

private:
    using BaseTileInfo::init;
    void bindLayout(LayoutBinder& layout) override;
    void sendRequest(const std::string& uuid, bool isThrone);
    void onRequestCallback(Object* marches);
    /// Requests the data again when the number of soldiers or the state of the march has changed.
    void countSoldiers(float);
    /// Lists the soldiers of these marches; false if there are none.
    bool initTroopInfo(const std::vector<Dictionary*>& marches);

    std::string m_uuid;
    bool m_isThrone = false;
    /// The number of soldiers and the state of the march at the last request.
    std::pair<int, int> m_seen{0, -1};
    CCSafeObject<RowList> m_list;
    CCSafeObject<Node> m_infoNode;
    CCSafeObject<CCLabelZD> m_info0, m_info1, m_info2;
};

}
