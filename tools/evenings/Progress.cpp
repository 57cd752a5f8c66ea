// What comes of playing: missions, milestones, lessons, letters.
#include "gamedata/GameDatabase.h"
#include "tools/evenings/Deed.h"

namespace {

// Trick and number are drawn here and captured, so calling again reports the same jumps and not
// new ones. The 1 keeps the number above zero.
const Deed Jump("jumps", [](GameServerClient& client) -> Deed::Call {
    const auto trick = AnyDefinition<TrackableDefinition>([](const auto& one) { return one.TrackedByClient; });
    return [&client, trick, times = 1 + Random::Below(20)] { return client.ReportTrackablesProgress(trick, times); };
});

// An empty call says that there is nothing to collect now. A completed mission can be picked until
// it counts as collected, so one whose collection failed is found again.
const Deed CollectMission("collects a mission", [](GameServerClient& client) -> Deed::Call {
    const auto mission = AnyOf(client.GameData().DailyMissions().Missions(),
                               [](const Mission& one) { return one.Completed() && !one.Collected(); });
    if (!mission) return {};
    return [&client, mission] { return client.CollectMission(mission); };
});

const Deed CollectMilestone("collects a milestone", [](GameServerClient& client) -> Deed::Call {
    const auto milestone =
        AnyOf(client.GameData().Milestones(), [](const Milestone& one) { return one.IsReadyToLevelUp(); });
    if (!milestone) return {};
    return [&client, milestone] { return client.CollectMilestone(milestone); };
});

// Goes by the player's own tutorial state, so a step that no longer needs completing is not
// picked.
const Deed Learn("has learnt something", [](GameServerClient& client) -> Deed::Call {
    const auto lesson = AnyDefinition<TutorialStepDefinition>(
        [&](TutorialStepDefinition& one) { return client.GameData().Tutorial().NeedsToCompleteStep(&one); });
    if (!lesson) return {};
    return [&client, lesson] { return client.CompleteTutorialStep(lesson); };
});

// Car and item are captured together: the item is marked on the car that it was found for, even if
// another becomes active before the call.
const Deed Look("looks at new items", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    const auto item =
        AnyOf(car->EarnedDefinitions(), [&](auto& one) { return car->CarNewAlerts->IsNewEarnable(&one); });
    if (!item) return {};
    return [&client, car, item] { return client.MarkEarnableAsSeen(car, item); };
});

// Needs nothing beforehand, so there is a call each time. The three deeds below choose from the
// letters that the mailbox has retrieved, and are empty while it has none.
const Deed LookForMail("looks for letters", [](GameServerClient& client) -> Deed::Call {
    return [&client] { return Drop(client.RetrieveAllMail()); };
});
const Deed ReadMail("reads a letter", [](GameServerClient& client) -> Deed::Call {
    const auto mail = AnyOf(client.Mailbox().RetrievedMails(), [](const Mail& one) { return !one.Read(); });
    if (!mail) return {};
    return [&client, mail] { return client.MarkAsRead(mail); };
});
const Deed CollectMail("takes what a letter brings", [](GameServerClient& client) -> Deed::Call {
    const auto mail =
        AnyOf(client.Mailbox().RetrievedMails(), [](const Mail& one) { return one.RewardsAwaitingCollection(); });
    if (!mail) return {};
    return [&client, mail] { return client.CollectMailReward(mail); };
});
// Takes a letter only when ReadMail and CollectMail have nothing left to do with it: an unread
// one, or one whose reward still waits, stays.
const Deed DeleteMail("throws a letter away", [](GameServerClient& client) -> Deed::Call {
    const auto mail = AnyOf(client.Mailbox().RetrievedMails(),
                            [](const Mail& one) { return one.Read() && !one.RewardsAwaitingCollection(); });
    if (!mail) return {};
    return [&client, mail] { return client.DeleteMail(mail); };
});

}  // namespace
