#pragma once

#include "Classes/model/store/StoreType.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class StoreBagView;
class StoreMallView;

/// Page with two tabs: the bag contains the player's items, and the mall sells items. The page opens with the mall if the player has no
/// items.
class StoreView : public LayoutPopup {
public:
    static StoreView* create(StoreType type = STORE_TYPE, StoreResourceType tab = STORE_WAR);
    bool init() override;
    void onEnter() override;
    void onClickStoreBtn(Object* sender, ControlEvent event);
    void onClickBagBtn(Object* sender, ControlEvent event);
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
