#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// The heading of a section, and the panel behind the whole section. The position of the node is the top left corner of both.
class TitleCell : public Node, public LayoutOwner {
public:
    static TitleCell* create(const std::string& title, const std::string& subtitle) { return initialised(new TitleCell, title, subtitle); }
    bool init(const std::string& title, const std::string& subtitle);
    void setBGHeight(float contentHeight);
    float getBGHeight() const { return m_bg->getContentSize().height; }
    void hideBG() { m_bg->setVisible(false); }
    void hideTitleBG() { m_titleBg->setVisible(false); }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_bg, m_titleBg;
    CCSafeObject<CCLabelZD> m_title1, m_title2;
};

/// One type of soldier in a march.
class EnemyDetectArmyCell : public TableViewCell, public LayoutOwner {
public:
    static EnemyDetectArmyCell* create(const std::string& armyId, int count, bool isRough) {
        return initialised(new EnemyDetectArmyCell, armyId, count, isRough);
    }
    bool init(const std::string& armyId, int count, bool isRough);
    void setData(const std::string& armyId, int count, bool isRough);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameText, m_lvText, m_nunText;
    CCSafeObject<Node> m_headPicNode;
};

/// One participant of a march, with its soldiers: the leader, a rally member or a group of monsters.
///
/// The keys of `entry` are "name", "asn" (the alliance's abbreviation), "level", "total_num" and "soldier".
class ArmyInfoCell : public Node, public LayoutOwner {
public:
    /// `factor` is the relative error of the displayed numbers; ignored if the watchtower knows the exact ones.
    static ArmyInfoCell* create(Dictionary* entry, int buildingId, bool several, bool isSiege, bool isFirst, float factor) {
        return initialised(new ArmyInfoCell, entry, buildingId, several, isSiege, isFirst, factor);
    }
    bool init(const Dictionary* entry, int buildingId, bool several, bool isSiege, bool isFirst, float factor);
    float getH() const { return m_height; }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    bool isRough() const { return m_factor != 0; }
    int estimate(int count) const { return static_cast<int>(count + count * static_cast<double>(m_factor)); }
    void showHeader(const Dictionary* entry, bool isFirst);
    void addSoldiers(const Array* soldiers);

    float m_height = 0, m_factor = 0;
    CCSafeObject<CCLabelZD> m_armyNameText, m_armyLevelText, m_armyNum;
    CCSafeObject<NineSlice> m_titleHeiTiao, m_contentbg, m_decoration;
};

/// The attacker's portrait. The game uses `PlayerHead` instead.
class MarchInfoCell : public Node {
public:
    bool init(const Dictionary* march);

private:
    using Node::init;
};

/// Cell for one skill of the attacker. Unused in the game.
class AbilityCell : public Node {
public:
    bool init(const std::string& id);

private:
    using Node::init;
};

/// Cell for one research of the attacker. Unused in the game.
class ScienceInfoCell : public AbilityCell {
public:
    bool init(const std::string& id, int level);
};

}
