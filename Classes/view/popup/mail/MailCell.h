/*
 * Declares the inbox row, which builds on MailRow: a mail and its table go in through create,
 * refreshView fills the row, and the overrides for touch, opening and deletion carry out what the
 * player does with it.
 */
#pragma once

#include "Classes/view/popup/mail/MailRow.h"

namespace game {

class HFHeadImgNode;

/// A row of the inbox.
class MailCell : public MailRow {
public:
    static MailCell* create(MailInfo* mail, TableView* table);
    // Only passes its arguments on to initRow of the base class. The method is needed under this
    // name and with these two arguments because init of MailRow is made private below.
    bool init(MailInfo* mail, TableView* table) { return initRow(mail, table); }
    bool ccTouchBegan(Touch* touch) override;
    void showReadPopUp() override;

private:
    using MailRow::init;
    MailCell();
    void bindLayout(LayoutBinder& layout) override;
    void onDeleteMailCommand() override;
    void deleteMailByOp() override;

    void refreshView() override;
    void showSender();
    void refreshStatus();
    void addRewardIcon();
    void addPicFlag();
    void showReadState();

    // Functions that show the summary of one type of mail
    void showBattle();
    void showMonsterFight();
    void showGathering();
    void showDelivery();
    void showScouting();
    void showOccupation();
    void showNotice();
    bool showKindAlone();
    void showLastMessage();
    Sprite* createSmallPicture(int type, int value, float left) const;

    CCSafeObject<Sprite> m_monsterKillSpr;
    CCSafeObject<NineSlice> m_bgSide9Spr, m_bgSide9Spr_Read;
    CCSafeObject<HFHeadImgNode> m_headImgNode;
};

}
