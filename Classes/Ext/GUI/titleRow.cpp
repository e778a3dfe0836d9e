/*
 * Fits each title to its button by itself, then gives all buttons the smallest font size that
 * resulted.
 */
#include "Classes/Ext/GUI/titleRow.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"

namespace game {

void setRowOfTitles(std::initializer_list<std::pair<Button*, std::string>> row) {
    float smallest = 1000;
    for (const auto& [button, title] : row) {
        fitButtonTitle(button, title);
        smallest = std::min(smallest, static_cast<CCLabelZD*>(button->getTitleLabelForState(ControlStateNormal))->getFontSize());
    }
    // Needs a second loop, because the smallest size is known only after all titles are fitted.
    for (const auto& [button, title] : row)
        button->setTitleSizeForState(smallest, ControlStateNormal | ControlStateHighlighted | ControlStateDisabled);
}

}
