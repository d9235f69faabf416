#pragma once

#include "engine/widgets/ui.h"

#include <any>
#include <functional>

// A window that is opened with a parameter and tells its opener when it is there. It listens from each refresh on until
// it is hidden.
class GameBehavior : public Ui {
public:
    void SetParameter(std::any parameter) { param = std::move(parameter); }
    const std::any& GetParameter() const { return param; }
    virtual void BaseRefresh();

    // The object's own component of a class, or that of its nearest ancestor that has one.
    template<class T> static T* FindInParents(const Object* go) { return go ? go->inParents<T>() : nullptr; }

    std::function<void(Object& window)> enterAc; // of the latest opening

protected:
    virtual void registListeners() {}
    virtual void distroyListeners() {}
    void hidden() override { distroyListeners(); }
    void destroyed() override { distroyListeners(); }

    std::any param;
};
