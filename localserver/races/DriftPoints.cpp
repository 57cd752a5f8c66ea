#include "localserver/races/DriftPoints.h"

#include <limits>

#include "cars/events/TrickEvents.h"
#include "gamedata/tricks/TrickTypes.h"
#include "localserver/races/Trail.h"

namespace {

constexpr float Endless = std::numeric_limits<float>::infinity();

bool IsDrift(const Ref<TrickDefinition>& trick) {
    return dynamic_cast<const DriftTrickDefinition*>(trick.Get()) != nullptr;
}

// Whoever drives back or cuts across has lost the way until they are where they left it.
class Way {
public:
    explicit Way(const ActivityUiData::RacePathData& path) : _path(path) {}

    bool IsKeptBy(Vec2 car) {
        constexpr std::size_t ahead = 30;  // places, five metres apart
        constexpr float leash = 40;        // metres
        const auto& places = _path.Positions;
        float nearest = leash;
        const auto from = _next;
        for (auto i = from; i < from + ahead && (_path.IsClosed || i < places.size()); ++i)
            if (const float distance = glm::distance(places[i % places.size()], car); distance < nearest)
                nearest = distance, _next = i;
        return nearest < leash;
    }

private:
    const ActivityUiData::RacePathData& _path;
    std::size_t _next = 0;
};

class Tally {
public:
    void Hear(const CarEventEnvelope& envelope) {
        const auto* event = envelope.Event.get();
        const auto* start = dynamic_cast<const TrickOngoingStartedEvent*>(event);
        const auto* end = dynamic_cast<const TrickOngoingEndedEvent*>(event);
        const auto* other = dynamic_cast<const TrickOneShotEvent*>(event);
        if (envelope.SourceId == CarEventSourceId::DriftTrick) {
            if (start) Begin(start->Id);
            if (end) End(end->Success ? end->Score : 0);
        } else if ((start && IsDrift(start->TrickDefinition)) || (other && IsDrift(other->TrickDefinition))) {
            _points = Endless;  // games would count it, and none records it
        }
    }
    // Games go on from what a keyframe says.
    void See(const std::vector<TrickState>& tricks) {
        const int last = _id;
        _running = 0;
        for (const auto& trick : tricks) {
            if (!IsDrift(trick.TrickDefinition)) continue;
            if (trick.Id != last) Begin(trick.Id);
            if (trick.Phase == TrickPhase::Ongoing) _running = trick.Score;
            if (trick.Phase == TrickPhase::Completed && trick.Id != last) End(trick.Score);
        }
    }
    void Count(bool counts) {
        if (counts == _counts) return;
        if (_counts) Add(_running);
        _before = _running;
        _counts = counts;
    }
    float Sum() {
        Count(false);
        return _points;
    }

private:
    void Begin(int id) {
        _id = id;
        _running = _before = 0;
    }
    void End(float score) {
        if (_counts) Add(score);
        _running = _before = 0;
    }
    void Add(float score) { _points += std::max(score - _before, 0.0f); }

    bool _counts = true;
    float _points = 0;
    int _id = 0;                      // of the last drift
    float _running = 0, _before = 0;  // what it has earned, and what of that before it counted
};

}  // namespace

float DriftPoints::Of(const CarReplay& drive, const RaceDefinition& race) {
    const auto trail = Trail::Of(drive);
    if (!trail) return Endless;
    auto events = drive.CarSimulatorEvents;
    events.insert(events.end(), drive.TrickSimulatorEvents.begin(), drive.TrickSimulatorEvents.end());
    std::ranges::stable_sort(events, {}, &CarReplayEvent::Frame);
    Way way(race.Ui().RacePath);
    Tally tally;
    auto event = events.begin();
    for (const auto& moment : *trail) {
        for (; event != events.end() && event->Frame.Index <= moment.frame; ++event) tally.Hear(event->EventEnvelope);
        if (moment.keyframe) tally.See(moment.keyframe->CarState.TrickStates);
        tally.Count(way.IsKeptBy(moment.place));
    }
    return tally.Sum();
}
