#pragma once

class DseBaseModify;
class ExQueue;

namespace server {

struct PlayerState;

constexpr int researchQueue = 9;

/// After a speed-up of the academy's queue: tells the research, and raises its level if the speed-up was meant to end it.
void tellSpedUpResearch(PlayerState& player, ExQueue& queue, bool mayEnd, DseBaseModify& reply);
/// Ends research whose time is over, for a player who is away. Otherwise the client reports the end.
void endDueResearch(PlayerState& player);
/// Frees the queue, and gives half of the resources back.
void cancelResearch(PlayerState& player, ExQueue& queue);

}
