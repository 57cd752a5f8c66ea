// A canvas of 1920 x 1080 units on a screen of that size, and fingers for it.
#pragma once
#include <gtest/gtest.h>

#include "engine/assets/Content.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"

class InterfaceFixture : public testing::Test {
protected:
    void SetUp() override {
        App::Reset();
        Devices::SetScreen({1920, 1080}, 160);
        auto& root = SceneObject::Create("canvas");
        root.AddComponent<CanvasScaler>();
        canvas = &root.AddComponent<Canvas>();
    }
    void TearDown() override { App::Reset(); }

    // With a rectangle as templates have it.
    SceneObject& Add(SceneObject* parent, const char* name, const std::string& rect = "{}") {
        auto& object = SceneObject::Create(name, parent ? parent : &canvas->Owner());
        Place(object, rect);
        return object;
    }
    void Place(SceneObject& object, const std::string& rect) {
        auto* rectangle = object.GetComponent<RectTransform>();
        if (!rectangle) (rectangle = &object.AddComponent<RectTransform>())->StretchFillParent();
        ContentInput input;
        rectangle->Read(ParseJson(rect), input);
    }

    // Fingers, in pixels from the bottom left. Each takes a frame.
    void Press(Vec2 at, int finger = 0) { Devices::WriteTouch(finger, TouchPhase::Began, at), App::Pump(); }
    void Move(Vec2 to, int finger = 0) { Devices::WriteTouch(finger, TouchPhase::Moved, to), App::Pump(); }
    void Release(Vec2 at, int finger = 0) { Devices::WriteTouch(finger, TouchPhase::Ended, at), App::Pump(); }
    void Tap(Vec2 at) { Press(at), Release(at); }
    void Key(const char* path) {
        Devices::Write(path, 1), App::Pump();
        Devices::Write(path, 0), App::Pump();
    }

    std::string TakeSeen() { return std::exchange(seen, {}); }
    std::string seen;
    Canvas* canvas = nullptr;
};
