/*
 * Keeps the frames of a drive in flat lists and finds them again by frame number. AddFrame
 * appends, so calling it in frame order is what keeps the event lists sorted. ReadFrame gathers
 * everything that belongs to one frame, and Check tests lists that were filled elsewhere before
 * they are played.
 */
#include "cars/replay/ReplayRecords.h"

#include <algorithm>
#include <stdexcept>

#include "cars/replay/ReplayLimits.h"

DESCRIBE(ReplayRecords);

namespace {

// Searches from the front and gives the first match, or null. The pointer leads into the vector
// and is good until that changes.
template<class T>
const T* FindFrame(const std::vector<T>& list, FrameIndex frame) {
    const auto found = std::ranges::find(list, frame, &T::Frame);
    return found == list.end() ? nullptr : &*found;
}

void CollectEvents(const std::vector<CarReplayEvent>& events, FrameIndex frame, std::vector<CarEventEnvelope>& output) {
    // The caller's list is reused from frame to frame, so the last frame's events have to go
    // first.
    output.clear();
    for (const auto& event : events)
        if (event.Frame == frame) output.push_back(event.EventEnvelope);
}

}  // namespace

void ReplayRecords::AddFrame(FrameIndex frame, const CarInput& input,
                             const std::vector<CarEventEnvelope>& carSimulatorEvents,
                             const std::vector<CarEventEnvelope>& trickSimulatorEvents) {
    // An input carries no frame number; its place in the list stands for it. Each frame therefore
    // needs exactly one call, without gaps.
    FrameInputs.push_back(input);
    for (const auto& event : carSimulatorEvents) CarSimulatorEvents.push_back({frame, event});
    for (const auto& event : trickSimulatorEvents) TrickSimulatorEvents.push_back({frame, event});
}

CarReplayFrame ReplayRecords::ReadFrame(FrameIndex frame, FrameIndex first,
                                        std::vector<CarEventEnvelope>& carSimulatorEvents,
                                        std::vector<CarEventEnvelope>& trickSimulatorEvents) const {
    CollectEvents(CarSimulatorEvents, frame, carSimulatorEvents);
    CollectEvents(TrickSimulatorEvents, frame, trickSimulatorEvents);
    // With a first frame of 100, frame 103 reads input 3. Past the last input at() throws, and so
    // it does for a frame before the first, whose negative difference becomes a huge index.
    return {FindKeyframe(frame) != nullptr, FindTeleportation(frame) != nullptr,
            FrameInputs.at(std::size_t(frame.Index - first.Index))};
}

const CarReplayKeyframe* ReplayRecords::FindKeyframe(FrameIndex frame) const { return FindFrame(Keyframes, frame); }
const CarTeleportation* ReplayRecords::FindTeleportation(FrameIndex frame) const {
    return FindFrame(Teleportations, frame);
}

// The end is exclusive: from 0 to 10, frames 0 to 9 pass. Keyframes and teleports may number 11
// each, a cap that is needed since repeated frames count as sorted. FrameInputs isn't looked at
// here.
void ReplayRecords::Check(FrameIndex first, FrameIndex end) const {
    const auto checkFrames = [&](const auto& list, const char* what) {
        // Equal neighbours are in order, as several events can share a frame.
        if (!std::ranges::is_sorted(list, {}, [](const auto& entry) { return entry.Frame; }))
            throw std::invalid_argument("The recording is damaged: time goes back at a " + std::string(what));
        for (const auto& entry : list)
            if (entry.Frame < first || entry.Frame >= end)
                throw std::invalid_argument("The recording is damaged: a " + std::string(what) + " lies at frame " +
                                            std::to_string(entry.Frame.Index) + ", not between " +
                                            std::to_string(first.Index) + " and " + std::to_string(end.Index));
    };
    checkFrames(Keyframes, "keyframe");
    checkFrames(CarSimulatorEvents, "car event");
    checkFrames(TrickSimulatorEvents, "trick event");
    checkFrames(Teleportations, "teleport");
    // One for each frame, and the one that ends it.
    if (const auto most = std::size_t(end.Index - first.Index) + 1;
        Keyframes.size() > most || Teleportations.size() > most)
        throw std::invalid_argument("The recording is damaged: it tells more than happens in its time");
    for (const auto& keyframe : Keyframes) ReplayLimits::Check(keyframe.CarState);
    for (const auto& teleportation : Teleportations) ReplayLimits::Check(teleportation);
    for (const auto* events : {&CarSimulatorEvents, &TrickSimulatorEvents}) {
        for (const auto& event : *events) {
            const auto* carEvent = event.EventEnvelope.Event.get();
            // Looked up by the event's runtime class, so that its own members are measured and not
            // just those of CarEvent. An empty envelope has nothing to measure.
            const auto* type = carEvent ? TypeRegistry::Find(typeid(*carEvent)) : nullptr;
            if (type) ReplayLimits::Check(*type, dynamic_cast<const void*>(carEvent));
        }
    }
}
