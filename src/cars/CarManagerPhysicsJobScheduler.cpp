/*
 * Lends each enabled car a job runner, lets the car fill it, and schedules its jobs before those
 * of the next car are gathered. CompleteJobs later waits for each runner, hands the results back
 * and frees all runners for the next step. The two have to alternate, since carsWithRunners
 * carries the loans from one to the other.
 */
#include "cars/CarManagerPhysicsJobScheduler.h"

#include <deque>
#include <vector>

#include "engine/frame/FrameLoop.h"
#include "foundation/D.h"

namespace {

std::vector<Ref<ICarPhysicsJobSource>> carManagers;  // in the order in which they were enabled
// A deque, because growing at the end leaves its elements in place; carsWithRunners points at
// them.
std::deque<CarPhysicsJobRunner> jobRunners;          // lent to one car after the other in each step
std::vector<std::pair<Ref<ICarPhysicsJobSource>, CarPhysicsJobRunner*>> carsWithRunners;

}  // namespace

void CarManagerPhysicsJobScheduler::Init() {
    FrameLoop::Add("ScheduleCarManagerPhysicsJobs", &ScheduleJobs);
    FrameLoop::Add("CompleteCarManagerPhysicsJobs", &CompleteJobs);
}

void CarManagerPhysicsJobScheduler::Register(ICarPhysicsJobSource& carManager) { carManagers.push_back(&carManager); }
void CarManagerPhysicsJobScheduler::Unregister(ICarPhysicsJobSource& carManager) {
    std::erase(carManagers, Ref(&carManager));
}

void CarManagerPhysicsJobScheduler::ScheduleJobs() {
    for (const auto& carManager : carManagers) {
        // The number of loans is also the index of the next free runner. With two cars served and
        // two runners, the third car gets a new one.
        if (carsWithRunners.size() == jobRunners.size()) jobRunners.emplace_back(false);
        auto& runner = jobRunners[carsWithRunners.size()];
        carsWithRunners.emplace_back(carManager, &runner);
        runner.Setup();
        try {
            carManager->AddPhysicsJobs(runner);
            runner.Schedule();
        } catch (...) {  // it goes on with what it knew before
            D::Exception(std::current_exception(), dynamic_cast<Object*>(carManager.Get()));
            // Takes the loan back, so CompleteJobs passes this car over and the next car gets the
            // same runner.
            carsWithRunners.pop_back();
        }
    }
}

void CarManagerPhysicsJobScheduler::CompleteJobs() {
    for (const auto& [carManager, runner] : carsWithRunners) {
        // Jobs that were scheduled are completed even if their car is gone by now; only the
        // handing over is skipped.
        runner->Complete();
        try {
            if (carManager) carManager->RetrievePhysicsJobResults(*runner);
        } catch (...) {
            D::Exception(std::current_exception(), dynamic_cast<Object*>(carManager.Get()));
        }
        // Also reached when a car fails to read its results, so one car does not hold up the
        // others.
        runner->CleanUp();
    }
    carsWithRunners.clear();
}
