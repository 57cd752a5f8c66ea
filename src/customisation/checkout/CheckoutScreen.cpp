#include "customisation/checkout/CheckoutScreen.h"

#include "foundation/ui/TextLocalizer.h"
#include "gamedata/GameDatabase.h"
#include "ui/lists/ScrolledRow.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(CheckoutScreen);

CheckoutScreen& CheckoutScreen::Instantiate(const Ref<GameServerClient>& gameServerClient,
                                            const Ref<GarageState>& garageState) {
    return Open(CommonTemplates::Ui().CheckoutScreen, gameServerClient, garageState);
}

void CheckoutScreen::Setup() {
    for (Component* original : std::initializer_list<Component*>{
             _liveryChangeDisplayTemplate.Get(), _wheelsChangeDisplayTemplate.Get(), _badgeChangeDisplayTemplate.Get()})
        original->Owner().SetActive(false);
    _checkoutButton->Button->OnClick().Add(this, [this] { OnCheckoutClick(); });
    _discardChanges->OnClick().Add(this, [this] { OnDiscardClick(); });
    ListChanges(Changes());
    ShowCost();
    _buildModified =
        _garageState->CustomisationSessionFileHandle().Data.OnBuildModified.Subscribe([this] { ShowCost(); });
    Frame(_cameraOffset);
    Appear(HeaderBarShowRequestBuilder::Create()
               .WithStoreButton()
               .AddBackHandler([this] { OnBackClicked(); })
               .HidingAnyDynamicContent());
    ScrolledRow::AlignOnceLaidOut(
        _scrollRect, {_installedSection.Title, _uninstalledSection.Title, _paintedSection.Title, _wheelsSection.Title},
        DestroyToken())
        .Forget();
}

// ---------------------------------------------------------------------------------------------------------------------
// Cards

CheckoutScreen::CheckoutQueryResolver::CheckoutQueryResolver(const CustomisationState& session,
                                                             const ::GameData& gameData, const CarBuildDelta& delta)
    : CustomisationQueryResolver(session, gameData, ItemDisplayFeatures::Cost) {
    std::ranges::copy(delta.UninstalledModDefinitions, std::back_inserter(_uninstalled));
    std::ranges::copy(delta.UninstalledUpgradeDefinitions, std::back_inserter(_uninstalled));
}

bool CheckoutScreen::CheckoutQueryResolver::ShowCost(const Earnable& earnableDefinition) const {
    return ListUtility::IndexOf(_uninstalled, earnableDefinition) < 0 &&
           CustomisationQueryResolver::ShowCost(earnableDefinition);
}

static Label& NameOn(const ItemDisplayBase& card) { return *card.Owner().GetComponent<GenericItemContainer>()->Name; }

