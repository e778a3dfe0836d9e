#include "Classes/view/UIComponent.h"

#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
Ref<UIComponent> s_instance;
}

UIComponent* UIComponent::getInstance() {
    if (!s_instance) s_instance = adopt(new UIComponent);
    return s_instance;
}

bool UIComponent::exists() { return s_instance != nullptr; }

void UIComponent::purgeData() { s_instance = nullptr; }

void UIComponent::showPopupViewByType(int) {}
void UIComponent::doUIMove(bool) {}
void UIComponent::doUIHide() {}
void UIComponent::setPopupTitleName(const std::string&, const std::string&) {}
void UIComponent::setReturnPopEnable(bool) {}
void UIComponent::resetQuestPrompt() {}
void UIComponent::setUserData() {}

void UIComponent::updateGold(int gold) { GlobalData::shared()->playerInfo.gold = gold; }

}
