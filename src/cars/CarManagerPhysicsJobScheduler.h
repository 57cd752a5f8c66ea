// Before the cars run a physics step, the rays of all of them are cast side by side.
#pragma once

class CarManager;

class CarManagerPhysicsJobScheduler {
public:
    static void Init();  // puts its two systems before the fixed updates
    static void Register(CarManager& carManager);
    static void Unregister(CarManager& carManager);

private:
    static void ScheduleJobs();
    static void CompleteJobs();
};
