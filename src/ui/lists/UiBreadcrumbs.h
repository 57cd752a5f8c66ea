// A trail of names with arrows between them; some of them lead somewhere.
#pragma once
#include "foundation/LocalizedString.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrTouchFeedback.h"
#include "ui/QvrUiClickHandler.h"

class Label;

// One place in the trail. Without OnClick it is a mere name, and its touch feedback is off.
struct Breadcrumb {
    std::function<void()> OnClick;
    bool Active = false;
    OptionalLocalizedString Name = "Breadcrumb";
    // OnClick is not among the fields, so it has to be set by code.
    FIELDS(Breadcrumb, Active, Name)
};

class UiBreadcrumb final : public Component, public IQvrUiClickHandler {
public:
    // Within this class the plain name means this method, hence the colons before the type.
    const std::shared_ptr<::Breadcrumb>& Breadcrumb() const { return _breadcrumb; }
    void SetBreadcrumb(std::shared_ptr<::Breadcrumb> breadcrumb);
    void OnQvrClick() override;
    FIELDS(UiBreadcrumb, _label, _active, _inactive, _touchFeedback)

private:
    Ref<Label> _label;
    Ref<GraphicColorSet> _active, _inactive;
    Ref<QvrTouchFeedback> _touchFeedback;
    std::shared_ptr<::Breadcrumb> _breadcrumb;
};

class UiBreadcrumbs final : public Component {
public:
    using List = std::vector<std::shared_ptr<Breadcrumb>>;
    const List& Breadcrumbs() const { return _breadcrumbs; }
    void SetBreadcrumbs(List breadcrumbs);
    // Builds all copies anew. Needed after a change to the Name or Active of a Breadcrumb in the
    // list, as a copy reads these only when it is given one.
    void Respawn();
    // Before Start, so that the templates are not seen as part of the trail.
    void OnEnable() override { HideTemplates(); }
    void Start() override { Respawn(); }
    FIELDS(UiBreadcrumbs, _breadcrumbTemplate, _arrowTemplate, _breadcrumbs)

private:
    void HideTemplates();
    Ref<UiBreadcrumb> _breadcrumbTemplate;
    Ref<SceneObject> _arrowTemplate;
    List _breadcrumbs;
    // What Respawn made, for the next one to destroy.
    std::vector<Ref<UiBreadcrumb>> _managedInstances;
    std::vector<Ref<SceneObject>> _managedArrowInstances;
};
