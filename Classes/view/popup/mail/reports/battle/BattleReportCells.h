#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class GeneralInfo;

/// One side of a battle in `BattleReportMailPopUpView`, which hands it the taps.
class BattleSideCell : public ReportCell {
public:
    /// On the coordinates it leaves for their tile.
    virtual void cellTouch(Touch* touch);

protected:
    /// The generals tell the side; in a report without them, the player does.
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

/// A player, or the guards that he attacked, with the side's figures. A tap on the head opens his profile.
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

/// The monsters of a siege, or the player who stood against them.
class MonsterInfoCell : public BattleSideCell {
public:
    static MonsterInfoCell* create(Dictionary* player, const Array* generals, MailInfo* mail) {
        return initialised(new MonsterInfoCell, player, generals, mail);
    }
    bool init(Dictionary* player, const Array* generals, MailInfo* mail);
    /// How far its background reaches below its origin.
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

/// A bonus that was in force in a battle.
struct BattleReportWarEffect {
    std::string name;
    float value = 0;
    int show = 0;  // 0: a percentage
    int mailOrder = 0;
};

/// One side's bonuses, the first at the bottom.
class PlayerEffectCell : public ReportCell {
public:
    static PlayerEffectCell* create(const std::vector<BattleReportWarEffect>& effects) {
        return initialised(new PlayerEffectCell, effects);
    }
    bool init(const std::vector<BattleReportWarEffect>& effects);

private:
    void bindLayout(LayoutBinder& layout) override;
    /// Gives the y of the next line.
    float createContent(const std::string& left, const std::string& right, float y);

    CCSafeObject<Node> m_sprBG, m_sprTitleBG, m_nodeList;
    CCSafeObject<CCLabelZD> m_nameText;
};

/// What one general did in a battle.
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

/// A reward's icon and amount on a small plate around the origin.
class ReportNormalRewardCell : public Node {
public:
    static constexpr int withoutPlus = 2;

    static ReportNormalRewardCell* create(int type, int amount, int item, int mode);
};

}
