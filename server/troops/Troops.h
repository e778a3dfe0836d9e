#pragma once

#include "server/Refusal.h"

class DseBaseModify;
class ExQueue;

namespace server {

struct PlayerState;

/// Whether the queue is one of a barracks, the wall or the hospital.
bool isOfTroops(const ExQueue& queue);
/// After a speed-up: a healing that has ended gives its soldiers back at once; a batch waits to be collected.
void followSpeedUp(PlayerState& player, ExQueue& queue, DseBaseModify& reply);
/// Half of the resources come back, and the wounded wait again.
Refusal cancelTroopJob(PlayerState& player, ExQueue& queue);

}
