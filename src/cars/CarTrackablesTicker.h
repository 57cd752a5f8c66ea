// Counts the tricks that missions and milestones ask for while the player drives, and reports them to the server: when
// they complete something, when the world map opens, and at the end.
//
// What a failed report carried is counted again with what came since.
#pragma once
#include "cars/ICarProvider.h"
#include "foundation/CancelOnDisposeCts.h"
#include "gamedata/progression/TrackableDefinition.h"
#include "model/player/GameData.h"

// The part of the game server that it needs.
class ITrackablesServer {
public:
    virtual ~ITrackablesServer() = default;
    virtual ::GameData& GameData() = 0;
    // Applies the server's answer to the game data before it ends.
    virtual Task<> ReportTrackablesProgress(std::vector<TrackableProgress> trackableProgresses,
                                            CancelToken ct = {}) = 0;
};

class CarTrackablesTicker {
public:
    CarTrackablesTicker(ITrackablesServer& gameServerClient, const ICarProvider& carProvider, Event<>& onWorldMapOpened,
                        CancelToken ct);
    CarTrackablesTicker(const CarTrackablesTicker&) = delete;
    ~CarTrackablesTicker() { Dispose(); }

    Task<> TryPostAccumulatedProgress();
    bool WillAccumulatedProgressTriggerChange() const;
    bool IsAnythingInterestedInTrackableProgress(const Ref<TrackableDefinition>& trackableDefinition) const;
    void Dispose();  // reports what is left

private:
    // A report may end after the ticker.
    struct Counts {
        std::vector<TrackableProgress> entries;
        bool isPosting = false;
        void Add(const TrackableProgress& progress);
        int Of(const Ref<TrackableDefinition>& trackable) const;
    };
    static Task<> Post(std::shared_ptr<Counts> counts, std::vector<TrackableProgress> report, Task<> answer,
                       CancelToken ct);
    Task<> UpdateLoop(CancelToken ct);
    void CountTricks();

    ITrackablesServer& _gameServerClient;
    const ICarProvider& _carProvider;
    std::shared_ptr<Counts> _accumulatedProgress = std::make_shared<Counts>();
    CancelOnDisposeCts _cts;
    bool _isDisposed = false;
    Subscription _onWorldMapOpened;
};
