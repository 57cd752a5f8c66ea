/*
 * Describes races as content: a race refers to its kind, which holds the texts, icon and
 * instructions that races of the kind share. RaceTypes gives known kinds a member each. What a
 * race adds to an activity is its kind, its template and the score range for ghosts.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/EnumLike.h"
#include "gamedata/activities/ActivityDefinition.h"
#include "gamedata/progression/TutorialStepDefinition.h"

class Sprite;
class Template;

class RaceTypeDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> Title, Instructions;
    AssetReference<Sprite> Icon;
    Ref<TutorialStepDefinition> InstructionsTutorialStep;
    AssetReference<Template> InstructionsTemplate;  // of an InstructionalPanelsScreen
    FIELDS_OF_DERIVED(RaceTypeDefinition, GameDatabaseElement, Title, Instructions, Icon, InstructionsTutorialStep,
                      InstructionsTemplate)
};

class RaceTypes : public EnumLike<RaceTypeDefinition> {
public:
    // A member has to stand in the field list below as well to be known to the field table.
    Ref<RaceTypeDefinition> Circuit, Sprint, DriftSprint, DriftAttack, MarkerHunt;
    FIELDS_OF_DERIVED(RaceTypes, EnumLike<RaceTypeDefinition>, Circuit, Sprint, DriftSprint, DriftAttack, MarkerHunt)
};

class RaceDefinition : public ActivityDefinition {
public:
    Ref<RaceTypeDefinition> RaceType;
    AssetReference<Template> RaceTemplate;
    // A run becomes a ghost when its score is above the one and not above the other.
    float MinScoreForValidReplay = 0, MaxScoreForValidReplay = 0;
    FIELDS_OF_DERIVED(RaceDefinition, ActivityDefinition, RaceType, RaceTemplate, MinScoreForValidReplay,
                      MaxScoreForValidReplay)
};
