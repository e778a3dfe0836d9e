#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class GeneralInfo;

/// Base class of the cells for one side of a battle. Unused in the game.
class BattleSideCell : public ReportCell {
public:
    virtual void cellTouch(Touch* touch);

protected:
    bool load(const std::string& layoutName, Dictionary* player, const Array* generals, MailInfo* mail);
    void bindLayout(LayoutBinder& layout) override;
    bool isMonster() const { return m_player->boolForKey("monster"); }
    void showHead(float side);

    Ref<Dictionary> m_player;
    Ref<MailInfo> m_mail;
    bool m_isAttacker = false;
    CCSafeObject<Node> m_picNode, m_posBG;
    CCSafeObject<CCLabelZD> m_posText;
};

/// A player, or the guards that a player attacked. Unused in the game.
class PlayerInfoCell : public BattleSideCell {
public:
    static PlayerInfoCell* create(Dictionary* player, const Array* generals, MailInfo* mail) {
        return initialised(new PlayerInfoCell, player, generals, mail);
    }
    bool init(Dictionary* player, const Array* generals, MailInfo* mail);
    void cellTouch(Touch* touch) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    std::string name() const;
    void showPlayer();
    void showGuards(const std::string& npcId);
    void addShowTeamInfo();
    void playHeadClick();

    CCSafeObject<Label> m_nameText;
    CCSafeObject<CCLabelZD> m_powerText, m_killText, m_killNumText, m_loseText, m_loseNumText, m_woundedText, m_woundedNumText;
    CCSafeObject<CCLabelZD> m_surplusText, m_surplusNumText, m_trapLossTxt, m_trapLossNum, m_bossPos, m_bossDesc;
    CCSafeObject<Node> m_playerNode, m_bossNode, m_bossPic, m_expBar, m_iconBtn;
};

/// The monsters that attacked in a siege, or the player who defended against them. Unused in the game.
class MonsterInfoCell : public BattleSideCell {
public:
    static MonsterInfoCell* create(Dictionary* player, const Array* generals, MailInfo* mail) {
        return initialised(new MonsterInfoCell, player, generals, mail);
    }
    bool init(Dictionary* player, const Array* generals, MailInfo* mail);
    /// Returns how far the background extends below the cell's origin.
    float getOverhang() const { return m_bg->getContentSize().height - getContentSize().height; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void frameMonster();
    void showAttacker();
    void showDefender();
    void showFigure(int column, const char* captionId, const std::string& value);

    CCSafeObject<Label> m_title;
    CCSafeObject<CCLabelZD> m_txtTip;
    std::vector<CCSafeObject<CCLabelZD>> m_captions, m_values;
    CCSafeObject<Node> m_bg;
};

/// A bonus that was active in a battle. Unused in the game.
struct BattleReportWarEffect {
    std::string name;
    float value = 0;
    int show = 0;  // 0 if `value` is a percentage, another number if it is absolute
    int mailOrder = 0;
};

/// The list of one side's bonuses. Unused in the game.
class PlayerEffectCell : public ReportCell {
public:
    static PlayerEffectCell* create(const std::vector<BattleReportWarEffect>& effects) {
        return initialised(new PlayerEffectCell, effects);
    }
    bool init(const std::vector<BattleReportWarEffect>& effects);

private:
    void bindLayout(LayoutBinder& layout) override;
    /// Adds a line, and returns the y coordinate of the next one.
    float createContent(const std::string& left, const std::string& right, float y);

    CCSafeObject<Node> m_sprBG, m_sprTitleBG, m_nodeList;
    CCSafeObject<CCLabelZD> m_nameText;
};

/// A general's results in a battle. Unused in the game.
class GeneralInfoCell : public ReportCell {
public:
    static GeneralInfoCell* create(const GeneralInfo* general, const Dictionary* deeds, bool hidesStrength) {
        return initialised(new GeneralInfoCell, general, deeds, hidesStrength);
    }
    bool init(const GeneralInfo* general, const Dictionary* deeds, bool hidesStrength);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_headContainer, m_forceNode;
    CCSafeObject<CCLabelZD> m_nameText, m_lvText, m_expText, m_killText, m_killNumText;
    CCSafeObject<CCLabelZD> m_loseText, m_loseNumText, m_surplusText, m_surplusNumText;
};

/// A reward's icon and amount. Unused in the game.
class ReportNormalRewardCell : public Node {
public:
    static constexpr int withoutPlus = 2;

    static ReportNormalRewardCell* create(int type, int amount, int item, int mode);
};

}
