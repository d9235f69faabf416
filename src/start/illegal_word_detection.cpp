#include "start/illegal_word_detection.h"

#include "core/log_helper.h"
#include "core/texts/utf16.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <bitset>
#include <cstdint>
#include <functional>
#include <memory>
#include <thread>
#include <unordered_set>

// What may stand between the characters of a word.
static constexpr std::u16string_view SkipList =
    u" \t\r\n~!@#$%^&*()_+-=【】、{}|;':\"，。、《》？αβγδεζηθικλμνξοπρ"
    u"στυφχψωΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩ。，、；：？！…—·ˉ¨‘’“”々～‖∶＂＇｀｜〃"
    u"〔〕〈〉《》「」『』．〖〗【】（）［］｛｝ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫ⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑⒒⒓⒔⒕⒖⒗⒘⒙⒚⒛㈠㈡㈢"
    u"㈣㈤㈥㈦㈧㈨㈩①②③④⑤⑥⑦⑧⑨⑩⑴⑵⑶⑷⑸⑹⑺⑻⑼⑽⑾⑿⒀⒁⒂⒃⒄⒅⒆⒇≈≡≠＝≤≥＜＞≮≯∷±＋－×÷／∫∮"
    u"∝∞∧∨∑∏∪∩∈∵∴⊥∥∠⌒⊙≌∽√§№☆★○●◎◇◆□℃‰€■△▲※→←↑↓〓¤°＃＆＠＼︿＿￣―♂♀┌┍┎"
    u"┐┑┒┓─┄┈├┝┞┟┠┡┢┣│┆┊┬┭┮┯┰┱┲┳┼┽┾┿╀╁╂╃└┕┖┗┘┙┚┛━┅┉┤┥┦┧┨┩┪┫┃┇┋"
    u"┴┵┶┷┸┹┺┻╋╊╉╈╇╆╅╄";

static constexpr std::size_t units = 0xffff; // the last UTF-16 unit occurs in no word

namespace {

struct Tables {
    std::unordered_set<std::u16string> wordsSet;
    std::array<std::uint8_t, units + 1> fastCheck{};  // bit p: some word has the character at place p (7: or later)
    std::array<std::uint8_t, units + 1> fastLength{}; // bit n - 1: a word of length n (8: or more) begins with it
    std::array<std::uint8_t, units + 1> startCache{}; // the greatest such length, 8 at most
    std::bitset<units + 1> endCache, SkipBitArray;
    int longest = 0;
};

}

static std::atomic<std::shared_ptr<const Tables>> current;

// Keeps the length of a text, or found places would not fit it.
static char16_t lowered(char16_t c) {
    const auto in = [c](char16_t first, char16_t last) { return c >= first && c <= last; };
    if (in(u'A', u'Z') || in(u'Ａ', u'Ｚ') || in(u'Α', u'Ω') || in(u'А', u'Я') || (in(u'À', u'Þ') && c != u'×'))
        return char16_t(c + 32);
    return in(u'Ѐ', u'Џ') ? char16_t(c + 80) : c;
}

namespace IllegalWordDetection {

void Init(const std::vector<std::string>& words) {
    if (words.empty()) return;
    const auto known = current.load();
    const auto tables = known ? std::make_shared<Tables>(*known) : std::make_shared<Tables>();
    for (const std::string& text : words) {
        std::u16string word = toUtf16(text);
        if (word.empty() || word.find(char16_t(units)) != word.npos) continue;
        for (char16_t& c : word)
            if (c >= u'A' && c <= u'Z') c = char16_t(c + 32);
        const int length = int(word.size()), n = std::min(length, 8);
        tables->longest = std::max(tables->longest, length);
        for (int place = 0; place < length; ++place)
            tables->fastCheck[word[std::size_t(place)]] |= std::uint8_t(1 << std::min(place, 7));
        tables->fastLength[word.front()] |= std::uint8_t(1 << (n - 1));
        auto& start = tables->startCache[word.front()];
        start = std::max(start, std::uint8_t(n));
        tables->endCache.set(word.back());
        tables->wordsSet.insert(std::move(word));
    }
    for (const char16_t c : SkipList) tables->SkipBitArray.set(c);
    current = tables;
    const auto thread = std::hash<std::thread::id>()(std::this_thread::get_id());
    LogHelper::Log("敏感词初始化完毕. 线程" + std::to_string(thread));
}

// The length of the word that begins at a place, with the signs inside of it; 0 when none does.
static int wordAt(const Tables& tables, const std::u16string& text, std::size_t start) {
    const char16_t first = text[start];
    int found = tables.startCache[first] && (tables.fastLength[first] & 1) ? 1 : 0;
    std::u16string candidate(1, first);
    for (std::size_t at = start + 1; at < text.size(); ++at) {
        const char16_t c = text[at];
        if (tables.SkipBitArray[c]) continue;
        const int last = int(candidate.size());
        if (tables.fastCheck[c] >> std::min(last, 7) == 0 || last >= tables.longest) break;
        candidate += c;
        if (tables.fastLength[first] >> std::min(last - 1, 7) != 0 && tables.endCache[c]) {
            if (tables.wordsSet.count(candidate)) return int(at - start) + 1;
        } else if (last > tables.startCache[first]) {
            break;
        }
    }
    return found;
}

static std::map<int, int> detect(std::u16string text) {
    std::map<int, int> found;
    const auto tables = current.load();
    if (!tables || text.empty()) return found;
    if (std::any_of(text.begin(), text.end(), [](char16_t c) { return c >= u'A' && c <= u'Z'; }))
        std::transform(text.begin(), text.end(), text.begin(), lowered);
    for (std::size_t start = 0; start < text.size(); ++start) {
        if (!(tables->fastCheck[text[start]] & 1)) continue;
        if (const int length = wordAt(*tables, text, start)) found[int(start)] = length;
    }
    return found;
}

std::map<int, int> DetectIllegalWords(std::string_view text) { return detect(toUtf16(text)); }

std::string Filter(std::string_view text, std::string_view mask) {
    std::u16string result = toUtf16(text);
    const auto found = detect(result);
    if (found.empty() || mask.empty()) return std::string(text);
    for (const auto& [start, length] : found) std::fill_n(result.begin() + start, length, toUtf16(mask).front());
    return toUtf8(result);
}

}
