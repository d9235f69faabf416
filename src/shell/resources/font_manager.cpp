#include "shell/resources/font_manager.h"

#include "core/log_helper.h"
#include "core/texts/utf16.h"
#include "engine/files/files.h"
#include "engine/widgets/graphic.h"

void FontManager::created() {
    pInit = this;
    if (chineseText.empty()) {
        chineseText = Files::readGame("texts/chineseWords").value_or("");
        if (!chineseText.empty()) LogHelper::Log("chinese font size: " + std::to_string(toUtf16(chineseText).size()));
    }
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
