#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class GeneralInfo;

/// One line of the statistics, for a type of troop. Unused in the game.
class DetailBattleCellCCB : public ReportCell {
public:
    static DetailBattleCellCCB* create(const std::string& name, const std::string& count, const std::string& lost, const std::string& kills,
                                       const std::string& wounded, const std::string& headPicture, const std::string& levelPicture);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt, m_lostTxt, m_killTxt, m_hurtTxt;
    CCSafeObject<Node> m_levelSprNode, m_picHead;
};

/// A row of the statistics. Unused in the game.
class MailPlayerCell : public TableViewCell, public LayoutOwner {
public:
    /// The kinds of rows. A row's data contains its kind under the key "type".
    enum Kind { Columns = -1, AttackersTitle, AttackingArmy, DefendersTitle, DefendingArmy, ClosingNote };

    static MailPlayerCell* create(const Dictionary* row) { return initialised(new MailPlayerCell, row); }
    bool init(const Dictionary* row);
    void setData(const Dictionary* row);
    static float heightOf(const Dictionary* row);

private:
    void bindLayout(LayoutBinder& layout) override;
    void showArmy(const Dictionary* row);

    CCSafeObject<Label> m_playerNameTxt;
    CCSafeObject<CCLabelZD> m_titleText, m_numTxt, m_lostTxt, m_killTxt, m_hurtTxt, m_tipTitleText, m_endTxt;
    CCSafeObject<Node> m_cellNode, m_cellTitleNode, m_listNode, m_titleNode, m_tipNode, m_endNode, m_kuangBG, m_bg, m_dftFlag, m_atkFlag;
};

/// A general's portrait. Unused in the game.
class GeneralItemCell : public Node {
public:
    static GeneralItemCell* create(const GeneralInfo* general, int kills);

private:
    void handleAsyRes();

    std::string m_generalId;
};

/// Dialog with a battle's statistics for each army and type of troop. The game opens `MailFightDetailView` instead.
class MailBattleDetailView : public LayoutPopup, public TableViewDataSource {
public:
    static MailBattleDetailView* create(const MailInfo* mail) { return initialised(new MailBattleDetailView, mail); }
    bool init(const MailInfo* mail);

    long numberOfCellsInTableView(TableView*) override { return m_rows->count(); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void generateData(const MailInfo& mail);
    Dictionary* addArmy(int kind, const Dictionary* player, Array* troops, Array* generalKills);

    const Ref<Array> m_rows = Array::create();
    CCSafeObject<Node> m_infoContainer, m_btnClose;
    CCSafeObject<CCLabelZD> m_upTitle;
};

}
