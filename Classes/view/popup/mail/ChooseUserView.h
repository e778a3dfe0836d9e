#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class ChooseUserView;

enum USER_SOURCE { ALLIANCE_MEMBERS = 0 };

/// The alliance members of one rank.
struct ChooseUserNodeItem {
    int rank = 0;
    std::string title;
    std::vector<AllianceInfoMember> members;
    bool expanded = true;
};

/// A member with a check box.
class ChooseUserCell : public Node {
public:
    static ChooseUserCell* create(const AllianceInfoMember& member, bool showSeparator, ChooseUserView* chooser);
};

/// The title of a rank with its members below. A tap on the title hides or shows them.
class ChooseUserNode : public TableViewCell {
public:
    static ChooseUserNode* create(const ChooseUserNodeItem& item, ChooseUserView* chooser);
    void setData(const ChooseUserNodeItem& item);

private:
    ChooseUserView* m_chooser = nullptr;
};

/// Page for choosing recipients among the members of the player's alliance. Posts "msg.user.choose" with their ids, names and number.
class ChooseUserView : public LayoutPopup, public TableViewDataSource {
public:
    /// If `maxCount` is 0 or less, the player can choose any number of members. `presetUids` are the ids of the members who are chosen when
    /// the page opens, separated by commas.
    static ChooseUserView* create(USER_SOURCE source, int maxCount, const std::string& maxDialog, const std::string& presetUids);
    bool init(USER_SOURCE source, int maxCount, const std::string& maxDialog, const std::string& presetUids);
    void onEnter() override;
    void askServer() override;

    bool isInChooseList(const std::string& uid) const;
    /// Chooses a member. Shows a dialog and returns false if the maximum is reached.
    bool addToChooseUsers(const std::string& uid);
    void removeFromChooseUsers(const std::string& uid);
    void onMembers(Object* answer);
    void onOKClick(Object* sender, ControlEvent event);

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_groups.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void makeGroups(const Dictionary* rankNames);
    void updateList(Object* rankAndState);
    void onCancelClick(Object* sender, ControlEvent event);

    USER_SOURCE m_source = ALLIANCE_MEMBERS;
    std::vector<std::string> ChooseUsers;
    int m_maxCount = 0;
    std::string m_maxDialog;
    std::map<int, ChooseUserNodeItem> m_groups;  // the members, grouped by rank
    CCSafeObject<Node> m_infoList, m_downNode, m_sprBG;
    CCSafeObject<Button> m_btnCancel, m_btnOK;
    CCSafeObject<TableView> m_tableView;
};

}
