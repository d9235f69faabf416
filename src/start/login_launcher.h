#pragma once

#include "engine/app/host.h"
#include "engine/scene/object.h"

// Opens the first window of the login scene. The first time in a run, a channel may show its own picture before it.
//
// It is there from the start, so that the host can ask for that picture before the scene comes.
class LoginLauncher : public Component, public HostListener {
public:
    static void create();     // on a kept object of its name
    static void addToScene(); // it does its work when that scene has started

    void ShowSplash(const std::string& platform);
    void hostSays(const std::string& method, const std::string& text) override {
        if (method == "ShowSplash") ShowSplash(text);
    }

private:
    class Start;
    void launch();

    static inline Handle<LoginLauncher> instance;
    bool bShowSplash = false;   // it had its turn
    std::string platformSplash; // a channel that asks for it
};
