// Places one layer of the livery on the car itself. The frame moves, turns and sizes the decal, tools do the rest, all
// on the projector that paints the car: the build hears of it whenever the decal lies still.
//
// How the decal lies is held by the projector alone. Everybody on the screen shares the ScreenState.
#pragma once
#include <typeindex>

#include "cameras/DecalPlacementCamera.h"
#include "cars/visuals/livery/DecalManager.h"
#include "customisation/CustomisationScreen.h"
#include "customisation/livery/DecalFrame.h"
#include "customisation/livery/LiveryComplexityBar.h"
#include "shell/InstructionalPanelsScreen.h"
#include "store/ItemDisplayQueryResolver.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"
#include "ui/QvrToggle.h"

class DecalLayerEditScreen final : public CustomisationScreen {
public:
    struct Apply {
        DecalLayer ModifiedDecalLayer;
    };
    struct Cancel {};  // the layer was there before
    struct Delete {};  // it was made for this visit
    using Result = std::variant<Apply, Cancel, Delete>;

    enum class ChangeFlags { None = 0, DecalDefinition = 1, DecalCategories = 2, DecalSurfaces = 4, Other = 8 };
    friend constexpr ChangeFlags operator|(ChangeFlags a, ChangeFlags b) { return ChangeFlags(int(a) | int(b)); }
    friend constexpr bool operator&(ChangeFlags a, ChangeFlags b) { return (int(a) & int(b)) != 0; }

    class ScreenState {
    public:
        ScreenState(const Ref<::CarDefinition>& carDefinition, const Ref<::DecalPlacementCamera>& decalPlacementCamera,
                    const Ref<::DecalManager>& decalManager, const Ref<::DecalProjector>& decalProjector,
                    ItemDisplayQueryResolverRef queryResolver);

        const Ref<::CarDefinition> CarDefinition;
        const Ref<::DecalPlacementCamera> DecalPlacementCamera;
        const Ref<::DecalManager> DecalManager;
        const Ref<::DecalProjector> DecalProjector;
        const ItemDisplayQueryResolverRef QueryResolver;
        DecalCategory CategoriesPresentOnCar = DecalCategory::None;
        Ref<DecalPackDefinition> SelectedDecalPack;  // none until a list needs one
        Ref<DecalPlacementPlane> ActivePlane;

        Event<> OnActivePlaneChanged;
        Event<ChangeFlags> OnDecalProjectorChanged;

        // A value that is there already changes nothing.
        void SetDecalDefinition(const Ref<DecalDefinition>& definition);
        void SetDecalCategory(DecalCategory categories);
        void SetDecalSurfaces(DecalSurfaces surfaces);
        void SetActivePlane(const Ref<DecalPlacementPlane>& plane, bool instant);
        void DetermineAndSetActivePlane(bool instant);
        void SelectPackOfDecal();  // where none is selected

    private:
        bool ChangeCategories(DecalCategory categories);
        DecalCategory CategoriesFor(DecalSurfaces surfaces) const;
        void ApplyCategoryOnEnter();
    };

    class Tool {
    public:
        bool AlwaysOpen = false;
        Event<std::type_index> WantsToChangeTool;
        Event<> WantsToOpen, WantsToClose;

        Tool() = default;
        Tool(const Tool&) = delete;
        virtual ~Tool() = default;
        virtual void SetupTool(DecalLayerEditScreen::ScreenState& screenState);
        virtual void CleanUpTool() {}
        virtual void UpdateTool() {}
        virtual void OnToolOpened();
        virtual void OnToolClosed();
        virtual void TakeKeys() {}  // from the tool whose place it has taken
        void Open();
        void Close();
        bool IsOpen() const { return _isOpen; }
        void LeadToTab() const;
        FIELDS(Tool, _openClose, _toggle)

    protected:
        ::DecalProjector& Projector() const { return *ScreenState->DecalProjector; }
        DecalLayerEditScreen::ScreenState* ScreenState = nullptr;

    private:
        IntroOutroAnimationState _openClose;
        Ref<QvrToggle> _toggle;  // its tab
        bool _isOpen = false;
    };

    // A projector on the garage's car must have the layer's id.
    void Setup(const DecalLayer& decalLayer, bool isNewLayer);
    Event<Result> OnResult;
    // So that no work is lost, whatever ends it: once the decal lies still, and when the player is called away.
    Event<DecalLayer> OnLayerChange;

    void OpenToolOfType(std::type_index type);
    void OpenTool(Tool* tool);
    void CloseTool(Tool& tool) { tool.Close(); }
    void CloseAllTools(bool includingAlwaysOpenTools);

    void Update() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(DecalLayerEditScreen, AnimatedScreen, _tools, _toolDismissingDragZones, _keepUpright,
                      _updateLiveryButton, _liveryComplexityBar, _editLayerInstructionalPanels, _exitOffsetTarget,
                      _frame, _leaveWarning, _leave)

private:
    Scope LookAtDecal(const Ref<DecalProjector>& projector);
    void SetupTools();
    void ShowFirstVisitHelp();
    void ShowComplexity();
    void FollowDecal();
    bool IsChanged() const { return !_layer.IsApproxSameStyle(_layerBefore); }
    Task<BackAction> GoBack(bool isNewLayer);

    std::vector<std::unique_ptr<Tool>> _tools;
    std::vector<Ref<UiDragEventGenerator>> _toolDismissingDragZones;
    std::vector<Ref<SceneObject>> _keepUpright;
    Ref<QvrButtonBase> _updateLiveryButton;
    Ref<LiveryComplexityBar> _liveryComplexityBar;
    Ref<InstructionalPanelsScreen> _editLayerInstructionalPanels;
    CameraFramingPlacementPair _exitOffsetTarget;  // what the garage's camera comes back to
    DecalFrame _frame;
    Ref<LocalizedString> _leaveWarning, _leave;

    std::unique_ptr<ScreenState> _screenState;
    Scope _view;
    DecalLayer _layerBefore, _layer;    // the same where the player has changed nothing
    std::optional<DecalLayer> _opened;  // as it lay after the first frame, which pulls it onto its plane
    double _tellsAt = INFINITY;         // when its last change will have lain still for long enough
    std::vector<DecalLayer> _layers;    // to be weighed; keeps its memory
    bool _isClosing = false;
};
