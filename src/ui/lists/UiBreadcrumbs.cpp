/*
 * Builds a trail out of two templates, one for a name and one for an arrow. SetBreadcrumbs stores
 * the list and Respawn throws away the former copies and makes new ones, so nothing is reused
 * between two lists. A click goes from the copy to the OnClick of the Breadcrumb it shares with
 * the list.
 */
#include "ui/lists/UiBreadcrumbs.h"

#include "engine/ui/Label.h"

REGISTER_TYPE(UiBreadcrumb);
REGISTER_TYPE(UiBreadcrumbs);

void UiBreadcrumb::SetBreadcrumb(std::shared_ptr<::Breadcrumb> breadcrumb) {
    _breadcrumb = std::move(breadcrumb);
    if (!_breadcrumb) return;
    if (_label) _label->SetText(_breadcrumb->Name.ToString());
    if (const auto& colours = _breadcrumb->Active ? _active : _inactive) colours->Apply();
    // A name that leads nowhere should not answer to touch either.
    _touchFeedback->SetEnabled(bool(_breadcrumb->OnClick));
}

void UiBreadcrumb::OnQvrClick() {
    if (_breadcrumb && _breadcrumb->OnClick) _breadcrumb->OnClick();
}

void UiBreadcrumbs::SetBreadcrumbs(List breadcrumbs) {
    _breadcrumbs = std::move(breadcrumbs);
    Respawn();
}

void UiBreadcrumbs::HideTemplates() {
    if (_breadcrumbTemplate) _breadcrumbTemplate->Owner().SetActive(false);
    if (_arrowTemplate) _arrowTemplate->SetActive(false);
}

void UiBreadcrumbs::Respawn() {
    // Both templates are needed; if one is absent, the former copies stay as they are.
    if (!_breadcrumbTemplate || !_arrowTemplate) return;
    HideTemplates();
    // The lists are emptied before the copies go, so they never hold on to destroyed ones.
    for (const auto& crumb : std::exchange(_managedInstances, {}))
        if (crumb) Destroy(&crumb->Owner());
    for (const auto& arrow : std::exchange(_managedArrowInstances, {})) Destroy(arrow.Get());
    for (std::size_t i = 0; i < _breadcrumbs.size(); ++i) {
        if (!_breadcrumbs[i]) continue;
        auto& crumb = Instantiate(*_breadcrumbTemplate, &Owner());
        // The template was hidden above, and its copy with it.
        crumb.Owner().SetActive(true);
        crumb.SetBreadcrumb(_breadcrumbs[i]);
        _managedInstances.push_back(&crumb);
        // No arrow after the last place: three names have two arrows between them.
        if (i + 1 == _breadcrumbs.size()) continue;
        auto& arrow = Instantiate(*_arrowTemplate, &Owner());
        arrow.SetActive(true);
        _managedArrowInstances.push_back(&arrow);
    }
}
