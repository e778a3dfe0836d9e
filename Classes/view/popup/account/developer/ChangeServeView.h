#pragma once

#include <vector>

#include "Classes/model/account/ServerInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "engine/device/Json.h"

namespace game {

class CCLabelZD;

/// Testers' page to connect to any server as any player. A button for each known server fills in its address.
class ChangeServeView : public LayoutPopup {
public:
    static ChangeServeView* create();
    bool init() override;
    void onEnter() override;

private:
    EditBox* addField(int row, const char* caption, int maxLength);
    void showPresentServer();
    void setData();
    void onGetServerList(const Json& answer);
    void createBtns(int index, const Dictionary* row);
    void showTableView();
    void setCurServer();
    void onServerClick(Object* sender, ControlEvent event);
    void onChangeClick(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    std::vector<Ref<ServerGroup>> m_groups;
    std::vector<CCSafeObject<Button>> m_buttons;
    std::vector<CCSafeObject<CCLabelZD>> m_captions, m_facts;
    CCSafeObject<EditBox> m_host, m_port, m_zone, m_uid;
    CCSafeObject<Node> m_BG, m_container;
};

}
