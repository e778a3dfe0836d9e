#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

/// A general who occupies a tile. Unused in the game.
class OccupyMailGeneralCell : public TableViewCell, public LayoutOwner {
public:
    static OccupyMailGeneralCell* create(const std::string& generalId, int troops, int color, int level);
    void setData(const std::string& generalId, int troops, int color, int level);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameText, m_lvText, m_numText;
    CCSafeObject<Node> m_headContainer;
};

/// Page for the report of troops that were to occupy a tile. The game opens `MailContentView` instead.
class OccupyMailPopUpView : public ReportView {
public:
    static OccupyMailPopUpView* create(MailInfo* mail) { return initialised(new OccupyMailPopUpView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addSections() override;
    void showPlayer();
    void showArmy();
    void showFailure();
    void onBtnPosClick(Object* sender, ControlEvent event);

    CCSafeObject<CCLabelZD> m_titleText, m_occupyText, m_playLv, m_failText, m_armsNun, m_armsName;
    CCSafeObject<Label> m_palyName;
    CCSafeObject<Node> m_moveNode, m_battlePicNode, m_playerNode, m_picHeadNode, m_failNode, m_listBG, m_kuangBG, m_armsListNode;
};

}
