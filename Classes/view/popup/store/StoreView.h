#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/store/StoreType.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class StoreBagView;
class StoreMallView;

/// Page with two tabs: the bag contains the player's items, and the mall sells items. The page opens with the mall if the bag is empty.
class StoreView : public PopupBaseView, public LayoutOwner {
public:
    static StoreView* create(StoreType type = STORE_TYPE, StoreResourceType tab = STORE_WAR);
    bool init() override;
    void onEnter() override;
    void onClickStoreBtn(Object* sender, ControlEvent event);
    void onClickBagBtn(Object* sender, ControlEvent event);
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }
    /// For the tutorial: returns the result of `StoreBagView::getGuideNode`; null while the mall is open.
    Node* getGuideNode(const std::string& name) const;

private:
    void bindLayout(LayoutBinder& layout) override;
    void chooseTab(bool isBag);
    void showTitle();
    void updateInfo();

    bool m_isBag = false;
    CCSafeObject<StoreBagView> m_bag;
    CCSafeObject<StoreMallView> m_mall;
    CCSafeObject<Button> m_storeBtn, m_bagBtn;
    CCSafeObject<Node> m_bagNode, m_mallNode;
};

}
