/*
 * Answers the client's HTTP requests: log-in, account bindings, status, server list, downloads,
 * translation and uploads. `received` waits for a whole request, has `answer` reply to it and
 * closes the connection, so each connection serves one request. `answer` first looks for a
 * scripted reply to the path, then for the services that need no realm, and last calls `bodyFor`
 * within `changeRealm`. Accounts are kept in the realm under their open id; each leads to a
 * player's uid and to the social accounts bound to it.
 */
#include "WebServices.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <cstdlib>

#include "engine/device/Json.h"
#include "server/Downloads.h"
#include "server/GameServer.h"
#include "server/JsonObject.h"
#include "server/account/Accounts.pb.h"

namespace server {

using engine::Json;

namespace {
// The limit for header and body together.
constexpr size_t largestRequest = 1 << 20;
// Values for "code" in a result, besides 0 for success. A binding that `findBinding` finds is
// reported as `bound`, not as 0.
constexpr int bound = 32, notBound = 33, badRequest = 1;

// Undoes URL encoding: "%41+b" becomes "A b". A percent sign without two characters behind it
// stays as it is.
std::string decode(const std::string& text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            plain += char(std::strtol(text.substr(i + 1, 2).c_str(), nullptr, 16));
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

// Splits before decoding, so an encoded separator stays within its value: "a=1%262" gives "1&2"
// for "a". A name without "=" gets an empty value, and of repeated names the last counts.
std::map<std::string, std::string> parseQuery(const std::string& text) {
    std::map<std::string, std::string> query;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find('&', start), text.size());
        const std::string part = text.substr(start, end - start);
        const size_t equals = std::min(part.find('='), part.size());
        query[decode(part.substr(0, equals))] = equals < part.size() ? decode(part.substr(equals + 1)) : "";
        start = end + 1;
    }
    return query;
}

// Wraps an answer in the form that the account services share; refusals use it as well, with a
// code other than 0.
std::string result(int code, const std::string& message, const JsonObject& content = {}) {
    return JsonObject{{"code", code}, {"msg", message}, {"content", content}};
}

JsonObject openIdContent(const std::string& openId) { return {{"openid", openId}}; }

/// Whether the request has arrived completely: its header, and the body whose length the header gives.
bool isWhole(const std::string& request) {
    const size_t end = request.find("\r\n\r\n");
    if (end == std::string::npos) return false;
    // Names in an HTTP header may be written in any case.
    const std::string header = boost::algorithm::to_lower_copy(request.substr(0, end));
    // The line break in front ensures that only a header line starting with this name matches.
    const std::string name = "\r\ncontent-length:";
    const size_t length = header.find(name);
    // The 4 is the blank line between header and body. With the header ending at 100 and a length
    // of 20, the request is whole at 124 bytes. Without a length it is whole once the header is.
    return length == std::string::npos || request.size() >= end + 4 + std::strtoul(header.c_str() + length + name.size(), nullptr, 10);
}

std::string response(int status, const std::string& body, const std::string& type = "application/json") {
    return "HTTP/1.1 " + std::to_string(status) + (status == 200 ? " OK" : " Failed") + "\r\nContent-Type: " + type +
           "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

// Call this only after `isWhole` has returned true, because it relies on the blank line being
// there.
std::string bodyOf(const std::string& request) { return request.substr(request.find("\r\n\r\n") + 4); }

/// Answers like the translation service, but does not translate: returns the text, marked with the requested language.
std::string translate(std::map<std::string, std::string> form) {
    // The text "Hi" for "de" comes back as "(de) Hi", next to the original. Elements between
    // commas are left empty, so this is not strict JSON. `form` is a copy because looking up a
    // missing name adds it.
    return "[[[" + Json::quote("(" + form["tl"] + ") " + form["q"]) + "," + Json::quote(form["q"]) + "]],,\"la\",,,,0.9]";
}

/// Accepts an upload if one of its parts starts like a PNG or JPEG file. Nothing is stored.
std::string judgeUpload(const std::string& request) {
    // A part's content follows a blank line, so the file's first bytes are sought right behind
    // one. That also finds an image that is the whole body.
    const auto holdsPart = [&](const char* start) { return request.find(std::string("\r\n\r\n") + start) != std::string::npos; };
    return holdsPart("\x89PNG") || holdsPart("\xff\xd8\xff") ? R"({"response":[{"status":1}]})" : R"({"response":[{"status":0}]})";
}

// Gives access to the stored map itself: `[]` on it creates a missing account, whereas `find` and
// `count` do not.
auto& accountsOf(Realm& realm) { return *realm.of<kept::Accounts>().mutable_by_open_id(); }

// Creates a player and the account that leads to it. The uid comes from a counter, which is raised
// first: the first city gets 200001, the next 200002.
void foundCity(Realm& realm, const std::string& openId) {
    constexpr int uidBeforeFirst = 200000;
    kept::Accounts& accounts = realm.of<kept::Accounts>();
    accounts.set_created(accounts.created() + 1);
    const std::string uid = std::to_string(uidBeforeFirst + accounts.created());
    realm.addPlayer(uid, openId, Realm::Start::New);
    WebServices::addAccount(realm, openId, uid);
}
}

void WebServices::addAccount(const std::string& openId, const std::string& uid) {
    // For callers outside `changeRealm`. Code that already has the realm, such as `foundCity`,
    // uses the other overload.
    m_game.changeRealm([&](Realm& realm) { addAccount(realm, openId, uid); });
}

void WebServices::addAccount(Realm& realm, const std::string& openId, const std::string& uid) {
    // Only the first account becomes the latest one here; after that, `logIn` decides. An existing
    // account keeps its bindings and gets the new uid.
    if (!realm.of<kept::Accounts>().has_latest()) realm.of<kept::Accounts>().set_latest(openId);
    accountsOf(realm)[openId].set_uid(uid);
}

// Each scripted reply serves one request. Several for the same path are used in the order in which
// they were added.
void WebServices::answerNext(const std::string& path, const std::string& body, int status) {
    std::lock_guard lock(m_mutex);
    m_scripted.push_back({path, body, status});
}

void WebServices::refuseNext(const std::string& path, int code, const std::string& message) { answerNext(path, result(code, message)); }

// Zero seconds ends the maintenance. Only the reply to "/status" tells of it; `logIn` does not
// check it.
void WebServices::setMaintenance(int seconds, const std::string& message) {
    std::lock_guard lock(m_mutex);
    m_closedSeconds = seconds;
    m_closedMessage = message;
}

std::vector<std::string> WebServices::requests() const {
    std::lock_guard lock(m_mutex);
    // Returns a copy, which the caller can read while further requests arrive.
    return m_requests;
}

// Called again as more data arrives, until the request is whole. `TcpServer::step` holds the mutex
// during the call, so the functions below do not lock it.
void WebServices::received(Connection& connection) {
    if (connection.in.size() > largestRequest) return connection.drop();
    if (!isWhole(connection.in)) return;
    // In "GET /login HTTP/1.1" the target lies between the spaces at 3 and 10. If there is no
    // first space, npos + 1 makes `start` 0.
    const size_t start = connection.in.find(' ') + 1, end = connection.in.find(' ', start);
    const size_t line = connection.in.find("\r\n");
    if (start == 0 || end == std::string::npos || end > line) return connection.drop();
    answer(connection, connection.in.substr(start, end - start));
    // Not earlier, because `answer` still reads the body from `in`.
    connection.in.clear();
    connection.close();
}

void WebServices::answer(Connection& connection, const std::string& target) {
    // Noted with its query and before any reply is chosen, so scripted requests are listed, too.
    m_requests.push_back(target);
    const size_t mark = std::min(target.find('?'), target.size());
    const std::string path = target.substr(0, mark);
    const auto scripted = std::find_if(m_scripted.begin(), m_scripted.end(), [&](const Scripted& each) { return each.path == path; });
    // Checked before everything else, so a test can replace the reply to any path.
    if (scripted != m_scripted.end()) {
        connection.send(response(scripted->status, scripted->body));
        m_scripted.erase(scripted);
        return;
    }
    if (path == "/translate_a/single") return connection.send(response(200, translate(parseQuery(bodyOf(connection.in)))));
    if (path == "/gameservice/www/gateway/json.php") return connection.send(response(200, judgeUpload(connection.in)));
    if (std::string archive; downloads::read(path, archive)) return connection.send(response(200, archive, "application/zip"));
    Query query = parseQuery(mark < target.size() ? target.substr(mark + 1) : "");
    std::string body;
    m_game.changeRealm([&](Realm& realm) { body = bodyFor(realm, path, query); });
    // An empty body means an unknown path, so a service in `bodyFor` must not return one.
    connection.send(body.empty() ? response(404, "{}") : response(200, body));
}

// `query` is not const because the services look names up with `[]`, which adds a missing one as
// empty text.
std::string WebServices::bodyFor(Realm& realm, const std::string& path, Query& query) {
    if (path == "/login") return logIn(realm, query);
    if (path == "/openIdBind") return findBinding(realm, query);
    if (path == "/account") return changeBinding(realm, query);
    if (path == "/restart") return startNewGame(realm);
    if (path == "/status") return status();
    if (path == "/gameservice/getserverlist.php") return serverList();
    return "";
}

std::string WebServices::logIn(Realm& realm, Query& query) {
    kept::Accounts& accounts = realm.of<kept::Accounts>();
    // If the saved game was copied from another device, continue it: the account that this device remembers belongs to an earlier game.
    const bool isCopy = m_game.isKept() && accounts.has_device() && accounts.device() != query["deviceCode"];
    std::string openId = isCopy ? "" : query["openid"];
    if (openId.empty()) openId = accounts.latest();
    // The server may have lost the account that the device remembers: then create it again.
    if (!accountsOf(realm).count(openId)) foundCity(realm, openId);
    accounts.set_latest(openId);
    // Stored after the comparison above. From the next log-in on, this device is the known one and
    // its own open id counts again.
    accounts.set_device(query["deviceCode"]);
    return result(
        0, "",
        {{"openid", openId}, {"uid", accountsOf(realm)[openId].uid()}, {"server", "127.0.0.1"}, {"port", m_game.port()}, {"region", "1"}});
}

// Distinguishes an unknown account, an account without a binding for the channel, and a binding,
// whose social account it returns.
std::string WebServices::findBinding(Realm& realm, Query& query) {
    const auto account = accountsOf(realm).find(query["openid"]);
    if (account == accountsOf(realm).end()) return result(badRequest, "no such account");
    const auto binding = account->second.bindings().find(query["channel"]);
    if (binding == account->second.bindings().end()) return result(notBound, "");
    return result(bound, "", {{"account", binding->second}});
}

std::string WebServices::changeBinding(Realm& realm, Query& query) {
    const std::string channel = query["channel"], social = query["account"], type = query["type"];
    if (channel.empty() || social.empty()) return result(badRequest, "no account named");
    // Searches the other way round: from the social account to the open id. The request needs no
    // open id for this.
    if (type == "isbind") {
        for (auto& [openId, account] : accountsOf(realm)) {
            const auto binding = account.bindings().find(channel);
            if (binding != account.bindings().end() && binding->second == social) return result(0, "", openIdContent(openId));
        }
        return result(notBound, "");
    }
    const auto account = accountsOf(realm).find(query["openid"]);
    if (account == accountsOf(realm).end()) return result(badRequest, "no such account");
    // Any type other than "isbind" and "unbind" binds, replacing the account's earlier binding for
    // that channel.
    if (type == "unbind") {
        if (!account->second.mutable_bindings()->erase(channel)) return result(notBound, "");
    } else {
        (*account->second.mutable_bindings())[channel] = social;
    }
    return result(0, "", openIdContent(account->first));
}

std::string WebServices::startNewGame(Realm& realm) {
    std::string openId;
    // Takes the first free name: if "new-1" and "new-2" exist, it becomes "new-3". The empty start
    // value makes the loop run at least once.
    for (int number = 1; openId.empty() || accountsOf(realm).count(openId); ++number) openId = "new-" + std::to_string(number);
    foundCity(realm, openId);
    // The new account does not replace the latest one yet; that happens when the client logs in
    // with this open id.
    return result(0, "", openIdContent(openId));
}

std::string WebServices::status() const {
    if (!m_closedSeconds) return JsonObject{{"code", 0}};
    return JsonObject{{"code", 1}, {"message", m_closedMessage}, {"timelist", m_closedSeconds}};
}

std::string WebServices::serverList() const {
    // The game's port is asked for each time, since the system may have chosen it.
    const JsonObject server{
        {"id", 1}, {"port", m_game.port()}, {"new", 1}, {"name", "Local"}, {"recommend", 1}, {"zone", "1"}, {"ip", "127.0.0.1"},
    };
    return JsonObject{{"serverList", JsonList{server}}, {"lastLoggedServer", "1"}, {"country", 0}};
}

}
