#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/model/world/ways.h"
#include "ExUserWorld.pb.h"

namespace server {

class Session;
struct PlayerState;

enum PointType { EmptyPoint = 0, CityPoint = 1, CampPoint = 2, FieldPoint = 3, MonsterPoint = 5, ThronePoint = 8 };

/// The map of one kingdom. Cities, fields and monsters are generated from a seed, always the same at the same place; only what
/// players change is stored.
class Land {
public:
    static constexpr int width = game::ways::mapWidth, height = game::ways::mapHeight, throne = game::ways::throneIndex;
    /// The tile at which new players settle.
    static constexpr int settlers = 301 + 302 * width;

    /// The kingdoms' original names; their ids count from 1. Kings can change them: see `nameOfKingdom`.
    static const std::vector<std::string>& kingdoms();
    static bool isKingdom(int id) { return id >= 1 && id <= int(kingdoms().size()); }
    static bool isTile(int tile) { return game::ways::isTile(tile); }
    /// Returns a number that identifies a tile among all kingdoms.
    static int keyOf(int kingdom, int tile) { return tile + kingdom * 10000000; }
    static double distance(int from, int to);
    /// Returns a pseudo-random number that depends only on the seed.
    static std::uint32_t chance(int seed);

    /// Creates the map of the player's own kingdom.
    explicit Land(Session& session);
    Land(Session& session, int kingdom) : m_session(session), m_kingdom(kingdom) {}

    /// Returns what covers the tile. Its `gridID` is the main tile of the city, field or monster.
    ExWorldPoint at(int tile) const;
    /// Returns everything that a client shows when its view is centred on this tile.
    std::vector<ExWorldPoint> around(int centre) const;
    /// Whether the player may fight the tile's holder. He may not fight allies or other players. Also true without a holder.
    bool isRival(const ExWorldPoint& point) const;
    /// Returns the cities in view of lords whom the player may fight, the closest first.
    std::vector<ExWorldPoint> rivals(int centre) const;
    /// Whether the player's city could stand here.
    bool hasRoom(int tile) const;
    /// Searches from `from` on for a tile with room for a city, and returns it.
    int findRoom(int from) const;

    /// Removes `amount` resources from the field on this tile, or `amount` lives from the monster.
    void take(int tile, int amount);
    void setOnFire(int tile, int until);

private:
    ExWorldPoint anchoredAt(int tile) const;
    ExWorldPoint grownAt(int tile) const;
    /// Returns the player whose city covers the tile; null if there is none.
    const PlayerState* playerOver(int tile) const;
    void addHolder(ExWorldPoint& point) const;

    Session& m_session;
    int m_kingdom;
};

}
