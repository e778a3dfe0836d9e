#pragma once

#include <string>

#include "server/PlayerState.h"
#include "server/Refusal.h"

namespace server {

class Row;

/// The rules of one player's city at this moment: what stands, works and grows there, and what it costs.
/// Making one settles what has happened up to now.
class City {
public:
    explicit City(PlayerState& player);
    /// The same step by step, so that a boost that has ended since the last time counts up to its end.
    static void settle(PlayerState& player);

    /// How gold takes part in a job: it pays what is missing, or also the whole waiting.
    struct Payment {
        std::int64_t offered = 0;
        bool instant = false;
    };

    Refusal build(int type, int plot, int queueId, const Payment& payment);
    Refusal upgrade(int buildingId, int queueId, const Payment& payment);
    Refusal demolish(int buildingId, int queueId);
    /// Clients and server may differ by a moment about when a job ends.
    Refusal finish(int buildingId);
    Refusal move(int buildingId, int plot);
    Refusal collect(int buildingId);
    Refusal boost(int buildingId, int itemId, std::int64_t offeredGold);
    Refusal openLand(int blockId, std::int64_t offeredGold);
    Refusal rentQueue(int queueId);

    Refusal speedUpForFree(int queueId);
    Refusal speedUpWithItem(int queueId, int itemId);
    Refusal speedUpWithGold(int queueId, std::int64_t offeredGold);
    Refusal cancel(int queueId);
    /// Brings the end of a job nearer, for nothing.
    Refusal shorten(ExQueue& queue, std::int64_t seconds);

    ExBuilding* building(int id);
    ExBuilding* buildingAt(int plot);
    /// The highest level among the buildings of a type; 0 when none is finished.
    int levelOf(int type) const;
    ExQueue* queue(int id);
    /// The queue that works on the building.
    ExQueue* queueOf(const ExBuilding& building);
    static bool isBusy(const ExQueue& queue) { return queue.itemid() != 0; }
    /// An idle queue of this kind that stays usable for so long.
    bool isFree(const ExQueue& queue, int type, std::int64_t seconds) const;
    std::int64_t output(const ExBuilding& building) const;
    /// How much of a resource the depot keeps from raiders and soldiers.
    std::int64_t safeAmount(int resource) const;
    /// For how many more wounded the hospitals have room.
    int freeBeds() const;
    std::int64_t jobSeconds(const Row& row) const;

    /// Takes gold when the player has it and has been told no less.
    Refusal payGold(std::int64_t price, std::int64_t offered);
    /// Takes what a table's row costs; gold pays what is missing when some was offered.
    Refusal pay(const Row& costs, std::int64_t timePrice, std::int64_t offeredGold);
    Refusal takeItem(int id, int count = 1);

private:
    /// Takes what a job costs; the builders' time costs gold only when it is done at once.
    Refusal payForJob(const Row& costs, const ExQueue* builders, const Payment& payment);
    /// Stone reaches the store by itself, once a minute.
    void carryStone();
    void feedSoldiers();
    void endJobs();
    void endJob(ExQueue& queue);
    void startJob(ExQueue& queue, ExBuilding& building, std::int64_t seconds);
    bool meets(const std::string& conditions) const;
    bool isOpen(int plot) const;
    double outputFactor(int resource) const;

    PlayerState& m_player;
    std::int64_t m_now;
};

/// The resource that a building type fills, or -1.
int resourceOf(int buildingType);

}
