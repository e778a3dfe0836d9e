#pragma once

#include <map>
#include <optional>

#include "Classes/model/ResourceType.h"
#include "Classes/model/city/BuildingJob.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// What a job has taken here, to give it back when the server does not carry it out.
struct Booking {
    /// For a new building, or for land.
    Booking();
    Booking(int buildingId, FunBuildInfo& present);
    void takeResources(const BuildingJob& job);
    void takeItems(const BuildingJob& job);
    void useQueue(int qid, double endTime);
    /// For the request.
    Outcome undoUnlessDone(Outcome outcome = {}) const;

    int number;
    int buildingId = 0;
    std::optional<QueueInfo> queue;
    std::map<int, int> items;
    /// Seconds by which an item has shortened the job.
    int shortened = 0;

private:
    void giveBack() const;
    void undo(FunBuildInfo& present) const;
    void lengthenAgain(FunBuildInfo& present) const;

    /// As it was; none for a new building.
    std::optional<FunBuildInfo> m_building;
    std::map<ResourceType, int> m_resources;
    int m_resourceNews;
};

}
