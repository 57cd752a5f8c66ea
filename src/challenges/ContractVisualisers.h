// What stands at a place in the three colours of contracts: the one that counts is shown.
#pragma once
#include "engine/scene/SceneObject.h"
#include "model/wire/ContractDto.h"

struct ContractVisualisers {
    std::vector<Ref<SceneObject>> Orange, Blue, Pink;

    void Show(ContractColor color) const {
        const auto show = [](const auto& roots, bool isShown) {
            for (const auto& root : roots) root->SetActive(isShown);
        };
        show(Orange, color == ContractColor::Orange);
        show(Blue, color == ContractColor::Blue);
        show(Pink, color == ContractColor::Pink);
    }
    FIELDS(ContractVisualisers, Orange, Blue, Pink)
};
