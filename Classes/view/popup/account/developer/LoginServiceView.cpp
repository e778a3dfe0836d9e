#include "Classes/view/popup/account/developer/LoginServiceView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/developer/serverList.h"
#include "engine/device/HttpClient.h"

namespace game {

namespace {
const ViewEntry<LoginServiceView> s_entry("LoginServiceView", [] { return LoginServiceView::create(3); });

bool isPresent(const ServerInfo& server) {
    // As long as no server was chosen here, the server of the last log-in counts as chosen.
    const std::string& chosen = NetController::shared()->ip;
    return server.ip == (chosen.empty() ? defaults()->getStringForKey("account_ip") : chosen);
}

ServerInfo serverOf(const Json& item) {
    return ServerInfo(rowOf({{"id", item.getString("id")},
                             {"port", item.getString("port")},
                             {"bNew", item.getString("new", "-1")},
                             {"name", item.getString("name", "-1")},
                             {"bRecommend", item.getString("recommend")},
                             {"zone", item.getString("zone")},
                             {"ip", item.getString("ip")},
                             {"nickName", item.getString("gameUserName")},
                             {"level", item.getString("gameUserLevel")},
                             {"gameUid", item.getString("gameUid")}}));
}
}

ServerListCell* ServerListCell::create(int index, const ServerInfo& server) { return initialised(new ServerListCell, index, server); }

bool ServerListCell::init(int index, const ServerInfo& server) {
    if (!TableViewCell::init() || !CCBLoadFile("servercell.ccbi", this, this)) return false;
    setInfo(index, server);
    return true;
}

void ServerListCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_ipText, m_levelText);
    layout.selector("onBtnClick", this, &ServerListCell::onBtnClick);
}

void ServerListCell::setInfo(int, const ServerInfo& server) {
    m_server = server;
    m_ipText->setString(server.name);
    m_levelText->setString(server.level < 0 ? "" : lang(texts::levelCaption) + std::to_string(server.level));
}

void ServerListCell::onBtnClick(Object*, ControlEvent) {
    if (isPresent(m_server)) return;
    // If the player has no lord on this server, log in with the id of the present lord.
    const ServerChoice choice{m_server.ip, std::to_string(m_server.port), m_server.zone,
                              m_server.gameUid.empty() ? data()->gameUid : m_server.gameUid};
    if (!choice.keep()) return flyHintById("client.noServerAddress");
    storeChosenServer(choice);
    YesNoDialog::showVariableTitle(lang(texts::askToLeaveGame), Callback::create(GameController::getInstance(), &GameController::quitGame),
                                   "OK", true);
}

LoginServiceView* LoginServiceView::create(int) { return initialised(new LoginServiceView); }

bool LoginServiceView::init() {
    if (!initWithLayout("LoginService")) return false;
    setShowUItype(HudPage);
    setTitleName(lang(texts::servers));
    stretchToWindow({m_bg, m_listNode});
    m_text1->setString(lang(texts::lastPlayedServer));
    m_text2->setString(lang(texts::servers));
    m_newAccountBtn->setVisible(false);
    fitButtonTitle(m_newAccountBtn, lang(texts::newAccount));
    if (!data()->serverList.empty()) {
        showTableView();
        return true;
    }
    const std::string query =
        "uuid=" + HttpClient::encode(CCDevice::getDeviceUid()) + "&loginFlag=" + std::to_string(data()->playerInfo.gmFlag) + "&loginFlag=0";
    requestServerList(query, this, [this](const Json& answer) { onGetServerList(answer); });
    return true;
}

void LoginServiceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listNode, m_recentNode, m_bg, m_text1, m_text2, m_newAccountBtn);
    layout.selector("onNewAccountBtnClick", this, &LoginServiceView::onNewAccountBtnClick);
}

void LoginServiceView::onGetServerList(const Json& answer) {
    data()->serverChoice = static_cast<int>(answer.getInt("country"));
    int number = 0;
    for (const Json& server : answer.item("serverList")) data()->serverList[number++] = serverOf(server);
    showTableView();
}

void LoginServiceView::showTableView() {
    const auto& servers = data()->serverList;
    const auto present = std::find_if(servers.begin(), servers.end(), [](const auto& entry) { return isPresent(entry.second); });
    if (present != servers.end()) m_recentNode->addChild(ServerListCell::create(present->first, present->second));
    addGrid(m_listNode, this);
}

void LoginServiceView::onNewAccountBtnClick(Object*, ControlEvent) {
    closeSelf();
    (new LogoutCommand)->sendAndRelease();
}

unsigned LoginServiceView::numberOfCellsInTableView(CCMultiColTableView*) { return static_cast<unsigned>(data()->serverList.size()); }

TableViewCell* LoginServiceView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    const auto found = data()->serverList.lower_bound(static_cast<int>(index));
    if (found == data()->serverList.end()) return nullptr;
    auto* cell = static_cast<ServerListCell*>(table->dequeueGrid());
    if (!cell) return ServerListCell::create(found->first, found->second);
    cell->setInfo(found->first, found->second);
    return cell;
}

}
