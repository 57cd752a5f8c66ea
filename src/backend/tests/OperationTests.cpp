// What single operations ask the server for, and what they make of its answers.
#include "backend/QvrFirebase.h"
#include "backend/tests/ClientFixture.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class OperationTests : public ClientFixture {
protected:
    OperationTests() {
        Wait(QvrFirebase::Activate(LocalJsonStorage(folder), true, {}));
        _events = Analytics::OnEvent.Subscribe([this](const auto& name, const auto& parameters) {
            auto text = name;
            for (const auto& parameter : parameters)
                text += " " + std::visit([](const auto& value) { return fmt::format("{}", value); }, parameter.value);
            events.push_back(text);
        });
        Wait(client->StartSession());
        WaitUntilTrue([&] { return !client->AnyRequestsInFlight(); });
        Calls();
    }
    ~OperationTests() override { QvrFirebase::Deactivate(); }

    std::vector<std::string> Events() { return std::exchange(events, {}); }
    static std::string Update(const std::string& changes) { return R"({"gameDataUpdate":{)" + changes + "}}"; }
    static std::string Contracts(const std::string& car, const std::string& contracts) {
        return Update(R"("updatedCars":[{"carDefinitionId":")" + car + R"(","contracts":{"updated":[)" + contracts +
                      "]}}]");
    }
    static std::string Contract(const std::string& id, const std::string& more = "") {
        return R"({"id":")" + id + R"(","sourceId":"CarItem_)" + id + R"(","expiresAt":"2100-01-01T00:00:00Z")" + more +
               "}";
    }
    Ref<::Contract> Start(const std::string& car, const std::string& contract) {
        Answers("POST /game-logic/car/" + car + "/contracts/start/regular/tyre", Contracts(car, contract));
        return Wait(client->StartRegularContract(&Car(car), Find<CarEarnableDefinition>("tyre")));
    }
    std::vector<std::string> events;

private:
    Subscription _events;
};

