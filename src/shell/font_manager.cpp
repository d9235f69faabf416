/*
 * Gives the manager's font to those texts of a window that have none or one with "Arial" in its
 * name; others keep theirs and are logged.
 */
#include "shell/font_manager.h"

#include "core/log_helper.h"
#include "engine/widgets/graphic.h"

void FontManager::created() {
    pInit = this;
    object().keep();
}

void FontManager::SetFont(Object& window) {
    const std::string font = pInit ? pInit->uiFont : "";
    for (Text* text : window.all<Text>()) {
        if (text->style.font.empty() || text->style.font.find("Arial") != std::string::npos)
            text->style.font = font;
        else
            LogHelper::Log(window.name + "界面中" + text->object().name + "为特殊字体,无需更换!");
    }
}
