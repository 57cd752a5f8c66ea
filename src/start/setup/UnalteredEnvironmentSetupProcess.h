// Plays with the content that came with the program and asks nobody before the sign-in.
#pragma once
#include "start/setup/IEnvironmentSetupProcess.h"

class UnalteredEnvironmentSetupProcess final : public IEnvironmentSetupProcess {
public:
    Task<Output> Execute(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen, CancelToken ct) override;

    static LocalJsonStorage Storage();  // whichever server the game plays on
};

class UnalteredEnvironmentSetupProcessFactory final : public EnvironmentSetupProcessFactory {
public:
    std::shared_ptr<IEnvironmentSetupProcess> Create(const QvrBootstrapperPreferences&) const override {
        return MakeOwned<UnalteredEnvironmentSetupProcess>();
    }
};
