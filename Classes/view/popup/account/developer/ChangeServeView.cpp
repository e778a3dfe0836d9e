#include "Classes/view/popup/account/developer/ChangeServeView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/storedText.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/account/developer/editBox.h"
#include "Classes/view/popup/account/developer/serverList.h"

namespace game {

namespace {
const ViewEntry<ChangeServeView> s_entry("ChangeServeView", [] { return ChangeServeView::create(); });

constexpr int columns = 3;
constexpr float fieldX = 384;
constexpr Size fieldSize{400, 45}, buttonSize{200, 60}, buttonRoom{213, 70};

}

ChangeServeView* ChangeServeView::create() { return initialised(new ChangeServeView); }

bool ChangeServeView::init() {
    if (!initWithLayout("ChangeSeverView")) return false;
    setShowUItype(HudPage);
    stretchToWindow({m_BG, m_container});
    m_host = addField(0, "IP", 15);
    m_port = addField(1, "PORT", 5);
    m_zone = addField(2, "ZONE", 15);
    m_uid = addField(3, "GAME UID", 20);
    m_uid->setPlaceHolder("GAME UID");
    showPresentServer();
    setData();
    return true;
}

void ChangeServeView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_BG, m_container);
    layout.members("m_caption", m_captions).members("m_fact", m_facts);
    layout.selector("onChangeClick", this, &ChangeServeView::onChangeClick);
}

void ChangeServeView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName("ChangeServer");
}

EditBox* ChangeServeView::addField(int row, const char* caption, int maxLength) {
    m_captions[row]->setString(caption);
    EditBox* box = createEditBox(fieldSize, "UI_Chat_text.png", maxLength, BLACK);
    box->setPosition(fieldX, m_captions[row]->getPositionY());
    m_captions[row]->getParent()->addChild(box);
    return box;
}

void ChangeServeView::showPresentServer() {
    setCurServer();
    m_facts[1]->setString("curIP:" + storedText("account_ip"));
    m_facts[2]->setString("curPort:" + storedText("account_port"));
    m_facts[3]->setString("curZone:" + storedText("account_zone"));
    m_facts[4]->setString("curGameUid:" + storedText("game_uid"));
}

void ChangeServeView::setCurServer() {
    const auto present =
        std::find_if(m_groups.begin(), m_groups.end(), [](const auto& group) { return group->ip == storedText("account_ip"); });
    m_facts[0]->setString("curServer:" + (present == m_groups.end() ? "" : (*present)->name));
}

// The buttons for the known servers

void ChangeServeView::setData() {
    requestServerList("gmFlag=" + std::to_string(data()->playerInfo.gmFlag), this, [this](const Json& answer) { onGetServerList(answer); });
}

void ChangeServeView::onGetServerList(const Json& answer) {
    int number = 0;
    for (const Json& item : answer.item("serverList")) {
        const Dictionary* row = rowOf({{"port", item.getString("port")},
                                       {"name", item.getString("name", "-1")},
                                       {"zone", item.getString("zone")},
                                       {"ip", item.getString("ip")}});
        m_groups.push_back(adopt(new ServerGroup(row)));
        createBtns(number++, row);
    }
    showTableView();
    setCurServer();
}

void ChangeServeView::createBtns(int index, const Dictionary* row) {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite("btn_04grey.png"));
    CCCommonUtils::setButtonTitle(button, row->stringForKey("name"));
    button->setTitleSizeForState(24, ControlStateNormal);
    button->setPreferredSize(buttonSize);
    button->setTag(index);
    button->addTarget(this, &ChangeServeView::onServerClick, ControlEventTouchUpInside);
    m_buttons.push_back(button);
}

void ChangeServeView::showTableView() {
    const int count = static_cast<int>(m_buttons.size());
    const float height = buttonRoom.height * static_cast<float>((count + columns - 1) / columns);
    ScrollView* list = addScrollView(m_container);
    list->setContentSize(list->getViewSize().width, height);
    list->showTop();
    for (int i = 0; i < count; ++i) {
        const float column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
        m_buttons[i]->setPosition((column + 0.5f) * buttonRoom.width, height - (row + 0.5f) * buttonRoom.height);
        list->addChild(m_buttons[i]);
    }
}

void ChangeServeView::onServerClick(Object* sender, ControlEvent) {
    for (Button* button : m_buttons) CCCommonUtils::setButtonSprite(button, button == sender ? "btn_04.png" : "btn_04grey.png");
    const ServerGroup* group = m_groups[static_cast<Node*>(sender)->getTag()];
    m_host->setText(group->ip);
    m_port->setText(std::to_string(group->port));
    m_zone->setText(group->zone);
}

void ChangeServeView::onChangeClick(Object*, ControlEvent) {
    const ServerChoice server{m_host->getText(), m_port->getText(), m_zone->getText(), m_uid->getText()};
    if (server.uid.empty())
        (new GMCommand(server))->sendAndRelease();
    else if (!GMCommand::switchTo(server))
        flyHintById("client.noServerAddress");
}

}
