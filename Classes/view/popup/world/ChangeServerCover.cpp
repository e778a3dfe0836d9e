/*
 * Shows a spinner around the kingdom's picture, with a caption and the kingdom's name below, and
 * closes itself after two seconds. `init` finds the kingdom in the shared list by its id and
 * arranges everything relative to the spinner. The repeating timer started at the end of `init`
 * then calls `onTimeOut`.
 */
#include "Classes/view/popup/world/ChangeServerCover.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
constexpr int islandSheet = 10;
constexpr float shownTime = 2;
constexpr Color3 captionColor{132, 247, 246}, nameColor{235, 247, 132};

ChangeServerCover* sample() {
    // A reference to the shared list: if it is empty, the sample kingdom is added there, because
    // `create` searches the same list.
    std::vector<ServerListInfo>& kingdoms = world()->kingdoms;
    if (kingdoms.empty()) {
        ServerListInfo& own = kingdoms.emplace_back();
        own.id = data()->playerInfo.serverId;
        own.name = lang(texts::theKingdom);
        own.x = own.y = 4;
    }
    return ChangeServerCover::create(kingdoms.front().id);
}

const ViewEntry<ChangeServerCover> s_entry("ChangeServerCover", sample, true);
}

ChangeServerCover* ChangeServerCover::create(int serverId) { return initialised(new ChangeServerCover, serverId); }

bool ChangeServerCover::init(int serverId) {
    const std::vector<ServerListInfo>& kingdoms = world()->kingdoms;
    const auto kingdom = std::find_if(kingdoms.begin(), kingdoms.end(), [=](const ServerListInfo& each) { return each.id == serverId; });
    if (kingdom == kingdoms.end() || !PopupBaseView::init()) return false;
    holdSheets(this, {islandSheet});
    const Size window = windowSize();
    setModelLayerOpacity(80);
    setContentSize(window);

    const Point middle(window.width / 2, window.height / 2 + 100);
    Sprite* spinner = placeSprite(this, "loading_revolve.png", middle);
    // Lower edge of the spinner, from which the plate and the labels are placed. It is measured
    // before the rotation starts, since a turned sprite has a different bounding box.
    const Point foot(middle.x, spinner->boundingBox().getMinY());
    // Takes as long as the view is shown, so the spinner is still turning when the timer first
    // fires.
    spinner->runAction(RotateTo::create(shownTime, 200));
    placeSprite(this, text::format("server_%d.png", kingdom->picture), middle);
    // Draw the background of the text twice, because one layer is too transparent on light terrain.
    for (int i = 0; i < 2; ++i) placePlate(this, "bg_8.png", foot + Point(0, 8), {265, 70})->setAnchorPoint(0.5f, 1);
    // The plate reaches from 8 above `foot` to 62 below it, so the two labels, at 15 and 39 below,
    // lie on it.
    placeLabel(this, lang(texts::travellingTo), foot - Point(0, 15), 24, captionColor);
    placeLabel(this, kingdom->name, foot - Point(0, 39), 24, nameColor);
    schedule(&ChangeServerCover::onTimeOut, shownTime);
    return true;
}

/// Closes only this view, not pages that have opened meanwhile. The timer repeats, because views cannot close during a page transition.
void ChangeServerCover::onTimeOut(float) { closeSelf(); }

}
