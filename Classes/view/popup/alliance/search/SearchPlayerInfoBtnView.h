#pragma once

#include <string>

#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Menu for a found player: open the profile or write a mail.
class SearchPlayerInfoBtnView : public LayoutPopup {
public:
    static SearchPlayerInfoBtnView* create(const PlayerSearchInfo* player);
    bool init(const PlayerSearchInfo* player);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickViewBtn(Object* sender, ControlEvent event);
    void onClickMailBtn(Object* sender, ControlEvent event);

    std::string m_name, m_uid;

    // Nodes from the layout
    CCSafeObject<Node> m_bg;
    CCSafeObject<Button> m_viewBtn, m_mailBtn;
};

}
