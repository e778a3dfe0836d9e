#pragma once

#include "player/samples/SampleEntry.h"
#include "player/samples/ViewPrecondition.h"

/// Helpers for entries of the view table that show data only to members of an alliance.
namespace game::sampleMembership {

/// An alliance of the local server that admits every lord at once, as an officer.
constexpr const char* allianceId = "100008";

/// Makes the player a member of this alliance, unless he is in one. Pass this function to `ViewPrecondition`.
bool join();
/// Like `join`, but also loads the list of members.
bool meetAlly();
/// Returns the tile of another member's city; 0 until the members are loaded.
int allysTile();

/// Adds an entry to the view table for a view that needs membership in an alliance.
struct MemberSampleEntry : SampleEntry, ViewPrecondition {
    MemberSampleEntry(const char* name, std::function<Node*()> create, bool dialog = false)
        : SampleEntry(name, std::move(create), dialog), ViewPrecondition(name, join) {}
};
}
