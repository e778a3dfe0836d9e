#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/scripts/LuaEngine.h"
#include "Classes/model/events/ActivityEventObj.h"

namespace game {

bool LuaController::runEntryScript() {
    addLuaPath();
    return initLua() && LuaEngine::shared()->runFile(scriptFolder() + "/main.lua");
}

Node* LuaController::createEventPanel(const char* function, const ActivityEventObj* event) {
    if (!event || !runEntryScript()) return nullptr;
    const auto result = LuaEngine::shared()->call(function, {scriptFolder(), event->toDic()});
    return result ? result->node : nullptr;
}

std::vector<double> LuaController::buildInto(Node* container, const char* function, Text offerText) {
    if (!container || !runEntryScript()) return {};
    const std::vector<Ref<Node>> before(container->getChildren().begin(), container->getChildren().end());
    if (const auto result = LuaEngine::shared()->call(function, {scriptFolder(), offerText})) return result->numbers;
    const std::vector<Ref<Node>> after(container->getChildren().begin(), container->getChildren().end());
    for (Node* child : after)
        if (std::find(before.begin(), before.end(), child) == before.end()) container->removeChild(child);
    return {};
}

Rect LuaController::createExchangeAdvCell(Node* container, Text offerText) {
    constexpr float buttonRise = 3;
    m_advCellContainer = container;
    // Call an older function if the scripts have version 1.0.1. They lack the newer function, which also returns the position of the buy
    // button.
    const bool tellsButton = m_versionAtStart != "1.0.1";
    const auto button = buildInto(container, tellsButton ? "createGoldExchangeAdvCell1" : "createGoldExchangeAdvCell", offerText);
    if (!tellsButton || button.size() < 4) return {};
    return Rect(button[0], button[1] + buttonRise, button[2], button[3]);
}

void LuaController::createExchangeIcon(Node* container, Text offerText) {
    m_iconContainer = container;
    buildInto(container, "createGoldExchangeIcon", offerText);
}

}
