/*
 * Declares a popup that lists applicants in a table, and the row that shows one of them. The popup
 * is its own data source: the table takes its row count straight from `m_applicants` and asks the
 * popup for its cells. A row is created from one applicant and declares only the player's id as
 * lasting data.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// List of the players who have applied to the player's alliance. The game uses `AllianceInfoMembersView` instead.
class AllianceApplyView : public LayoutPopup, public TableViewDataSource {
public:
    static AllianceApplyView* create(const std::string& allianceId, bool isOwnPage);
    bool init(const std::string& allianceId, bool isOwnPage);
    void onEnter() override;
    void askServer() override { load(); }

    const std::string& getAllianceId() const { return m_allianceId; }
    void setAllianceId(const std::string& id) { m_allianceId = id; }

    // The table and `m_applicants` have to stay in step, so a change to the vector needs a reload
    // of the table before it asks for rows again.
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_applicants.size()); }
    Size cellSizeForTable(TableView*) override { return {640, 148}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    // The unused parameter has a default, so `askServer` can call this directly while the
    // signature also fits a notification handler.
    void load(Object* = nullptr);
    void refresh(Object* = nullptr);

    std::string m_allianceId;
    bool m_isOwnPage = false;
    std::vector<AllianceInfoMember> m_applicants;
    CCSafeObject<TableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_listContainer;
    CCSafeObject<CCLabelZD> m_tip;
};

/// Row of `AllianceApplyView` for one applicant.
class AllianceApplyCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceApplyCell* create(const AllianceInfoMember& applicant);
    bool init(const AllianceInfoMember& applicant);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    using Answer = void (*)(const std::string& userId, const std::string& mailId, const std::string& allianceId, const Outcome& outcome);
    // `send` is a plain function pointer and can't capture anything, so the ids and the outcome
    // have to reach it as arguments.
    void answer(Answer send);
    void onManageBtnClick(Object* sender, ControlEvent event);
    void onMailClick(Object* sender, ControlEvent event);

    std::string m_uid;

    // Nodes from the layout
    CCSafeObject<Node> m_iconPlaceHolder;
    CCSafeObject<CCLabelZD> m_nameLabel, m_powerLabel;
    CCSafeObject<Button> m_manageBtn, m_mail;
};

}
