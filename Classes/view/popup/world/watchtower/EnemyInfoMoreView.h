#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class EnemyInfo;

/// A line of text with a small marker. Unused in the game.
class EnemyMsgCell : public Node {
public:
    static EnemyMsgCell* create(int kind, const std::string& text, int enemyIndex);
};

/// An icon with a caption. Unused in the game.
class ItemMsgCell : public Node, public LayoutOwner {
public:
    static constexpr int skillKind = 11;
    static ItemMsgCell* create(const std::string& icon, const std::string& text, int kind, int enemyIndex) {
        return initialised(new ItemMsgCell, icon, text, kind, enemyIndex);
    }
    bool init(const std::string& icon, const std::string& text, int kind, int enemyIndex);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickBtn(Object* sender, ControlEvent event);

    std::string m_abilityId;
    Ref<Dictionary> m_attacker;
    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_msgLabel;
};

/// A bar with a name and a value. Unused in the game.
class ItemMsgCell2 : public Node {
public:
    static ItemMsgCell2* create(const std::string& name, const std::string& value, int kind, int enemyIndex);
};

/// The heading of a list. Unused in the game.
class ResUpTitleCell : public Node, public LayoutOwner {
public:
    static ResUpTitleCell* create(const std::string& text) { return initialised(new ResUpTitleCell, text); }
    bool init(const std::string& text);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_titleLabel;
};

/// Details of one march, as a list of lines. The game opens `NewEnemyInfoMoreView` instead.
class EnemyInfoMoreView : public LayoutPopup {
public:
    static EnemyInfoMoreView* create(int enemyIndex, int buildingId) { return initialised(new EnemyInfoMoreView, enemyIndex, buildingId); }
    bool init(int enemyIndex, int buildingId);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void updateInfo();
    std::vector<Node*> makeRows(const EnemyInfo& enemy) const;
    Node* makeSkills(const EnemyInfo& enemy) const;

    int m_enemyIndex = 0;
    CCSafeObject<Node> m_infoList, m_buildBG;
};

}
