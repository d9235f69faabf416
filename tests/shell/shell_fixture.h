/*
 * Lets a test play the shell without a screen: pass() runs frames, tap() clicks an object found by
 * its path, and textOf() and sees() read the result. The scenes are shared by the whole process,
 * so TearDown ends them.
 */
#pragma once

#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/graphic.h"
#include "shell/windows/click.h"
#include "shell/windows/panel_helper.h"

#include <gtest/gtest.h>
#include <string>

// The game's shell with the real window templates, an empty data folder and a clock of its own; nothing is drawn.
class ShellTest : public testing::Test {
protected:
    const std::string data = testing::TempDir() + "shell_test";

    void SetUp() override;
    void TearDown() override { Scenes::shutDown(); }

    static void pass(double seconds) {
        // The small margin absorbs rounding in the sum of sixtieths; without it pass(1) could run
        // 61 frames instead of 60.
        for (double passed = 0; passed < seconds - 1e-6; passed += 1. / 60) Loop::frame(1. / 60);
    }

    static void tap(const std::string& path) {
        Object* target = Scenes::find(path);
        ASSERT_TRUE(target) << path;
        for (Touch* touch : listenersOf(*target)) touch->hear(TouchEvent::Click, {});
    }

    static std::vector<Touch*> listenersOf(const Object& object) {
        std::vector<Touch*> listeners;
        // An object may carry several listeners, and a tap reaches each of them.
        for (const auto& part : object.components())
            if (auto* touch = dynamic_cast<Touch*>(part.get())) listeners.push_back(touch);
        return listeners;
    }

    static std::string textOf(const std::string& path) {
        const Object* object = Scenes::find(path);
        const Text* text = object ? object->get<Text>() : nullptr;
        // A missing object gives a text that names the path, so a failed comparison shows what was
        // not found.
        return text ? text->text() : "(no text " + path + ")";
    }

    static bool sees(const std::string& path) {
        const Object* object = Scenes::find(path);
        return object && object->visible();
    }
};
