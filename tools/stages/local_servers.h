#pragma once

#include <string>
#include <sys/types.h>

namespace Stages {

// The game's servers as ./play starts them, with new players. The client's settings lead to them, and their time is the
// client's at the start; then it moves only by the order "clock". They end with this object, and their folder goes.
class LocalServers {
public:
    struct Setup {
        std::string folder, gameFile;
        bool storySeen = true; // new players know the opening story
        int seed = 1;
    };

    explicit LocalServers(Setup setup);
    LocalServers(const LocalServers&) = delete;
    ~LocalServers();

    void stop();  // as if the network was gone
    void start(); // again, at the same address

    // Orders of whoever tries things out, as the servers' web.h takes them: "grant?items=1,500". Throws when one fails.
    std::string order(const std::string& what) const;
    const std::string& dataFolder() const { return setup.folder; }

protected:
    pid_t process = 0;

private:
    const Setup setup;
    std::string address, port = "0";
    int input = -1;
};

}
