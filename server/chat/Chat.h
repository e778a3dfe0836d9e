#pragma once

namespace server {

class Session;

/// What a client hears first: the latest lines of kingdom and alliance. As pages of the past, so that no old notice shows anew.
void tellLatestChat(Session& session);

}