void CheckoutScreen::ListChanges(const CarBuildDelta& delta) {
    for (auto* section : Sections()) {
        section->ItemTemplate->Owner().SetActive(false);
        section->Root->SetActive(false);
        section->Grid->SetConstraintCount(0);
    }
    const CheckoutQueryResolver resolver(Session(), _gameServerClient->GameData(), delta);
    const auto add = [&](GridSection& section, const auto& item) { AddItem(section, item, resolver); };
    for (const auto& mod : delta.InstalledModDefinitions) add(_installedSection, mod);
    for (const auto& upgrade : delta.InstalledUpgradeDefinitions) add(_installedSection, upgrade);
    for (const auto& upgrade : delta.UninstalledUpgradeDefinitions) add(_uninstalledSection, upgrade);
    if (delta.CamberChange) add(_installedSection, delta.CamberDefinition);
    if (delta.SuspensionChange) add(_installedSection, delta.SuspensionDefinition);
    const auto& neons = Session().InitialBuild->Neons;
    const auto addNeon = [&](const auto& item, const auto& before, const Ref<LocalizedString>& itsSetting) {
        auto& card = AddItem(_installedSection, item, resolver);
        if (item == before) TextLocalizerUtility::Localize(NameOn(card), itsSetting);
    };
    if (delta.NeonLayoutChange) addNeon(delta.NeonLayoutDefinition, neons.NeonLayoutDefinition, _neonColours);
    if (delta.NeonPulseStyleChange) addNeon(delta.NeonPulseStyleDefinition, neons.NeonPulseStyleDefinition, _neonPulse);
    if (delta.NeonDualColorStyleChange)
        addNeon(delta.NeonDualColorStyleDefinition, neons.NeonDualColorStyleDefinition, _neonColours);
    if (delta.BodyPaintChange) add(_paintedSection, delta.BodyPaintFinishDefinition);
    if (delta.WheelsChanged)
        AddRow(_wheelsSection, *_wheelsChangeDisplayTemplate, [&](WheelChangeDisplay& row) {
            row.Setup(delta.FrontWheelsWheelDefinition, delta.RearWheelsWheelDefinition, resolver);
            NameOn(row).SetText(NameWheelChanges(Session().InitialBuild->Wheels, Build().Wheels));
        });
    if (delta.LiveryChanges())
        AddRow(_paintedSection, *_liveryChangeDisplayTemplate, [&](LiveryChangeDisplay& row) {
            row.Setup(Livery::CalculateLiveryCost(delta.BodyPaintFinishDefinition, delta.LiveryComplexity),
                      delta.LiveryComplexity);
        });
    if (delta.BadgesChanged)
        AddRow(_otherSection, *_badgeChangeDisplayTemplate, [](BadgeChangeDisplay& row) { row.Setup(); });
}

static CarWheelPaint WithCaliper(CarWheelPaint paint, const Colour& colour) {
    paint.SetCaliperColor(colour);
    return paint;
}

// All of them have one price together.
std::string CheckoutScreen::NameWheelChanges(const CarWheels& before, const CarWheels& now) const {
    std::vector<std::string> changes;
    const auto add = [&](bool hasChanged, const std::string& name) {
        if (hasChanged && std::ranges::count(changes, name) == 0) changes.push_back(name);
    };
    for (const bool front : {true, false}) {
        const auto &oldRims = before.GetRims(front), &rims = now.GetRims(front);
        const bool areOthers = rims.WheelDefinition != oldRims.WheelDefinition;
        add(!rims.IsSameAs(oldRims), areOthers ? rims.WheelDefinition->Name().ToString() : TextOf(_rims));
    }
    for (const bool front : {true, false}) {
        add(!now.GetTires(front).IsSameAs(before.GetTires(front)), TextOf(_tires));
        const auto &oldPaint = before.GetPaint(front), &paint = now.GetPaint(front);
        add(!WithCaliper(oldPaint, paint.CaliperColor()).IsSameAs(paint), TextOf(_wheelPaint));
        add(!WithCaliper(paint, oldPaint.CaliperColor()).IsSameAs(paint), TextOf(_caliper));
    }
    return GameDatabase::First<CommonLocalization>().ItemList.Localize(changes);
}

CheckoutScreenItem& CheckoutScreen::AddCard(GridSection& section) {
    section.Root->SetActive(true);
    section.Grid->SetConstraintCount(std::min(section.Grid->ConstraintCount() + 1, _gridRowLimit));
    return InstancingStage::InstantiateUiTemplate(*section.ItemTemplate);
}

ItemDisplayBase& CheckoutScreen::AddItem(GridSection& section, const Ref<EarnableDefinition>& item,
                                         const CheckoutQueryResolver& resolver) {
    return _itemDisplayTemplateSet->InstantiateEarnableItemDisplay(item, resolver, *AddCard(section).ChildRoot);
}

template<class Row>
void CheckoutScreen::AddRow(GridSection& section, const Row& original, auto setup) {
    auto& row = InstancingStage::InstantiateUi<Row>(original, &AddCard(section).ChildRoot->Owner(), setup);
    row.Owner().SetActive(true);
    row.Owner().template GetComponent<RectTransform>()->StretchFillParent();
}
