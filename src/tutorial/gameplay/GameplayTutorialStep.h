// A step of the first drive.
#pragma once
#include "cars/CarManager.h"
#include "cars/ICarProvider.h"
#include "foundation/ISceneBuildBakeable.h"
#include "foundation/Scopes.h"
#include "world/Course.h"

enum class TutorialStepProgression { RepeatStep, NextStep, Skip, SkipAllTutorials };

class GameplayTutorialStep : public Component {
public:
    using CarProviderRef = std::shared_ptr<const ICarProvider>;

    virtual bool CanSkipStep() const { return false; }
    // Cancelled once something else has decided. It gives back all that it took before it ends.
    virtual Task<TutorialStepProgression> Run(CarProviderRef carProvider, CancelToken ct) = 0;
    FIELDS(GameplayTutorialStep)

protected:
    static Task<> PlaceCar(Ref<CarManager> car, Ref<SceneObject> place, CancelToken ct);  // it settles there
    // Closes roads of the city for as long as it is held.
    static Scope SetupBarriersScope(bool commonBarriers, bool nitroBarriers, bool sprintBarriers,
                                    bool drivingTutorialBarriers);
};

// Closed roads. They stand in the district, and only lessons show them.
class TutorialBarriers final : public Component, public ISceneBuildBakeable {
public:
    std::vector<Ref<SceneObject>> CommonBarriers, DrivingTutorialBarriers, NitroTutorialBarriers,
        SprintTutorialBarriers;
    void SetupBarriers(bool enableCommonBarriers, bool enableNitroBarriers, bool enableSprintBarriers,
                       bool drivingTutorialBarriers) const;
    void HideAllBarriers() const { SetupBarriers(false, false, false, false); }
    void Awake() override { HideAllBarriers(); }
    void BakeForBuild() override { HideAllBarriers(), Owner().SetActive(true); }
    FIELDS(TutorialBarriers, CommonBarriers, DrivingTutorialBarriers, NitroTutorialBarriers, SprintTutorialBarriers)
};

// Stands where one of the district's lessons begins. A way on the same object leads along it.
class LessonPlace final : public Component {
public:
    static Course Find(const std::string& lesson);
    void Awake() override;
    FIELDS(LessonPlace, _lesson)

private:
    std::string _lesson;
};
