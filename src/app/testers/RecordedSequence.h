// Drives that were recorded to be filmed together.
#pragma once
#include "cars/replay/CarReplay.h"
#include "foundation/ISceneBuildBakeable.h"
#include "gamedata/carbuild/CarBuild.h"
#include "model/PlayerMetadata.h"

// One car of a sequence. It keeps its drive as the bytes of a replay file.
class SequenceCar {
public:
    std::string ReferenceName = "Sequence Car";
    Flair Flairs;
    CarBuild Build;

    bool HasReplay() const { return !_replayData.empty(); }
    std::shared_ptr<const CarReplay> Replay() const;  // throws without one, or where its bytes are damaged
    void SetReplay(std::shared_ptr<const CarReplay> replay);

private:
    mutable std::shared_ptr<const CarReplay> _deserializedReplay;
    int _serializerVersion = 0;
    std::vector<std::uint8_t> _replayData;

public:
    FIELDS(SequenceCar, ReferenceName, Flairs, Build, _serializerVersion, _replayData)
};

class RecordedSequence final : public Asset {
public:
    std::vector<SequenceCar> Actors;
    FIELDS(RecordedSequence, Actors)
};

// Plays a sequence in an editor; in the game it does nothing.
class RecordedSequenceRunner final : public Component, public ISceneBuildBakeable {
public:
    Ref<RecordedSequence> Sequence;
    bool NameOverlays = true;
    FIELDS(RecordedSequenceRunner, Sequence, NameOverlays)

    void BakeForBuild() override {}
};
