#pragma once

class DseAllianceOpt;

namespace engine {
class Object;
}

/// Handlers for answers about help, the message board, wars and the log. Each returns the data for the request's
/// callback.
namespace game::allianceTalk {

engine::Object* events(const DseAllianceOpt& reply);
engine::Object* noEvents(const DseAllianceOpt& reply);
engine::Object* invitedToMove(const DseAllianceOpt& reply);
engine::Object* helpRequests(const DseAllianceOpt& reply);
engine::Object* blockList(const DseAllianceOpt& reply);
engine::Object* mayPost(const DseAllianceOpt& reply);
engine::Object* board(const DseAllianceOpt& reply);
engine::Object* wars(const DseAllianceOpt& reply);
engine::Object* warResults(const DseAllianceOpt& reply);
engine::Object* reinforcements(const DseAllianceOpt& reply);

}
