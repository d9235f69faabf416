#pragma once

#include "engine/scene/object.h"

#include <string>

// The one font of the game's windows.
class FontManager : public Component {
public:
    static inline Handle<FontManager> pInit;
    static FontManager* Instance() { return pInit.get(); }

    std::string uiFont;      // empty: the engine's own font is the game's
    std::string chineseText; // the characters that the font must have; nothing reads them
    std::string CurFont() const { return uiFont; }

    // Every text of a window without a font of its own gets the game's.
    static void SetFont(Object& window);

protected:
    void created() override;
};
