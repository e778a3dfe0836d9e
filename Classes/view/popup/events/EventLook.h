#pragma once

// What the screens of the events do alike.

#include <string>

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;
class PopupBaseView;

/// How far a finger may wander on a row or banner.
constexpr float eventTapTolerance = 10;
constexpr float bannerWidth = 640, bannerHeight = 357;
/// The last place of each reward of the siege and of the fight between kingdoms.
constexpr const char* usualRewardRanks = "1|2|3|10|20|50|100";

/// Loads the events' pictures for as long as the view lives.
void useEventPictures(Node* view);
/// Loads pictures and layout of a dialog, which is as large as the window.
bool loadEventDialog(PopupBaseView* view, const char* layout);
/// The same for a full-screen page.
bool loadEventPage(PopupBaseView* view, const char* layout);
/// Loads a row's layout and gives the row its size.
bool loadEventRow(Node* row, const char* layout);
void openDialog(PopupBaseView* dialog);

/// The server names pictures with and without their ending.
std::string eventPicture(const std::string& name);
/// In place of what the node held.
void showPicture(Node* place, const std::string& frameName, float side, bool mayGrow = true);
/// The text with the time that is left until then.
std::string timeUntil(const char* textId, int time);
/// The time until the event starts or ends; "" after that.
std::string countdownOf(const ActivityEventObj* event);
/// A place in a ranking; "1000+" far down.
std::string placeText(int rank);
/// Adds a line of text, placed by the middle of its left end.
CCLabelZD* addEventLine(Node* parent, const std::string& text, Point position, Color3 color);
/// Breaks a long text where the banner ends. Further lines stand below the first.
void wrapInBanner(CCLabelZD* label);
/// The banner that a script draws for the event, or a plain one with its name and this text.
Node* createEventBanner(const ActivityEventObj* event, const std::string& text);

}
