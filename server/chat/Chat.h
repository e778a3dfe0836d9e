#pragma once

class DseChatRecord;

namespace server {

class Session;

/// What a client hears first: the latest lines of the kingdom. As a page of the past, so that no old notice shows anew.
DseChatRecord latestChat(Session& session);

}
