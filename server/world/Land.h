#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ExUserWorld.pb.h"

namespace server {

class Session;
struct PlayerState;

enum PointType { EmptyPoint = 0, CityPoint = 1, CampPoint = 2, FieldPoint = 3, MonsterPoint = 5, ThronePoint = 8 };

/// One kingdom's map: what a seed puts there, always the same at the same place, and what players have changed.
class Land {
public:
    static constexpr int width = 1001, height = 2001;
    static constexpr int throne = 501 + 1000 * width;
    /// Where new players live.
    static constexpr int settlers = 301 + 302 * width;

    /// The kingdoms' names; their ids count from 1.
    static const std::vector<std::string>& kingdoms();
    static bool isKingdom(int id) { return id >= 1 && id <= int(kingdoms().size()); }
    static bool isTile(int tile) { return tile % width > 0 && tile / width > 0 && tile / width < height; }
    /// One number for a tile of any kingdom.
    static int keyOf(int kingdom, int tile) { return tile + kingdom * 10000000; }
    static double distance(int from, int to);
    /// A number that is always the same for this seed.
    static std::uint32_t chance(int seed);

    /// The player's own kingdom.
    explicit Land(Session& session);
    Land(Session& session, int kingdom) : m_session(session), m_kingdom(kingdom) {}

    /// What covers the tile; its `gridID` is the tile by which it is known.
    ExWorldPoint at(int tile) const;
    /// All that stands in a client's window around the tile.
    std::vector<ExWorldPoint> around(int centre) const;
    /// Whether the tile's holder may fight the player: other players and his allies do not.
    bool isRival(const ExWorldPoint& point) const;
    /// The closest city of such a lord; empty land when none is in sight.
    ExWorldPoint nearestRival(int centre) const;
    /// Whether the player's city could stand here.
    bool hasRoom(int tile) const;
    /// The first such place from there on.
    int findRoom(int from) const;

    /// Resources from a field, or lives from a monster.
    void take(int tile, int amount);
    void setOnFire(int tile, int until);

private:
    ExWorldPoint anchoredAt(int tile) const;
    ExWorldPoint grownAt(int tile) const;
    /// Null where no player's city covers the tile.
    const PlayerState* playerOver(int tile) const;
    void addHolder(ExWorldPoint& point) const;

    Session& m_session;
    int m_kingdom;
};

}
