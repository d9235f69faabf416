#pragma once

// An object that is made once, when it is first asked for, and has no place in a scene.
template<class Self> class Singleton {
public:
    static Self& Instance() {
        static Self instance;
        return instance;
    }

protected:
    Singleton() = default;
};
