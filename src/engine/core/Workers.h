// The threads that do the work of OnWorker and Job.
#pragma once

struct Workers {
    // While they rest, whoever hands out work does it at once: threads in a race would end each run otherwise.
    static inline bool AreResting = false;
};
