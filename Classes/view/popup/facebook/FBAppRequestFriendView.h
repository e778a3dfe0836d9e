#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class CellList;

/// Row for a friend's invitation. If the player accepts it, the friend becomes the player's inviter.
class RequestFriendCell : public TableViewCell, public LayoutOwner {
public:
    static RequestFriendCell* create();
    bool init() override;
    void setData(const Dictionary* request);

private:
    void onAcceptClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_head;
    CCSafeObject<CCLabelZDTTF> m_nameTxt, m_timeTxt;
    CCSafeObject<Button> m_acceptBtn;
    std::string m_senderId;
};

/// List of the invitations that friends have sent to the player.
class FBAppRequestFriendView : public LayoutPopup {
public:
    static FBAppRequestFriendView* create(Array* requests);
    bool init(Array* requests);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void refresh();
    void onSearchClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_viewBg;
    CCSafeObject<EditBox> m_searchBox;
    CCSafeObject<Node> m_listContainer;
    CCSafeObject<CCLabelZD> m_tip;
    CellList* m_list = nullptr;
    std::vector<CCSafeObject<Dictionary>> m_srcData, m_shown;
};

}
