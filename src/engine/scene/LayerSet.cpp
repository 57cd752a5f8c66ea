/*
 * Teaches the content reader and writer to treat a LayerSet as an array of layer names in place of
 * a number. The two functions are handed over while static variables are initialised, and each
 * turns one form into the other.
 */
#include "engine/scene/LayerSet.h"

#include "engine/data/ContentStyle.h"

static const bool isRegistered =
    ContentStyle::Add(TableOf<LayerSet>(), {[](const void* value, JsonOutput& output) {
                                                const LayerMask mask = *static_cast<const LayerSet*>(value);
                                                output.BeginArray();
                                                // A mask of 5 has bits 0 and 2, and gives the names
                                                // of layers 0 and 2. Bits without a name are left
                                                // out.
                                                for (const auto& [name, number] : EnumNamesOf(Layer{}))
                                                    if (mask & 1u << number) output.Text(name);
                                                output.EndArray();
                                            },
                                            [](void* value, const JsonValue& json, JsonInput& input) {
                                                std::vector<Layer> layers;
                                                input.Read(layers, json);
                                                LayerMask mask = 0;
                                                // A layer named twice counts once; an empty array
                                                // gives 0.
                                                for (const auto layer : layers) mask |= MaskOf(layer);
                                                *static_cast<LayerSet*>(value) = mask;
                                            }});
