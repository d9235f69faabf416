/*
 * Checks typed text for forbidden words and puts together random names. OnAwake downloads the word
 * list and passes it to IllegalWordDetection on a thread of its own; HasSenswords and Filter then
 * work from that list. On one channel HasSenswords asks a web service instead, and the answer
 * comes through the callback. NameHelper is independent of this: it keeps three lists of name
 * parts, read from the game's own files.
 */
#include "start/sens_word_filter.h"

#include "account/tarvo_game_sdk.h"
#include "core/formats/data_error.h"
#include "core/formats/digest.h"
#include "core/formats/json.h"
#include "core/log_helper.h"
#include "core/platform.h"
#include "engine/chance.h"
#include "engine/files/files.h"
#include "engine/http/http.h"
#include "engine/split.h"
#include "net/http_helper.h"
#include "shell/dialogs/message_box.h"
#include "shell/settings/const.h"
#include "shell/settings/settings.h"
#include "start/illegal_word_detection.h"

#include <array>
#include <thread>

static std::vector<std::string> wordsOf(std::string_view text, std::string_view separator) {
    // The pieces are copied into strings of their own, so the result doesn't depend on the text
    // that was split.
    const auto words = splitWithoutEmpty(text, separator);
    return {words.begin(), words.end()};
}

static void giveUp() {
    // Without a dialog to show it in, the failure passes silently. Otherwise the one button ends
    // the game.
    if (!UI_CueDialog::mInstance) return;
    UI_CueDialog::mInstance->Open("游戏内置敏感数据库初始化失败!\n (建议重启游戏尝试自动修复) \n", "严重错误",
        E_DialogType::OneButton, EngineHelper::ExitGame, {}, "退出游戏");
}

void SensWordFilter::OnAwake() {
    LogHelper::Log("初始化敏感词.");
    HttpHelper::DownLoadWithCache(Const::SensWordsFileOssUrl(), [](const std::string& bytes) {
        if (bytes.empty()) return giveUp();
        // The thread takes its own copy of the bytes, because it is detached and can still be
        // splitting them after the callback has returned.
        std::thread([bytes] { IllegalWordDetection::Init(wordsOf(bytes, ",")); }).detach();
    });
}

// The channel's own service answers with an object of matches.
static void askService(const std::string& text, std::function<void(bool)> answer) {
    // The digest covers the key followed by the text as typed, not the form field that is built
    // from it below.
    const std::string sig = Md5(Settings::get("word_check_key") + text);
    const std::string query =
        Http::formField("toCheck", text) + "&byPinyin=true&app=" + Settings::get("word_check_app") + "&sig=" + sig;
    const std::string url = Settings::get("word_check_service") + "/test/matchService.do?" + query;
    HttpHelper::Get(url, [answer = std::move(answer)](const std::string& body) {
        LogHelper::LogWarning(body);
        // An empty body, as after a failed request, counts as nothing found.
        if (body.empty()) return answer(false);
        try {
            const Json matches = Json::parse(body);
            LogHelper::LogWarning(matches.text());
            // An empty object means no match, one with entries means a match. Valid JSON of
            // another kind falls through to the error below, as text that can't be parsed does,
            // and neither calls answer.
            if (matches.object()) return answer(matches.size() > 0);
        } catch (const DataError&) {}
        LogHelper::LogError("the word check answers nonsense");
    });
}

void SensWordFilter::HasSenswords(const std::string& text, std::function<void(bool)> answer) {
    if (TarvoGameSDK::Instance().plantName == "4399") return askService(text, std::move(answer));
    answer(!IllegalWordDetection::DetectIllegalWords(text).empty());
}

std::string SensWordFilter::Filter(std::string_view text, std::string_view mask) {
    return IllegalWordDetection::Filter(text, mask);
}

namespace NameHelper {

static std::array<std::vector<std::string>, 3> lists; // first, middle and last parts

static void load(std::size_t part) {
    static constexpr std::array files{"texts/NameQianZhui", "texts/NameZhongZhui", "texts/NameHouZhui"};
    // A file that can't be read counts as empty and leaves an empty list. Newlines at the end are
    // cut off before the split, or the last part would carry them into names.
    std::string text = Files::readGame(files[part]).value_or("");
    while (!text.empty() && text.back() == '\n') text.pop_back();
    lists[part] = wordsOf(text, "、");
}

void Init() {
    for (std::size_t part = 0; part < lists.size(); ++part) load(part);
}

std::string GetRandomName() {
    std::string name;
    for (std::size_t part = 0; part < lists.size(); ++part) {
        // Makes a call without Init work. A list that is still empty adds nothing, so the name
        // gets shorter, or stays empty when all three are.
        if (lists[part].empty()) load(part);
        if (!lists[part].empty()) name += Chance::oneOf(lists[part]);
    }
    return name;
}

}
