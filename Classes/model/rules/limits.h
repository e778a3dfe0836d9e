#pragma once

// Limits that the game observes and the local server checks.

namespace rules {

/// How many items of one kind can be used in one request.
constexpr int mostItemsAtOnce = 1000;

/// The longest line of a chat or an alliance's message board, in characters.
constexpr int longestChatLine = 500;

/// The longest letter, in characters.
constexpr int longestLetter = 1000;

// The lengths of names, in characters.
constexpr int shortestLordName = 3, longestLordName = 16;
constexpr int shortestAllianceName = 5, longestAllianceName = 12, longestAllianceTag = 4;
/// The longest title of an alliance's rank or fortress, in bytes.
constexpr int longestTitle = 10;

}
