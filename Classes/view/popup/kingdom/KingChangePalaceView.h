#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Cell that shows the palace in one of its appearances, for `KingChangePalaceView`.
class PalaceIconCell : public TableViewCell {
public:
    static PalaceIconCell* create();
    void setData(const std::string& palace);

private:
    void addPicture(const std::string& name, Point place);
};

/// Page on which the king chooses the palace's appearance. Unused in the game.
class KingChangePalaceView : public LayoutPopup, public TouchDelegate {
public:
    /// `palace` is the current appearance.
    static KingChangePalaceView* create(const std::string& palace);
    bool init(const std::string& palace);
    void onEnter() override;
    void onExit() override;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    using PopupBaseView::init;
    void showPage(int page, bool animated);
    void onResetPicClick(Object*, ControlEvent);
    void callBackSuccess(Object*);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_viewBg;
    CCSafeObject<Node> m_scrollContainer, m_bottomNode;
    CCSafeObject<Button> m_resetPicBtn;
    TableView* m_pager = nullptr;
    std::string m_inUse;
    int m_page = 0;
};

}
