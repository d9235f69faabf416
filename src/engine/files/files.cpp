#include "engine/files/files.h"

#include "engine/files/read_whole.h"
#include "engine/log.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;

static std::string data = ".", game = ".";
static std::vector<std::string> added; // more game folders

// Beside its place first, then renamed over it.
static bool writeWhole(const std::string& path, std::string_view bytes, mode_t mode) {
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);
    const std::string beside = path + ".new";
    ::unlink(beside.c_str());
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    bool good = file >= 0;
    while (good && !bytes.empty()) {
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        good = written > 0;
        if (good) bytes.remove_prefix(std::size_t(written));
    }
    good = good && ::fdatasync(file) == 0;
    if (file >= 0) good = ::close(file) == 0 && good;
    good = good && ::rename(beside.c_str(), path.c_str()) == 0;
    if (good) return true;
    logError("cannot write " + path + ": " + std::strerror(errno));
    ::unlink(beside.c_str());
    return false;
}

namespace Files {

void setFolders(std::string dataFolder, std::string gameFolder) {
    data = std::move(dataFolder);
    game = std::move(gameFolder);
}

const std::string& dataFolder() { return data; }
const std::string& gameFolder() { return game; }
void addGameFolder(std::string folder) { added.push_back(std::move(folder)); }

bool isPlainName(std::string_view name) {
    if (name.find('\0') != name.npos || name.find('\\') != name.npos) return false;
    for (std::size_t begin = 0; begin <= name.size();) {
        const std::size_t end = std::min(name.find('/', begin), name.size());
        const std::string_view part = name.substr(begin, end - begin);
        if (part.empty() || part == "." || part == "..") return false;
        begin = end + 1;
    }
    return true;
}

static std::string in(const std::string& folder, std::string_view name) {
    if (isPlainName(name)) return folder + "/" + std::string(name);
    logWarning("not a plain file name: " + std::string(name));
    return {};
}

std::optional<std::string> read(std::string_view name) {
    const std::string path = in(data, name);
    return path.empty() ? std::nullopt : Files::readWhole(path);
}

bool write(std::string_view name, std::string_view bytes) {
    const std::string path = in(data, name);
    return !path.empty() && writeWhole(path, bytes, 0644);
}

bool remove(std::string_view name) {
    const std::string path = in(data, name);
    return !path.empty() && ::unlink(path.c_str()) == 0;
}

static bool isFile(const std::string& path) {
    std::error_code ignored;
    return !path.empty() && fs::is_regular_file(path, ignored);
}

bool exists(std::string_view name) { return isFile(in(data, name)); }
std::string gamePath(std::string_view name) {
    for (const std::string& folder : added)
        if (std::string path = in(folder, name); isFile(path)) return path;
    return in(game, name);
}

bool gameHas(std::string_view name) { return isFile(gamePath(name)); }

std::vector<std::string> list(std::string_view folder) {
    std::vector<std::string> names;
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(in(data, folder), ignored))
        if (entry.is_regular_file(ignored)) names.push_back(entry.path().filename());
    std::sort(names.begin(), names.end());
    return names;
}

std::optional<std::string> readGame(std::string_view name) {
    const std::string path = gamePath(name);
    return path.empty() ? std::nullopt : Files::readWhole(path);
}

}

namespace Preferences {

static constexpr std::string_view fileName = "preferences";

// One line a key: the key, a tab, the value. Tabs, line ends and backslashes inside are escaped.
static std::string escaped(std::string_view text) {
    std::string safe;
    for (const char c : text) {
        if (c == '\\')
            safe += "\\\\";
        else if (c == '\n')
            safe += "\\n";
        else if (c == '\t')
            safe += "\\t";
        else
            safe += c;
    }
    return safe;
}

static std::string unescaped(std::string_view safe) {
    std::string text;
    for (std::size_t i = 0; i < safe.size(); ++i) {
        if (safe[i] != '\\' || i + 1 == safe.size()) {
            text += safe[i];
            continue;
        }
        const char c = safe[++i];
        text += c == 'n' ? '\n' : c == 't' ? '\t' : c;
    }
    return text;
}

struct Store {
    std::string folder;
    std::map<std::string, std::string, std::less<>> values;
};

static Store& store() {
    static Store loaded;
    if (loaded.folder == Files::dataFolder()) return loaded;
    loaded = {Files::dataFolder(), {}};
    std::istringstream lines(Files::exists(fileName) ? Files::read(fileName).value_or("") : "");
    for (std::string line; std::getline(lines, line);)
        if (const auto tab = line.find('\t'); tab != line.npos)
            loaded.values[unescaped(line.substr(0, tab))] = unescaped(line.substr(tab + 1));
    return loaded;
}

static void save() {
    std::string lines;
    for (const auto& [key, value] : store().values) lines += escaped(key) + '\t' + escaped(value) + '\n';
    Files::write(fileName, lines);
}

std::string getText(std::string_view key) {
    const auto found = store().values.find(key);
    return found == store().values.end() ? "" : found->second;
}

int getInt(std::string_view key) {
    const std::string text = getText(key);
    int value = 0;
    const auto end = std::from_chars(text.data(), text.data() + text.size(), value);
    return end.ptr == text.data() + text.size() ? value : 0;
}

void set(std::string_view key, std::string_view text) {
    store().values[std::string(key)] = text;
    save();
}

void set(std::string_view key, int value) { set(key, std::string_view(std::to_string(value))); }

void remove(std::string_view key) {
    const auto found = store().values.find(key);
    if (found == store().values.end()) return;
    store().values.erase(found);
    save();
}

}

namespace Secrets {

static std::string pathOf(std::string_view name) {
    if (Files::isPlainName(name)) return data + "/secrets/" + std::string(name);
    logWarning("not a plain secret name");
    return {};
}

std::string get(std::string_view name) {
    const std::string path = pathOf(name);
    return path.empty() ? "" : Files::readWhole(path).value_or("");
}

bool set(std::string_view name, std::string_view text) {
    const std::string path = pathOf(name);
    return !path.empty() && writeWhole(path, text, 0600);
}

void clear(std::string_view name) {
    const std::string path = pathOf(name);
    if (!path.empty()) ::unlink(path.c_str());
}

}
