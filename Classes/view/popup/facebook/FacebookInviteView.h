#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class CellList;

/// Cell for a friend, with a check mark if selected.
class FriendPicCell : public TableViewCell, public LayoutOwner {
public:
    static FriendPicCell* create();
    bool init() override;
    void setData(Dictionary* record);

private:
    void toggle();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_head, m_clickNode;
    CCSafeObject<Sprite> m_selectNode;
    CCSafeObject<CCLabelZDTTF> m_nameTxt;
    CCSafeObject<Dictionary> m_friend;
};

/// Page on which the player picks friends on the social network and sends them requests, up to fifty at a time.
class FacebookInviteView : public LayoutPopup {
public:
    /// `type` is sent to the network with the requests. The game passes only "0". With type "2", sending them may also open the
    /// network's dialog with a call for help.
    static FacebookInviteView* create(Array* friends, const std::string& type);
    bool init(Array* friends, const std::string& type);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    std::string caption() const;
    void showBatch(const std::function<bool(const Dictionary*)>& belongs);
    void showNextBatch();
    bool isAnyTicked() const;
    void showSelection(Object*);
    void onSellectClick(Object*, ControlEvent);
    void onSearchClick(Object*, ControlEvent);
    void onSendClick(Object*, ControlEvent);
    void onRequestResult(Object*);
    void afterRequest(float);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_viewBg;
    CCSafeObject<EditBox> m_searchBox;
    CCSafeObject<Button> m_searchBtn, m_selectBtn, m_sendBtn;
    CCSafeObject<Node> m_listContainer, m_bottomNode, m_fireNode1, m_fireNode2;
    CCSafeObject<CCLabelZD> m_tip;
    CellList* m_grid = nullptr;
    std::vector<CCSafeObject<Dictionary>> m_srcData, m_shown;
    CCSafeObject<Array> m_sent;  // friends in the current request, until the network has answered
    std::set<std::string> m_invited;
    std::string m_type;
};

}
