// Before the cars run a physics step, the rays of all of them are cast side by side.
#pragma once
#include "cars/simulation/CarPhysicsJobRunner.h"

class CarManagerPhysicsJobScheduler {
public:
    static void Init();  // puts its two systems before the fixed updates
    static void Register(ICarPhysicsJobSource& carManager);
    static void Unregister(ICarPhysicsJobSource& carManager);

private:
    static void ScheduleJobs();
    static void CompleteJobs();
};
