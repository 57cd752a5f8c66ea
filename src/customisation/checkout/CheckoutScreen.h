// The bill for the work on a car: every change as a card, in sections side by side, and what all of it costs.
#pragma once
#include "customisation/CustomisationScreen.h"
#include "engine/controls/ScrollRect.h"
#include "engine/ui/LayoutGroup.h"
#include "model/CarBuildDelta.h"
#include "store/CheckoutDisplays.h"
#include "store/ItemDisplayQueryResolver.h"
#include "ui/GenericItemContainer.h"
#include "ui/QvrCurrencyButton.h"

using CheckoutScreenItem = GenericItemContainer;  // the frame of a card

class CheckoutScreen final : public CustomisationScreen {
public:
    struct GridSection {
        Ref<Label> Title;
        Ref<SceneObject> Root;
        Ref<CheckoutScreenItem> ItemTemplate;
        Ref<GridLayoutGroup> Grid;
        FIELDS(GridSection, Title, Root, ItemTemplate, Grid)
    };
    static CheckoutScreen& Instantiate(const Ref<GameServerClient>& gameServerClient,
                                       const Ref<GarageState>& garageState);

    Event<> OnCheckoutClick, OnDiscardClick;
    FIELDS_OF_DERIVED(CheckoutScreen, AnimatedScreen, _scrollRect, _itemDisplayTemplateSet,
                      _liveryChangeDisplayTemplate, _wheelsChangeDisplayTemplate, _badgeChangeDisplayTemplate,
                      _installedSection, _uninstalledSection, _paintedSection, _wheelsSection, _otherSection,
                      _checkoutButton, _discardChanges, _cameraOffset, _gridRowLimit, _rims, _tires, _wheelPaint,
                      _caliper, _neonColours, _neonPulse)

private:
    // What is taken off costs nothing.
    class CheckoutQueryResolver final : public CustomisationQueryResolver {
    public:
        CheckoutQueryResolver(const CustomisationState& session, const ::GameData& gameData,
                              const CarBuildDelta& delta);
        bool ShowCost(const Earnable& earnableDefinition) const override;

    private:
        std::vector<Earnable> _uninstalled;
    };

    friend CustomisationScreen;
    void Setup();
    void ShowCost() { _checkoutButton->CurrencyDisplay->SetCurrencyBundle(Changes().CalculateCostToApply()); }
    void ListChanges(const CarBuildDelta& delta);
    std::string NameWheelChanges(const CarWheels& before, const CarWheels& now) const;
    CheckoutScreenItem& AddCard(GridSection& section);
    ItemDisplayBase& AddItem(GridSection& section, const Ref<EarnableDefinition>& item,
                             const CheckoutQueryResolver& resolver);
    template<class Row>
    void AddRow(GridSection& section, const Row& original, auto setup);
    std::array<GridSection*, 5> Sections() {
        return {&_installedSection, &_uninstalledSection, &_paintedSection, &_wheelsSection, &_otherSection};
    }

    Ref<ScrollRect> _scrollRect;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<LiveryChangeDisplay> _liveryChangeDisplayTemplate;
    Ref<WheelChangeDisplay> _wheelsChangeDisplayTemplate;
    Ref<BadgeChangeDisplay> _badgeChangeDisplayTemplate;
    GridSection _installedSection, _uninstalledSection, _paintedSection, _wheelsSection, _otherSection;
    Ref<QvrCurrencyButton> _checkoutButton;
    Ref<QvrButton> _discardChanges;
    CameraFramingPlacementPair _cameraOffset;
    int _gridRowLimit = 2;
    Ref<LocalizedString> _rims, _tires, _wheelPaint, _caliper, _neonColours, _neonPulse;  // where the item itself stays
    Subscription _buildModified;
};
