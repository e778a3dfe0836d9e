#pragma once

class DseBaseModify;
class ExQueue;

namespace server {

struct PlayerState;

/// Call after a speed-up of the academy's queue. Ends the research if `mayEnd` is set and its time is over, and adds its level to
/// the reply.
void tellSpedUpResearch(PlayerState& player, ExQueue& queue, bool mayEnd, DseBaseModify& reply);
/// Ends research whose time is over. Only for players who are away: otherwise, the client reports the end.
void endDueResearch(PlayerState& player);
/// Cancels the research in this queue and returns half of its resources.
void cancelResearch(PlayerState& player, ExQueue& queue);

}
