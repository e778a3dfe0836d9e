#pragma once

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/account/ServerInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "engine/device/Json.h"

namespace game {

class CCLabelZD;

/// Row for one server. A tap selects the server for the next start of the game.
class ServerListCell : public TableViewCell, public LayoutOwner {
public:
    static ServerListCell* create(int index, const ServerInfo& server);
    bool init(int index, const ServerInfo& server);
    void setInfo(int index, const ServerInfo& server);
    void onBtnClick(Object* sender, ControlEvent event);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    ServerInfo m_server;
    CCSafeObject<CCLabelZD> m_ipText, m_levelText;
};

/// List of the servers that the web service returns, for game masters.
class LoginServiceView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static LoginServiceView* create(int type);
    bool init() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {260, 65}; }

private:
    void onGetServerList(const Json& answer);
    void showTableView();
    void onNewAccountBtnClick(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_listNode, m_recentNode, m_bg;
    CCSafeObject<CCLabelZD> m_text1, m_text2;
    CCSafeObject<Button> m_newAccountBtn;
};

}
