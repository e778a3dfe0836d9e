#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// The gold store: offers and the monthly card on one tab, packs of gold on the other.
class GoldExchangeView : public LayoutPopup {
public:
    static GoldExchangeView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void refreshShowData(Object* = nullptr);
    void onTab1Click(Object* sender, ControlEvent event);
    void onTab2Click(Object* sender, ControlEvent event);

private:
    void bindLayout(LayoutBinder& layout) override;
    void chooseTab(bool isOffers);
    void showNewOffers(Object* object);
    std::vector<Node*> offerRows() const;
    void show(const std::vector<Node*>& rows);
    void initTableList1();
    void initTableList2();

    CCSafeObject<Node> m_container;
    CCSafeObject<Button> m_tab1, m_tab2;
    CCSafeObject<ScrollView> m_list;
};

}
