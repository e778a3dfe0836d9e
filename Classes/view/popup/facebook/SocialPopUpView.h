#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Row for one of the game's community pages.
class SocialBtnCell : public TableViewCell, public LayoutOwner {
public:
    static SocialBtnCell* create();
    bool init() override;
    void setData(int entry);

private:
    void onGoBtnClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_icon;
    CCSafeObject<CCLabelZD> m_descTxt;
    CCSafeObject<Button> m_goBtn;
    int m_entry = 0;
};

/// List of the game's community pages that are available in the player's language and store.
class SocialPopUpView : public LayoutPopup {
public:
    static SocialPopUpView* create();
    ~SocialPopUpView() override;
    bool init() override;
    void onEnter() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_infoList;
};

}
