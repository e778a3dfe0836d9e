#pragma once

#include <map>
#include <optional>

#include "Classes/model/ResourceType.h"
#include "Classes/model/city/BuildingJob.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Record of the resources, items and queue that a job uses in the client's model. If the server refuses the job, the booking restores
/// them.
struct Booking {
    /// Creates the booking of a job without an existing building: construction, or opening land.
    Booking();
    Booking(int buildingId, FunBuildInfo& present);
    void takeResources(const BuildingJob& job);
    void takeItems(const BuildingJob& job);
    void useQueue(int qid, double endTime);
    /// Returns the outcome for the job's request, which undoes the booking if the request fails.
    Outcome undoUnlessDone(Outcome outcome = {}) const;

    int number;
    int buildingId = 0;
    std::optional<QueueInfo> queue;
    std::map<int, int> items;
    /// Seconds by which an item has shortened the job.
    int shortened = 0;

private:
    void refund() const;
    void undo(FunBuildInfo& present) const;
    void lengthenAgain(FunBuildInfo& present) const;

    /// The building's record before the job; empty for a new building.
    std::optional<FunBuildInfo> m_building;
    std::map<ResourceType, int> m_resources;
    int m_resourceNews;
};

}
