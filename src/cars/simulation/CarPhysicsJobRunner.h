// One batch of rays: queued, cast, read back in the order in which they were queued. Threads (`useJobs`) pay off for
// big batches only: a car's rays take less time than it takes to wake a thread.
#pragma once
#include <vector>

#include "engine/core/Job.h"
#include "engine/physics/Physics.h"

// The place of a ray in its batch.
struct CarPhysicsJobTicket {
    int Id = 0;
};

class CarPhysicsJobRunner;

// Whoever needs rays in each physics step queues them, and reads the results before the step runs.
class ICarPhysicsJobSource {
public:
    virtual ~ICarPhysicsJobSource() = default;
    virtual void AddPhysicsJobs(CarPhysicsJobRunner& runner) = 0;
    virtual void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) = 0;
};

class CarPhysicsJobRunner {
public:
    explicit CarPhysicsJobRunner(bool useJobs) : _useJobs(useJobs) {}

    void Setup();
    CarPhysicsJobTicket AddRaycastJob(const RaycastCommand& command);
    void AddRaycastJobs(const std::vector<RaycastCommand>& commands, std::vector<CarPhysicsJobTicket>& tickets);
    void Schedule();
    void Complete();
    const RaycastHit& GetJobResult(CarPhysicsJobTicket ticket) const { return _results[std::size_t(ticket.Id)]; }
    void GetJobResults(const std::vector<CarPhysicsJobTicket>& tickets, std::vector<RaycastHit>& results) const;
    void CleanUp();

private:
    void CastAll();

    bool _useJobs;
    std::vector<RaycastCommand> _commands;  // both keep their memory from step to step
    std::vector<RaycastHit> _results;
    Job _activeJob;
};
