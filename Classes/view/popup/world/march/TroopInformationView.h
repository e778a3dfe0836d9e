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

/// The leader of a march, above his soldiers.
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

/// One kind of the soldiers of a march.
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

/// The soldiers of one march, or of all who hold the throne.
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
    /// Asks again when some of the march have fallen.
    void countSoldiers(float);
    void initTroopInfo(const std::vector<Dictionary*>& marches);

    std::string m_uuid;
    bool m_isThrone = false;
    /// The march's soldiers and state.
    std::pair<int, int> m_seen{0, -1};
    CCSafeObject<RowList> m_list;
    CCSafeObject<Node> m_infoNode;
    CCSafeObject<CCLabelZD> m_info0, m_info1, m_info2;
};

}
