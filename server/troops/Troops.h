#pragma once

#include "server/Refusal.h"

class DseBaseModify;
class ExQueue;

namespace server {

struct PlayerState;

/// Whether the queue is for training soldiers of any kind, building traps or healing.
bool isOfTroops(const ExQueue& queue);
/// Returns how many soldiers or traps of this kind are ready, but still wait in their queue to be collected.
int countUncollected(const PlayerState& player, int kind);
/// Call after a speed-up. If healing has ended, the soldiers return at once; trained soldiers and new traps wait to be collected.
void followSpeedUp(PlayerState& player, ExQueue& queue, DseBaseModify& reply);
/// Cancels training, trap building or healing. Half of the resources are returned, and the wounded stay wounded.
Refusal cancelTroopJob(PlayerState& player, ExQueue& queue);

}
