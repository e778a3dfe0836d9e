#pragma once

// Functions and constants that the events' screens share.

#include <string>

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;
class PopupBaseView;

/// Distance that a touch may move on a row or banner and still count as a tap.
constexpr float eventTapTolerance = 10;
constexpr float bannerWidth = 640, bannerHeight = 357;
/// Groups of places in a ranking that share the same reward, given by the last place of each group: 1, 2, 3, 4 to 10, 11 to 20 and so on.
/// The rankings of the siege and of the fight between kingdoms use these groups.
constexpr const char* usualRewardRanks = "1|2|3|10|20|50|100";

/// Keeps the events' images loaded while the view exists.
void useEventPictures(Node* view);
/// Loads the images and the layout of a dialog, and gives it the window's size.
bool loadEventDialog(PopupBaseView* view, const char* layout);
/// Like `loadEventDialog`, for a full-screen page.
bool loadEventPage(PopupBaseView* view, const char* layout);
/// Loads a row's layout and gives the row the layout's size.
bool loadEventRow(Node* row, const char* layout);
void openDialog(PopupBaseView* dialog);

/// Returns the name of an event's image with its file extension. The server may have sent the name without it.
std::string eventPicture(const std::string& name);
/// Replaces the node's children with the image. `side` is the maximum width and height; with `mayGrow`, smaller images
/// are enlarged.
void showPicture(Node* place, const std::string& frameName, float side, bool mayGrow = true);
/// Returns the text with the remaining time until `time`.
std::string timeUntil(const char* textId, int time);
/// Returns a text with the time until the event starts or ends, or "" after its end.
std::string countdownOf(const ActivityEventObj* event);
/// Returns the place in a ranking, or "1000+" for places after 1000 and unknown ones.
std::string placeText(int rank);
/// Adds a line of text. The position is the middle of its left edge.
CCLabelZD* addEventLine(Node* parent, const std::string& text, Point position, Color3 color);
/// Wraps a long text at the edge of the banner. The first line stays in place.
void wrapInBanner(CCLabelZD* label);
/// Returns the event's banner. Unused in the game.
Node* createEventBanner(const ActivityEventObj* event, const std::string& text);

}
