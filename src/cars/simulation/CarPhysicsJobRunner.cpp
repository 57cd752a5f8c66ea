/*
 * Keeps one list of ray commands and one of hits, in which a ticket is simply the index into both.
 * Calls go Setup, adding, Schedule, Complete, reading, CleanUp: until Complete has returned, the
 * hits are absent, empty or still being written.
 */
#include "cars/simulation/CarPhysicsJobRunner.h"

#include <stdexcept>

void CarPhysicsJobRunner::Setup() { _commands.clear(); }

CarPhysicsJobTicket CarPhysicsJobRunner::AddRaycastJob(const RaycastCommand& command) {
    if (command.maxHits != 1) throw std::invalid_argument("Scheduled RaycastCommand must have a max hits of 1.");
    _commands.push_back(command);
    return {int(_commands.size()) - 1};
}

void CarPhysicsJobRunner::AddRaycastJobs(const std::vector<RaycastCommand>& commands,
                                         std::vector<CarPhysicsJobTicket>& tickets) {
    tickets.clear();
    for (const auto& command : commands) tickets.push_back(AddRaycastJob(command));
}

void CarPhysicsJobRunner::Schedule() {
    // Every hit has its slot before the job starts, so CastAll never moves the memory. No ray may
    // be added from here until Complete, as CastAll runs to the end of the commands.
    _results.assign(_commands.size(), {});
    if (_useJobs) _activeJob = Job([this] { CastAll(); });
}

void CarPhysicsJobRunner::Complete() {
    if (_useJobs)
        _activeJob.Wait();
    else
        CastAll();
}

void CarPhysicsJobRunner::CastAll() {
    for (std::size_t i = 0; i < _commands.size(); ++i) _results[i] = Physics::Raycast(_commands[i]);
}

void CarPhysicsJobRunner::GetJobResults(const std::vector<CarPhysicsJobTicket>& tickets,
                                        std::vector<RaycastHit>& results) const {
    results.clear();
    for (const auto ticket : tickets) results.push_back(GetJobResult(ticket));
}

void CarPhysicsJobRunner::CleanUp() {
    // The job reads and writes both lists, so it has to end before they are emptied.
    _activeJob.Wait();
    _commands.clear();
    _results.clear();
}
