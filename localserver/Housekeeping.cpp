#include "localserver/Housekeeping.h"

#include <array>
#include <filesystem>

#include "engine/services/Files.h"
#include "gamedata/json/JsonSerialisation.h"

static constexpr int TicksPerSecond = 4, TicksPerMinute = 60 * TicksPerSecond;

void Housekeeping::Tick() {
    ++_ticks;
    if (_ticks % TicksPerMinute == 0) _service.files.ClearUploads();
    try {
        if (!_copy && _ticks % TicksPerMinute == TicksPerMinute / 2) BeginCopy();
        GoOnCopying();
    } catch (const std::exception& error) {
        _copy.reset();
        std::error_code ignored;
        std::filesystem::remove(_unfinished, ignored);
        _service.Say("The database cannot be copied: {}", error.what());
    }
    // The last: where the file cannot be read, the rest is done all the same.
    if (_ticks % (5 * TicksPerSecond) == 0) ReadMaintenance();
}

void Housekeeping::ReadMaintenance() {
    const auto file = _service.options.dataFolder + "/maintenance.json";
    const auto text = std::filesystem::exists(file) ? Files::Read(file) : std::string();
    if (text == std::exchange(_announced, text)) return;
    _service.announced = _service.options.maintenance;
    if (text.empty()) return _service.Say("No repairs are announced any more");
    try {
        auto announced = JsonSerialisation::Deserialize<MaintenanceState>(text);
        if (announced.StartDate == NoDate) throw std::invalid_argument("it has no startDate");
        announced.Allowed = true;
        _service.announced = announced;
        _service.Say("Repairs are announced for {}", ToIso8601(announced.StartDate));
    } catch (const std::exception& error) {
        _service.Say("{} cannot be read: {}", file, error.what());
    }
}

void Housekeeping::BeginCopy() {
    if (!_service.database.Query("SELECT 1 FROM accounts").Next()) return;  // nobody has anything to lose
    using namespace std::chrono;
    constexpr std::array days{"sunday", "monday", "tuesday", "wednesday", "thursday", "friday", "saturday"};
    const auto today = floor<std::chrono::days>(_service.Now());
    const auto folder = _service.options.dataFolder + "/copies";
    _finished = fmt::format("{}/{}.sqlite", folder, days[weekday(today).c_encoding()]);
    std::error_code missing;
    const auto age =
        std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(_finished, missing);
    const bool wasClockAhead = age < hours(0);
    if (!missing && age < hours(24) && !wasClockAhead) return;
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().string().contains(".part")) std::filesystem::remove(file);  // the server was killed meanwhile
    _unfinished = Files::TemporaryBeside(_finished);
    _copy.emplace(_service.database, _unfinished);
}

// Nobody waits for more than a piece of it.
void Housekeeping::GoOnCopying() {
    constexpr int pages = 500;
    if (!_copy || !_copy->GoOn(pages)) return;
    _copy.reset();
    Files::Publish(_unfinished, _finished);
}
