#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ArmyInfo;
class CCLabelZD;

/// Content of the troops overview: soldiers or traps.
enum TroopsMode { TROOPS_SOLDIERS = 0, TROOPS_TRAPS = 1 };

/// Returns the types of soldier or trap that the player has, at home or on a march, sorted by id. `mode` is a `TroopsMode`.
std::vector<ArmyInfo*> ownedKinds(int mode);

/// The totals of the army, beside the lord's portrait.
class TroopMoreInfoCell : public Node, public LayoutOwner {
public:
    static TroopMoreInfoCell* create(int, const std::string&);
    bool init() override;
    void updateDetail();

private:
    void bindLayout(LayoutBinder& layout) override;
    void addPortrait();

    CCSafeObject<Node> m_headPicNode;
    CCSafeObject<CCLabelZD> m_title;
    std::vector<CCSafeObject<CCLabelZD>> m_captions, m_numbers;
};

/// Cell for one type of soldier or trap: its image, and the number of units at home.
class TroopTmpInfoCellNew : public Node, public LayoutOwner {
public:
    static TroopTmpInfoCellNew* create(const std::string& id, int mode);
    bool init(const std::string& id, int mode);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onDetailClick(Object* sender, ControlEvent event);

    ArmyInfo* m_kind = nullptr;
    CCSafeObject<Node> m_picHead;
    CCSafeObject<CCLabelZD> m_num;
};

/// Row with all types of one category that the player has, such as cavalry. `arm` is the category.
class TroopTotalTmpInfoCellNew : public Node, public LayoutOwner {
public:
    static TroopTotalTmpInfoCellNew* create(const std::string& arm, int mode);
    bool init(const std::string& arm, int mode);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_listNode;
};

}
