#pragma once

#include <string>

#include "server/PlayerState.h"
#include "server/Refusal.h"

namespace server {

class Row;

/// The rules of one player's city: buildings, jobs, production and prices. The constructor brings the city up to the present time: it ends
/// due building jobs, delivers stone and feeds the soldiers.
class City {
public:
    explicit City(PlayerState& player);
    /// Brings the city up to the present time in steps, so that temporary effects count up to their end.
    static void settle(PlayerState& player);

    /// Payment with gold: `offered` replaces missing resources and, if `instant` is set, also the waiting time.
    struct Payment {
        std::int64_t offered = 0;
        bool instant = false;
    };

    Refusal build(int type, int plot, int queueId, const Payment& payment);
    Refusal upgrade(int buildingId, int queueId, const Payment& payment);
    Refusal demolish(int buildingId, int queueId);
    /// Ends the building's job, also if a few seconds are left: the clocks of client and server may differ.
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
    /// Shortens a job by this many seconds, free of charge.
    Refusal shorten(ExQueue& queue, std::int64_t seconds);

    ExBuilding* building(int id);
    ExBuilding* buildingAt(int plot);
    /// Returns the highest level among the buildings of this type, except those that are being demolished; 0 if there is none.
    int levelOf(int type) const;
    ExQueue* queue(int id);
    /// Returns the builders' queue that works on the building; null if none does.
    ExQueue* queueOf(const ExBuilding& building);
    static bool isBusy(const ExQueue& queue) { return queue.itemid() != 0; }
    /// Whether the queue has this type, is idle and, if it is rented, remains rented for this many seconds.
    bool isFree(const ExQueue& queue, int type, std::int64_t seconds) const;
    std::int64_t output(const ExBuilding& building) const;
    /// The amount of a resource that the depot protects from raiders and from the soldiers' consumption.
    std::int64_t safeAmount(int resource) const;
    /// The number of wounded for whom the hospitals still have room. Soldiers who are being healed need no bed.
    int freeBeds() const;
    std::int64_t jobSeconds(const Row& row) const;

    /// Deducts the price from the player's gold. Refuses if he has too little, or if the price is clearly above the one that the client has
    /// offered.
    Refusal payGold(std::int64_t price, std::int64_t offered);
    /// Deducts the resources and items that `costs` lists, and `timePrice` in gold. Missing resources and items cost additional gold; if
    /// the client has offered no gold, they lead to a refusal.
    Refusal pay(const Row& costs, std::int64_t timePrice, std::int64_t offeredGold);
    Refusal takeItem(int id, int count = 1);

private:
    /// Deducts the costs of a job. The building time costs gold only if the job is finished at once.
    Refusal payForJob(const Row& costs, const ExQueue* builders, const Payment& payment);
    /// Adds the produced stone to the player's store, once a minute.
    void carryStone();
    void feedSoldiers();
    void endJobs();
    void endJob(ExQueue& queue);
    void startJob(ExQueue& queue, ExBuilding& building, std::int64_t seconds);
    void raise(ExBuilding& building);
    bool meets(const std::string& conditions) const;
    bool isOpen(int plot) const;

    PlayerState& m_player;
    std::int64_t m_now;
};

}
