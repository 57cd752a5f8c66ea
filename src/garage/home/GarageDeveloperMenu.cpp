/*
 * Runs a chain of dialogs in which each choice names the menu to open next. Run loops over Show,
 * which starts the task for a menu; that task builds options and passes them to Ask, and Ask runs
 * the chosen one. Options come from Opens, which only moves on, from Does, which works behind a
 * loading indicator first, or are written out where neither fits. Since a choice runs inside the
 * task of its menu, whatever it throws arrives in Run, which then keeps the same menu.
 */
#include "garage/home/GarageDeveloperMenu.h"

#include "foundation/EnumUtility.h"
#include "foundation/SequenceUtilities.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "model/CarUtilities.h"
#include "model/ContractOffer.h"
#include "shell/UiHelper.h"
#include "ui/Dialog.h"
#include "ui/LoadingIndicator.h"

static constexpr int Pocketful = 10'000;  // credits

// Show yields Closed when the player is done, which ends the loop. Example: if a server call
// chosen in Contracts fails, Attempt gives no value and value_or leaves menu at Contracts.
Task<> GarageDeveloperMenu::Run() {
    // A menu whose choice has failed opens again.
    for (auto menu = Menu::Root; menu != Menu::Closed;) menu = (co_await UiHelper::Attempt(Show(menu))).value_or(menu);
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::Show(Menu menu) {
    switch (menu) {
        case Menu::Root:
            return RootMenu();
        case Menu::Contracts:
            return ContractsMenu();
        case Menu::UberContracts:
            return UberContractsMenu();
        case Menu::DistrictKeyContracts:
            return DistrictKeyContractMenu();
        case Menu::Closed:
            break;
    }
    return Finished(Menu::Closed);
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::Ask(std::string title, std::string body,
                                                         std::vector<Option> options, Option back) {
    auto dialog = DialogBuilder::Create().WithTitle(title).WithBody(body);
    // shown and options run in parallel, with back as the last entry of both, so the place of the
    // chosen button is the place of its action. With two options, back is at index 2.
    std::vector<DialogOptionRef> shown;
    for (const auto& option : options) shown.push_back(DialogOption::Create(option.Text));
    shown.push_back(DialogOption::Create(back.Text, true));
    options.push_back(std::move(back));
    const auto chosen = co_await dialog.AddOptions(shown).Show(_ct);
    co_return co_await options[std::size_t(std::ranges::find(shown, chosen) - shown.begin())].Choose();
}

GarageDeveloperMenu::Option GarageDeveloperMenu::Does(std::string text, Menu next, std::function<Task<>()> work) const {
    // The closure is taken by value as this auto, so next and work live in the task's own frame
    // and hold until it ends, whatever becomes of the option.
    return {std::move(text), [next, work = std::move(work)](this auto) -> Task<Menu> {
                const auto loading =
                    LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
                co_await work();
                co_return next;
            }};
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::RootMenu() {
    const std::string car = ActiveCar()->CarDefinition->AssetName();
    const auto credits = GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(Pocketful);
    return Ask("Debug Menu", "Select an action",
               {Does("+ All " + car + " Items", Menu::Closed,
                     [this] { return _client->DebugGiveAllCarItems(ActiveCar()->CarDefinition, _ct); }),
                Opens(car + " Contracts", Menu::Contracts),
                Does("+5 Levels to " + car, Menu::Root, [this] { return _client->DebugAdd5Levels(ActiveCar(), _ct); }),
                {"Import " + car + " Build from Clipboard",
                 [this](this auto) -> Task<Menu> {
                     const auto import = Import();
                     // Waiting for the end instead of the result keeps a failure from being thrown
                     // here, so its message can be shown and the root menu opened again.
                     co_await import.Ended();
                     if (!import.HasFailed()) co_return Menu::Closed;
                     import.MarkObserved();
                     co_await UiHelper::ShowInfo({.Body = MessageOf(import.Failure())}, UiHelper::DialogTheme::Generic,
                                                 _ct);
                     co_return Menu::Root;
                 }},
                Does("+10,000 Crd", Menu::Root, [=, this] { return _client->DebugGiveCurrency(credits, _ct); }),
                Does("Get all cars", Menu::Root, [this] { return _client->DebugGiveAllCars(_ct); })},
               Opens("Close", Menu::Closed));
}

Task<> GarageDeveloperMenu::Import() {
    const auto build = CarBuild::LoadFromClipboard();
    if (!build.CarDefinition) throw std::runtime_error("There is no car build in the clipboard.");
    if (build.CarDefinition != ActiveCar()->CarDefinition)
        throw std::runtime_error(FormatText("Car Build in clipboard is for a {0} {1}, not for your active car.",
                                            build.CarDefinition->Company->Name, build.CarDefinition->Name));
    // The server comes first: if the call fails, the throw skips SetCar and the garage keeps the
    // car as it was. SetCar then reads the build back from the active car and does not use the one
    // from the clipboard.
    co_await _client->DebugUpdateBuild(ActiveCar(), build, _ct);
    _garageState->SetCar(ActiveCar()->Build());
}

// ---------------------------------------------------------------------------------------------------------------------
// Contracts

static std::vector<Ref<CarEarnableDefinition>> ItemsWithContract(const Car& car, const Wallet& wallet) {
    // An item that only lacks the money is kept, while any other refusal leaves it out.
    std::vector<Ref<CarEarnableDefinition>> items;
    for (const auto& offered :
         CarUtilities::GetContractItemsForLevelIndexRange(*car.CarDefinition, 0, car.LevelInfo().LevelIndex() + 1))
        if (!Refusal::BesidesMoney(ContractOffer::For(car, offered.Item)->WhyNot(car, wallet)))
            items.push_back(offered.Item);
    return items;
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::ContractsMenu() {
    const Ref<Car> car = ActiveCar();
    const auto& contracts = car->ContractsInfo().Contracts();
    std::vector<Option> options;
    using enum ContractColor;
    for (const auto color : {Blue, Orange, Pink}) {
        const auto isOfColor = [=](const auto& contract) { return contract->Color == color; };
        const auto isActive = [=](const auto& contract) {
            return isOfColor(contract) && contract->State() == ContractState::Active;
        };
        if (std::ranges::none_of(contracts, isActive)) continue;
        options.push_back(Does("Complete " + std::string(EnumUtility::NameOf(color)), Menu::Contracts,
                               [=, this, first = *std::ranges::find_if(contracts, isOfColor)] {
                                   return _client->DebugCompleteContract(first, _ct);
                               }));
    }
    // Everything that starts a contract needs a free slot, so with full slots these entries are
    // left out.
    if (!ContractOffer::AreSlotsFull(*car)) {
        options.push_back(Does("+ Currency Contract", Menu::Contracts, [=, this](this auto) -> Task<> {
            co_await _client->StartCurrencyContract(car, GameDatabase::First<CurrencyTypes>().ContractTokens, _ct);
        }));
        // The entry appears only when there is something to draw from, so RandomOrDefault never
        // has an empty list. The lambda keeps its own copy of items.
        if (const auto items = ItemsWithContract(*car, _client->GameData().Wallet()); !items.empty())
            options.push_back(Does("+ Random Regular Contract", Menu::Contracts, [=, this](this auto) -> Task<> {
                co_await _client->StartRegularContract(car, SequenceUtilities::RandomOrDefault(items), _ct);
            }));
        options.push_back(Opens("Uber Contracts", Menu::UberContracts));
        options.push_back(Opens("District Key Contracts", Menu::DistrictKeyContracts));
    }
    return Ask("Debug Menu", "Select an action", std::move(options), Opens("Back", Menu::Root));
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::UberContractsMenu() {
    std::vector<Option> options;
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>())
        options.push_back(Does(district->Name.ToString(), Menu::Closed,
                               [=, this] { return _client->DebugStartUberContract(district, _ct); }));
    return Ask("Uber Contracts", "Select a district to start an Uber Contract in", std::move(options),
               Opens("Back", Menu::Root));
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::DistrictKeyContractMenu() {
    std::vector<Option> options;
    // This choice needs a district, which a Menu value cannot carry, so it opens the key menu
    // itself. That menu thus runs inside this one, and a failed start leads back to the list of
    // districts.
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>())
        options.push_back(
            {district->Name.ToString(), [=, this] { return DistrictKeyContractSelectKeyMenu(district); }});
    return Ask("District Key Contracts", "Select a district to start a District Key Contract in", std::move(options),
               Opens("Back", Menu::Root));
}

// "brinehook_crane" without its district is "crane".
static std::string ShortKeyId(std::string keyId, const std::string& districtId) {
    // Removes the district id wherever it occurs, then trims underscores at both ends:
    // brinehook_crane becomes _crane, begin is 1, and five characters from there give crane. An id
    // with nothing else in it gives an empty text.
    for (auto at = keyId.find(districtId); at != std::string::npos; at = keyId.find(districtId))
        keyId.erase(at, districtId.size());
    const auto begin = keyId.find_first_not_of('_');
    return begin == std::string::npos ? "" : keyId.substr(begin, keyId.find_last_not_of('_') + 1 - begin);
}

Task<GarageDeveloperMenu::Menu> GarageDeveloperMenu::DistrictKeyContractSelectKeyMenu(
    Ref<DistrictDefinition> district) {
    std::vector<Option> options;
    for (const auto& key : district->KeyContracts) {
        // The key id is copied because the lambda runs later, after the loop; the active car is
        // looked up only then.
        const auto start = [=, this, id = key.KeyId](this auto) -> Task<> {
            co_await _client->StartDistrictKeyContract(ActiveCar(), district, id, _ct);
        };
        options.push_back(Does(ShortKeyId(key.KeyId, district->GetId()), Menu::Closed, start));
    }
    return Ask(district->Name.ToString() + " Key Contracts", "Which key?", std::move(options),
               Opens("Back", Menu::DistrictKeyContracts));
}
