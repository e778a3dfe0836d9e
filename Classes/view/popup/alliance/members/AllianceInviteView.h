#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The reason for choosing a player.
struct PickPurpose {
    enum Mode { Invite = 0, Office = 1, KingsPresent = 2, MailRecipient = 3, GiftPack = 4 };

    int officeId = 0, mode = Invite;
    /// `giftId` is the id of the king's present or of the gift pack. `giftNameId` is the text id of the present's name.
    std::string giftId, giftNameId;
};

/// Page to choose a player, who then gets an invitation to the alliance, an office, a gift or a mail.
class AllianceInviteView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static AllianceInviteView* create(int officeId, int mode, const std::string& giftId, const std::string& giftNameId);
    bool init(const PickPurpose& purpose);
    void onEnter() override;
    void askServer() override;

    /// The page that opens when the player goes back: 0 for the previous page, 1 for the advertised offer, 2 for the gold store.
    int getBackTo() const { return m_backTo; }
    void setBackTo(int panel);

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return static_cast<unsigned>(m_players.size() + 1) / 2 + 1; }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 2; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {290, 140}; }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    std::string caption() const;
    std::string emptyListText() const;
    bool isKingsChoice() const { return m_purpose.officeId || m_purpose.mode == PickPurpose::KingsPresent; }
    bool isGift() const { return m_purpose.mode == PickPurpose::MailRecipient || m_purpose.mode == PickPurpose::GiftPack; }

    void onSearchClick(Object* sender, ControlEvent event);
    void onInviteClick(Object* sender, ControlEvent event);
    void offerRecruitmentNotice(Object* = nullptr);
    void sendRecruitmentNotice();

    void loadFirst();
    void callMore();
    void requestPage(int page, bool inWholeKingdom);
    void updateData(Object* answer, int page);
    void getAllianceMemberData(Object* answer);
    void append(const Array* list);
    void removeOneData(Object* uid);
    void refresh(Object* = nullptr);
    void fitGround();

    PickPurpose m_purpose;
    std::vector<AllianceInfoMember> m_players;
    std::string m_searchKey;
    int m_backTo = 0;
    bool m_isLoaded = false, m_isLastPage = false;
    CCSafeObject<EditBox> m_searchBox;
    CCSafeObject<CCMultiColTableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_infoList, m_mainQuestBg, m_searchNode, m_waitNode;
    CCSafeObject<CCLabelZD> m_titleTxt, m_tipTxt, m_goldTxt;
    CCSafeObject<Button> onInviteBtn;
};

/// Tile for a player who can be chosen.
class AllianceUserCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceUserCell* create(const PickPurpose& purpose);
    bool init(const PickPurpose& purpose);
    void setData(const AllianceInfoMember& player);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTap();

    PickPurpose m_purpose;
    AllianceInfoMember m_player;

    // Nodes from the layout
    CCSafeObject<Node> m_headIcon, m_clickNode1;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerTxt;
};

}
