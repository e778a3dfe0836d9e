/*
 * Declares a banner grid's cell and its page. The cell knows only its own banner code and mark,
 * while the page holds the list, the choice and the server's current banner.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Cell for one banner that the king can choose.
class CountryFlagCell : public TableViewCell, public LayoutOwner {
public:
    static CountryFlagCell* create();
    bool init() override;
    // isSelected gives the starting mark; later changes arrive through clickHead.
    void setData(const std::string& banner, bool isSelected);

private:
    void clickHead(Object* banner);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_selectNode;
    CCSafeObject<Node> m_head, m_clickNode;
    // Code of the banner shown, compared with the one in a notification.
    std::string m_banner;
};

/// Page on which the king chooses the kingdom's banner. Unused in the game.
class CountryChooseFlagView : public LayoutPopup {
public:
    static CountryChooseFlagView* create();
    bool init() override;
    void onEnter() override;

private:
    void getFlagSuccess(Object* result);
    void onPicClick(Object* banner);
    void onChangeClick(Object*, ControlEvent);
    void confirmFun();
    void changeSuccess(Object*);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_viewBg;
    CCSafeObject<Node> m_listContainer;
    CCSafeObject<Button> m_changeBtn;
    // Codes that have a picture, in grid order. It is filled once in init.
    std::vector<std::string> m_banners;
    // Both are empty until a choice or an answer arrives.
    std::string m_selected, m_current;
};

}
