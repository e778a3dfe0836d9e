#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// A member's request for help with a job. Each ally who helps shortens the job.
struct AllianceHelp {
    /// Reads a request from the server's list or from a push. The push uses different names for some keys.
    static AllianceHelp of(const Dictionary* row);

    std::string helpId, queueId, senderId, allianceId, name, pic, buildingName;
    int picVer = 0, level = 0, allianceHelpType = 0;
    int currentHelp = 0, amount = 0;
    bool isOfOther = false;
};

/// List of the open requests for help: the player's own first, then those that the player can answer.
class AllianceHelpView : public AllianceListPage {
public:
    static AllianceHelpView* create(bool loadsSheets);
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_requests.size()); }
    Size cellSizeForTable(TableView*) override { return {620, 140}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void dealUpdateDisplayHelp(Object* rows);
    void addOneHelp(Object* row);
    void removeOneHelp(Object* helpId);
    void dropEndedJobs(float);
    void updateHelpData(Object* row);
    void onClickHellpAll(Object* sender, ControlEvent event);
    void add(const AllianceHelp& request);
    std::vector<AllianceHelp>::iterator find(const std::string& helpId);
    int countOfOthers() const;
    void showList();

    std::vector<AllianceHelp> m_requests;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_tipTxt;
    CCSafeObject<Button> m_helpAll;
    CCSafeObject<Node> m_sanjiaoNode;
};

/// Row for one request, with the button to help.
class AllianceHelpViewCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceHelpViewCell* create(const AllianceHelp& request);
    bool init(const AllianceHelp& request);
    void setData(const AllianceHelp& request);
    const AllianceHelp& getAllianceHelp() const { return m_request; }

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onHelpClick(Object* sender, ControlEvent event);

    AllianceHelp m_request;
    float m_barWidth = 0;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_nameLabel, m_descTxt, m_progressTxt;
    CCSafeObject<Node> m_picNode, m_progress;
    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<Button> m_helpBtn;
};

}
