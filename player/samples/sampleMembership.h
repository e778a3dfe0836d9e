#pragma once

#include "player/samples/EnterSample.h"
#include "player/samples/ViewPrecondition.h"

/// For the entries of the view table that only a member sees filled.
namespace game::sampleMembership {

/// The local server's alliance that takes everybody in as an officer.
constexpr const char* allianceId = "100008";

/// A `ViewPrecondition`: a lord without an alliance joins that one.
bool join();
/// The same, and then the list of members has come.
bool meetAlly();
/// The city of another member; 0 before one is known.
int allysTile();

/// Enters a view that only a member sees filled.
struct EnterForMember : EnterSample, ViewPrecondition {
    EnterForMember(const char* name, std::function<Node*()> create, bool dialog = false)
        : EnterSample(name, std::move(create), dialog), ViewPrecondition(name, join) {}
};
}
