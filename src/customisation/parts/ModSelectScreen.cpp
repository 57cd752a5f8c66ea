#include "customisation/parts/ModSelectScreen.h"

#include "customisation/CustomisationProcess.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(ModSelectScreen);

// ---------------------------------------------------------------------------------------------------------------------
// The steps

static void Install(CarBuild& build, const Ref<ModDefinition>& mod) {
    build.InstalledModDefinitions = CarItems::AddModToModList(mod, *build.CarDefinition, build.InstalledModDefinitions);
}

static CarBuild With(CarBuild build, const Ref<ModDefinition>& mod) {
    Install(build, mod);
    return build;
}

Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(ModSelectNavReq request, CancelToken ct) {
    const auto& installed = Build().InstalledModDefinitions;
    const auto fitted = std::ranges::find(installed, request.SlotDefinition, &ModDefinition::PrimarySlot);
    const auto builder = ModSelectScreenBuilder::Create(Build().CarDefinition, _gameServerClient, _garageState)
                             .WithModsForSlot(request.SlotDefinition)
                             .WithInitialSelection(fitted == installed.end() ? nullptr : *fitted);
    auto& screen = builder.Instantiate();
    MarkAsSeen(builder.Items);
    const Completion<> done;
    screen.OnSelectionChange.Add(this, [this](const auto& mod) { _garageState->SetCar(With(Build(), mod)); });
    screen.OnInstallClick.Add(this, [=, this](const auto& mod) {
        Apply([&](CarBuild& build) { Install(build, mod); });
        done.TrySet();
    });
    co_await UntilDone(&screen, done, ct);
    co_return SlotSelectNavReq{request.SlotDefinition};
}

// The player stays until the way back is taken.
Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(WhatsNewModSelectNavReq, CancelToken ct) {
    auto mods = CarItems::GetAllCompatibleItems<ModDefinition>(*Build().CarDefinition);
    std::erase_if(mods, [&](const auto& mod) { return !EditedCar()->CarNewAlerts->IsNewEarnable(mod); });
    auto& screen = ModSelectScreenBuilder::Create(Build().CarDefinition, _gameServerClient, _garageState)
                       .WithModList(std::move(mods))
                       .Instantiate();
    screen.OnSelectionChange.Add(this, [this](const auto& mod) {
        _garageState->SetCar(With(Build(), mod));
        MarkAsSeen(std::vector{mod});
    });
    screen.OnInstallClick.Add(this, [this](const auto& mod) { Apply([&](CarBuild& build) { Install(build, mod); }); });
    co_await UntilDone(&screen, {}, ct);
    co_return SlotSelectNavReq{};
}

// ---------------------------------------------------------------------------------------------------------------------
// The builder

ModSelectScreenBuilder& ModSelectScreenBuilder::WithModsForSlot(const Ref<SlotDefinition>& slotDefinition) {
    std::ranges::copy_if(CarItems::GetAllCompatibleItems<ModDefinition>(*CarDefinition), std::back_inserter(Items),
                         [&](const auto& mod) { return mod->PrimarySlot() == slotDefinition; });
    return *this;
}

bool ModSelectScreenBuilder::IsMixedSlot() const {
    return Items.empty() || std::ranges::any_of(Items, [&](const auto& mod) {
               return mod->PrimarySlot() != Items.front()->PrimarySlot();
           });
}

const Ref<SlotDefinition>& ModSelectScreenBuilder::PrimarySlot() const {
    if (IsMixedSlot()) throw std::runtime_error("Mixed slot type - no single primary slot!");
    return Items.front()->PrimarySlot();
}

ModSelectScreen& ModSelectScreenBuilder::Instantiate() const {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().ModSelectScreen.Get(),
                                          [&](ModSelectScreen& copy) { copy.Setup(*this); });
}

// ---------------------------------------------------------------------------------------------------------------------
// The screen

void ModSelectScreen::Setup(const ModSelectScreenBuilder& builder) {
    EnterStage(builder.GameServerClient, builder.GarageState);
    _builder = builder;
    _selection = builder.InitialSelection;
    _inspectorTemplate->Owner().SetActive(false);
    SyncCameraToSelection();
    const bool isMixed = builder.IsMixedSlot();
    if (isMixed) std::swap(_itemList, _mixedItemList);
    _mixedItemList->Owner().SetActive(false);
    ShowItems(AsItems(builder.Items), _selection, ResolverWithCosts());
    _title->SetText(TextOf(isMixed ? _mixedSlotTitle : builder.PrimarySlot()->Name));
    RefreshInspector();
    Appear();
}

void ModSelectScreen::OnItemTapped(const Ref<EarnableDefinition>& item) {
    const Ref mod = dynamic_cast<ModDefinition*>(item.Get());
    if (!mod || mod == _selection) return;
    _selection = mod;
    RefreshInspector();
    OnSelectionChange(mod);
    WhenBuilt([this] { SyncCameraToSelection(); }).Forget();
}

void ModSelectScreen::ApplySelection() {
    OnInstallClick(_selection);
    RefreshInspector();
    RefreshItems();
}

void ModSelectScreen::SyncCameraToSelection() {
    Ref<SlotDefinition> slot;
    if (_selection)
        slot = _selection->PrimarySlot();
    else if (!_builder.IsMixedSlot())
        slot = _builder.PrimarySlot();
    LookAt(slot, _cameraOffsetFrom, _cameraOffsetTo);
}

Ref<ModDefinition> ModSelectScreen::OccupyingMod() const {
    if (_builder.IsMixedSlot()) return {};
    const auto& slot = _builder.PrimarySlot();
    for (const auto& mod : Build().InstalledModDefinitions)
        if (mod->PrimarySlot() != slot && ListUtility::IndexOf(mod->AllOccupiedSlots(), slot) >= 0) return mod;
    return {};
}

void ModSelectScreen::RefreshInspector() {
    CloseInspector();
    const auto occupying = OccupyingMod();
    _slotOccupiedRoot->SetActive(occupying && !_selection);
    if (occupying) _slotOccupied->SetText(FormatText(TextOf(_slotOccupiedText), occupying->PrimarySlot()->Name));
    ShowRequirements(_selection);
    if (!_selection) return;
    ShowInspector(*_inspectorTemplate, [this](SingleActionWithCostInspector& copy) {
        copy.Setup(_selection->InstallationCost(), IsOwned(_selection) && !_queryResolver->IsEquipped(_selection),
                   _queryResolver->ShowCost(_selection));
        copy.OnActionClick.Add(this, [this] { ApplySelection(); });
    });
}
