#include "Classes/view/popup/account/SettingsPage.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/LocalController.h"

namespace game {

namespace {
constexpr int hudMode = 5;

void grow(Node* node, float height) { node->setContentSize(node->getContentSize() + Size(0, height)); }
}

bool SettingsPage::init() {
    Node* layout = PopupBaseView::init() ? CCBLoadFile("LanguageSettingView", this, this) : nullptr;
    if (!layout) return false;
    setShowUItype(hudMode);
    setContentSize(layout->getContentSize());
    for (Node* node : std::initializer_list<Node*>{m_popupBG, m_bg, m_listContainer}) grow(node, getExtendHeight());
    TableView* list = TableView::create(this, m_listContainer->getContentSize());
    list->setDirection(ScrollDirection::Vertical);
    list->setVerticalFillOrder(TableView::FillOrder::TopDown);
    m_listContainer->addChild(list);
    return true;
}

void SettingsPage::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(titleId()));
}

void SettingsPage::bindLayout(LayoutBinder& layout) {
    layout.member("m_popupBG", m_popupBG).member("m_bg", m_bg).member("m_listContainer", m_listContainer);
}

}