TEST_F(OperationTests, AContractIsStartedRacedCollectedAndCleared) {
    Start("van", Contract("c1"));
    const auto contract = Start("van", Contract("c2", R"(,"races":[{"raceDefinitionId":"race","entryCode":"old"}])"));
    EXPECT_EQ(contract->Id, "c2");
    EXPECT_THAT(Events(), ElementsAre("contract_started van CarItem_c1", "contract_started van CarItem_c2"));
    const Ref race = contract->Races()[0].get();
    Calls();

    // Races report the car that is being driven, the rest the contract's own.
    const std::string path = "POST /game-logic/car/kei/contracts/c2/races/race/";
    Answers(path + "purchase-entry-code",
            Contracts("van", Contract("c2", R"(,"races":[{"raceDefinitionId":"race","entryCode":"new"}])")));
    Wait(client->PurchaseEntryCode(race));
    Answers(path + "result", Contracts("van", Contract("c2", R"(,"state":1,"races":[
        {"raceDefinitionId":"race","completed":true}])")));
    const auto moved = Wait(client->ReportContractRaceResult(race, true, false, 61.5f));
    EXPECT_EQ(moved.RacesCompleted, (IntBeforeAfter{0, 1}));
    EXPECT_EQ(moved.State.After, ContractState::ReadyToCollect);
    EXPECT_THAT(Events(), ElementsAre("race_won van race"));
    Answers("POST /game-logic/car/van/contracts/c2/collect", Contracts("van", Contract("c2", R"(,"state":2)")));
    Wait(client->CollectAndClearSafe(contract));
    EXPECT_THAT(Events(), ElementsAre("contract_completed van CarItem_c2"));
    EXPECT_THAT(
        Calls(),
        ElementsAre(path + "purchase-entry-code",
                    path + R"(result {"entryCode":"new","won":true,"gaveUp":false,"scoringValue":61.5})",
                    "POST /game-logic/car/van/contracts/c2/collect", "POST /game-logic/car/van/contracts/c2/clear"));
}

TEST_F(OperationTests, CollectingForgivesTwoFailures) {
    const auto contract = Start("kei", Contract("c1"));
    Calls();
    Answers("POST /game-logic/car/kei/contracts/c1/clear", {503, ""});
    EXPECT_THROW(Wait(client->CollectAndClearSafe(contract)), RestApiException);
    EXPECT_EQ(Calls().size(), 4u);
    Answers("POST /game-logic/car/kei/contracts/c1/collect", {503, ""});
    EXPECT_THROW(Wait(client->CollectAndClearSafe(contract)), RestApiException);
    EXPECT_EQ(Calls().size(), 3u);
}

TEST_F(OperationTests, WhatTheModelKnowsIsNotAskedFor) {
    Answers("POST /tutorial/step/nitro/complete",
            Update(R"("updatedTutorial":{"completeStepDefinitionIds":["nitro"]})"));
    Answers("POST /game-logic/car/kei/new-alerts/clear", "{}");
    client->GameData().SetData(JsonSerialisation::Deserialize<GameDataUpdate>(
        R"({"updatedNewAlerts":{"carNewAlerts":[{"carDefinitionId":"kei","newEarnableDefinitionIds":["slick"]}]}})"));
    const std::vector items{Find<TireDefinition>("tyre"), Find<TireDefinition>("slick")};
    for (int i = 0; i < 2; ++i) {
        Wait(client->SetCarAsActive(&Car("kei")));
        Wait(client->CompleteTutorialStep(Find<TutorialStepDefinition>("nitro")));
        Wait(client->MarkEarnablesAsSeen(&Car("kei"), items));
        Wait(client->RecordChallengeDefinitionAttempt(Find<ChallengeDefinition>("trial"), 1));  // too low to count
    }
    EXPECT_THAT(Calls(),
                ElementsAre("POST /tutorial/step/nitro/complete",
                            R"(POST /game-logic/car/kei/new-alerts/clear {"earnableDefinitionIds":["tyre","slick"]})"));
}

TEST_F(OperationTests, Purchases) {
    const auto van = Find<CarDefinition>("kei");
    EXPECT_EQ(Wait(client->PurchaseCar(van, van->StockColorOptions[1])), &Car("kei"));
    const auto likeIt = van->StockColorOptions[1];
    EXPECT_THAT(FailureOf(client->PurchaseCar(van, likeIt)),
                HasSubstr("Selected stock color option not found in car definition for kei"));
    Wait(client->PurchaseFromBlackmarket(&Car("kei"), Find<CarEarnableDefinition>("slick"), true));
    Wait(client->PurchaseCarItemPack(&Car("kei"), Find<CarItemPackPurchaseDefinition>("tyres")));
    CurrencyOffer offer;
    offer.CashPortion = Find<OfferCashPortion>("some_cash");
    Wait(client->ProcessCurrencyOfferPurchase(offer));
    EXPECT_THAT(Calls(), ElementsAre(R"(POST /game-logic/purchase/car/kei {"stockColorOptionIndex":1})",
                                     R"(POST /game-logic/purchase/blackmarket/kei/slick {"autoInstall":true})",
                                     "POST /game-logic/purchase/blackmarket/kei/car-item-pack/tyres",
                                     R"(POST /game-logic/purchase/process-currency-offer )"
                                     R"({"cashPortionDefinitionId":"some_cash","platform":"Windows"})"));
    EXPECT_THAT(Events(), ElementsAre("car_purchase kei 2", "blackmarket_purchase slick", "blackmarket_purchase tyres",
                                      "process_currency_offer_purchase"));
    Answers("POST /game-logic/purchase/currency-bundle/purse", Refusal(R"({"errorId":"poor"})"));
    EXPECT_NE(FailureOf(client->PurchaseCurrency(Find<CurrencyBundlePurchase>("purse"))), "");
    EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(OperationTests, MailIsMarkedAtOnceAndTakenBackWhereTheServerFails) {
    const auto mailJson = [](const std::string& state) {
        return R"({"id":"m1","content":{"subject":"Hi"},)" + state + "}";
    };
    Answers("GET /account/mailbox/mail", R"({"mails":[)" + mailJson(R"("rewardsAwaitingCollection":true)") + "]}");
    const auto mail = Wait(client->RetrieveAllMail()).at(0);
    EXPECT_EQ(client->Mailbox().TotalCount(), 1) << "the session began with two";
    EXPECT_EQ(client->Mailbox().RewardsAwaitingCollectionCount(), 1);
    Answers(
        "POST /account/mailbox/mail/m1/read",
        R"({"mail":)" + mailJson(R"("read":true,"rewardsAwaitingCollection":true)") + R"(,"stats":{"unreadCount":0}})");
    const auto reading = client->MarkAsRead(mail), again = client->MarkAsRead(mail);
    EXPECT_TRUE(mail->Read() && again.IsDone());
    Wait(reading);
    EXPECT_EQ(client->Mailbox().UnreadCount(), 0);

    const auto path = "POST /account/mailbox/mail/m1/collect-rewards";
    Answers(path, {503, ""});
    const auto collecting = client->CollectMailReward(mail);
    EXPECT_FALSE(mail->RewardsAwaitingCollection());
    FailureOf(collecting);
    EXPECT_TRUE(mail->RewardsAwaitingCollection());
    Answers(path, R"({"mail":)" + mailJson(R"("read":true)") + "}");
    Wait(client->CollectMailReward(mail));
    EXPECT_FALSE(mail->RewardsAwaitingCollection());
    Wait(client->DeleteMail(mail));
    EXPECT_THAT(client->Mailbox().RetrievedMails(), IsEmpty());
}

TEST_F(OperationTests, APhotoWithoutItsPictureIsNotShared) {
    const auto picture = MakeOwned<Texture>(TextureShape{.width = 8, .height = 8});
    Answers("POST /photo-share/begin", R"({"imageUploadId":"u1","imageUploadUri":")" + server.Url("/store/u1") + "\"}");
    Answers("POST /photo-share/complete", R"({"photoShareUri":"play-qvr://x/p/1"})");
    EXPECT_EQ(Wait(client->GetPhotoShareUri(picture.get())), "play-qvr://x/p/1");
    EXPECT_THAT(Calls().back(), R"(POST /photo-share/complete {"imageUploadId":"u1"})");
    Answers("PUT /store/u1", {403, ""});
    EXPECT_NE(FailureOf(client->GetPhotoShareUri(picture.get())), "");
    EXPECT_THAT(Calls(), testing::Each(testing::Not(HasSubstr("complete"))));
}

TEST_F(OperationTests, APurchaseOutlivesTheScreenThatAsked) {
    const auto path = "POST /game-logic/car/kei/unlock-all-regular-items";
    const auto paid = Update(R"("updatedWallet":{"currencyBundle":{}})");
    Answers(path, {.body = paid, .delay = 0.1});
    CancelSource screen;
    const auto buying = client->UnlockAllRegularItems(&Car("kei"), screen.get_token());
    screen.request_stop();
    EXPECT_TRUE(buying.WasCancelled());
    WaitUntilTrue([&] { return !client->AnyRequestsInFlight(); });
    EXPECT_TRUE(client->GameData().Wallet().CurrencyBundle().IsEmptyOrZero());
    EXPECT_TRUE(client->UnlockAllRegularItems(&Car("kei"), screen.get_token()).WasCancelled());
    EXPECT_EQ(std::ranges::count(Calls(), path), 1);
}

class Advertisement final : public QvrAdvertising::IRewardedAdUnit {
public:
    bool IsAvailable() const override { return true; }
    void LoadAd() override {}
    Task<QvrAdWatchResolution> ShowAd(std::string userId, std::string viewId, CancelToken) override {
        shown += userId + "/" + viewId + " ";
        return Finished(answer);
    }
    std::string shown;
    QvrAdWatchResolution answer = QvrAdWatchResolution::CompleteSkipped;
};

TEST_F(OperationTests, AWatchedAdvertisementIsClaimedUntilTheServerHears) {
    auto& unit = *(QvrAdvertising::SkipRacePassTimer = std::make_unique<Advertisement>());
    auto& advertisement = dynamic_cast<Advertisement&>(unit);
    Answers("POST /rewarded-ads/skip-free-race-pass-timer/start", R"({"watchKey":"w1"})");
    const auto end = R"(POST /rewarded-ads/skip-free-race-pass-timer/end {"watchKey":"w1"})";
    App::Pump();  // the wallet notices that passes are missing
    ASSERT_TRUE(client->GameData().Wallet().CanSkipTimerWithAd());
    EXPECT_EQ(Wait(client->WatchSkipRacePassTimerAd()), QvrAdWatchResolution::CompleteSkipped);
    EXPECT_EQ(advertisement.shown, "a1/w1 ");
    EXPECT_THAT(Calls(), testing::Not(Contains(end)));
    advertisement.answer = QvrAdWatchResolution::CompleteRewarded;
    Answers("POST /rewarded-ads/skip-free-race-pass-timer/end", {503, ""});
    const double from = Time::Now();
    EXPECT_EQ(Wait(client->WatchSkipRacePassTimerAd()), QvrAdWatchResolution::Error);
    EXPECT_GE(Time::Now() - from, 6);
    EXPECT_EQ(std::ranges::count(Calls(), end), 4);
    EXPECT_THAT(Events(), IsEmpty());
    Answers("POST /rewarded-ads/skip-free-race-pass-timer/end", "{}");
    EXPECT_EQ(Wait(client->WatchSkipRacePassTimerAd()), QvrAdWatchResolution::CompleteRewarded);
    EXPECT_THAT(Events(), ElementsAre("rewarded_ad_view TopUpRacePasses TopUpRacePasses"));
    QvrAdvertising::SkipRacePassTimer.reset();
}

TEST_F(OperationTests, APredictionFollowsTheRulesOfTheContract) {
    using enum ContractState;
    using Reason = ContractFailureReason;
    struct Case {
        std::string contract;
        bool won;
        ContractState state;
        Reason reason;
        int races;
    };
    const std::string race = R"({"raceDefinitionId":"race"})", done = R"({"raceDefinitionId":"race","completed":true})";
    const std::string trial = R"(,"challenges":[{"challengeDefinitionId":"trial"}])";
    const std::string late = R"(,"expiresAt":"2020-01-01T00:00:00Z")", sudden = R"(,"features":{"suddenDeath":true})";
    int number = 0;
    for (const auto& [contract, won, state, reason, races] :
         {Case{R"(,"races":[)" + race + "]" + late, true, ReadyToCollect, Reason::None, 1},  // done comes first
          Case{R"(,"races":[)" + race + "]" + trial + late, true, Failed, Reason::Expired, 1},
          Case{R"(,"races":[)" + race + "]" + trial, true, Active, Reason::None, 1},
          Case{R"(,"races":[)" + race + "]", false, Active, Reason::None, 0},
          Case{R"(,"races":[)" + race + "]" + sudden, false, Failed, Reason::SuddenDeath, 0},
          Case{R"(,"races":[)" + done + "]" + trial + R"(,"state":3,"failureReason":1)", true, Failed, Reason::None, 1},
          Case{"", false, ReadyToCollect, Reason::None, 0}}) {
        const auto started = Start("kei", Contract("p" + std::to_string(++number), contract));
        const auto predicted =
            ContractActivitySubmissionBreakdown::Predict(*started, Find<ActivityDefinition>("race"), won);
        EXPECT_EQ(predicted.State.After, state) << contract;
        EXPECT_EQ(predicted.FailureReason.After, reason) << contract;
        EXPECT_EQ(predicted.FailureReason.Before, Reason::None) << contract;
        EXPECT_EQ(predicted.RacesCompleted.After, races) << contract;
    }
}

}  // namespace
