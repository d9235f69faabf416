// Starts the stand-in servers, and ends them when its input ends.

#include "config/store.h"
#include "core/dates.h"
#include "core/formats/compress.h"
#include "core/formats/data_error.h"
#include "core/texts/str_parser.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/files/read_whole.h"
#include "server/keys.h"
#include "server/mailbox.h"
#include "server/names.h"
#include "server/progress.h"
#include "server/web.h"

#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <string_view>
#include <sys/file.h>
#include <thread>

using namespace StandIn;
using namespace std::chrono_literals;

// Two servers of the same players would each write over what the other has saved. The lock goes with the program.
static bool isAlone(const std::string& folder) {
    std::error_code unwritable; // is told later, by whatever can't be written
    std::filesystem::create_directories(folder, unwritable);
    const int file = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0;
}

constexpr const char* usage =
    "game_server [--port N] [--data FOLDER] [--game FILE] [--assets FOLDER] [--words FILE] [--story seen]\n"
    "  Plays the game's servers for a client on this machine, as long as its input is open.\n"
    "  --port N         its port; when it is taken, any free one. The first line printed tells it.\n"
    "  --data FOLDER    where players, accounts, keys and letters are kept\n"
    "  --game FILE      the game's data, Client.msgp\n"
    "  --assets FOLDER  the client's files: guides lead only to windows that are there\n"
    "  --words FILE     words that no name may hold\n"
    "  --now SECONDS    the time at which they start, in Unix seconds or \"noon\", for a client whose clock is "
    "driven\n"
    "  --seed NUMBER    a run that repeats: chance starts from the number, and the clock moves only by order\n";

int main(int count, char** words) {
    std::map<std::string_view, std::string> options = {{"--port", "8620"}, {"--data", "server_data"},
        {"--game", "build/release/Client.msgp"}, {"--assets", "build/release/assets"},
        {"--words", "server/files/senswords.txt"}, {"--story", ""}, {"--now", ""}, {"--seed", ""}};
    for (int i = 1; i < count; i += 2) {
        const auto option = options.find(words[i]);
        if (option == options.end() || i + 1 == count) return std::fputs(usage, stderr), 2;
        option->second = words[i + 1];
    }
    if (const auto seed = StrParser::TryParse<std::int64_t>(options["--seed"])) {
        Chance::seed(std::uint64_t(*seed));
        Clock::drive(std::int64_t(serverNow()) * 1000);
    }
    if (options["--now"] == "noon") Clock::jump(noonOf(serverNow()) - serverNow());
    if (const auto now = StrParser::TryParse<std::int64_t>(options["--now"])) Clock::jump(*now - serverNow());
    Files::setFolders(options["--data"], options["--assets"]);
    if (!isAlone(options["--data"])) return std::fputs("The game is open already, with the same players.\n", stderr), 1;
    knowsTheStory = options["--story"] == "seen";
    try {
        GameConfigData::InitMsgp(CompressUtil::GZipDecode(Files::readWhole(options["--game"]).value_or("")));
        if (!GameConfigData::Ins().hasSettings()) throw DataError(options["--game"] + " holds no game");
        setForbiddenWords(Files::readWhole(options["--words"]).value_or(""));
        GameServer game;
        Accounts accounts;
        const Mailbox mailbox;
        if (!Keys::handOver(mailbox.port())) throw DataError("the client's settings can't be written");
        Web web{game, accounts, options["--game"], options["--words"]};
        httplib::Server server;
        web.open(server);
        // Two servers on one port would share the players between them by chance.
        server.set_socket_options([](socket_t socket) {
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
        int port = std::atoi(options["--port"].c_str());
        if (!port || !server.bind_to_port("127.0.0.1", port)) port = server.bind_to_any_port("127.0.0.1");
        if (port < 0) return std::fputs("There is no free port.\n", stderr), 1;
        std::printf("%d\n", port);
        std::fflush(stdout);

        // Whoever started it holds the other end, so it never outlives them, however they end.
        std::thread([&server] {
            while (std::getchar() != EOF) continue;
            while (!server.is_running()) std::this_thread::sleep_for(1ms); // a stop before that goes unheard
            server.stop();
        }).detach();
        server.listen_after_bind();
    } catch (const DataError& error) {
        std::fprintf(stderr, "game_server: %s\n", error.what());
        return 1;
    }
    return 0;
}
