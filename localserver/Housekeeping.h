// What whoever runs a server does with its folder, and what the server does there by itself while it runs.
//
// "maintenance.json" announces repairs: { "startDate": "2026-12-24T20:00:00Z", "message": "New streets" }. Five
// minutes before, players are told and sent out, and wait at the door until the file is gone.
//
// "copies" holds a sound copy of the database for each day of the last week.
#pragma once
#include <optional>

#include "localserver/Service.h"

class Housekeeping {
public:
    explicit Housekeeping(Service& service) : _service(service) { ReadMaintenance(); }
    void Tick();  // four times a second

private:
    void ReadMaintenance();
    void BeginCopy();
    void GoOnCopying();

    Service& _service;
    int _ticks = 0;
    std::string _announced;              // as it stands in the file
    std::optional<Sqlite::Copy> _copy;   // that is being made
    std::string _unfinished, _finished;  // its files
};
