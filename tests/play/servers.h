#pragma once

#include <functional>
#include <string>
#include <sys/types.h>

// The game's servers as ./play starts them, with new players. They end with this object.
class Servers {
public:
    // The client's settings lead to them. New players know the opening story, unless a test is about it.
    explicit Servers(bool storySeen = true);
    Servers(const Servers&) = delete;
    ~Servers();

    void stop();  // as if the network was gone
    void start(); // again, at the same address

    // No answer comes while the steps are played, however long they take; then all come.
    void holdBackAnswers(const std::function<void()>& steps) const;

    // Orders of whoever tries things out, as the servers' web.h takes them: "grant?items=1,500".
    std::string order(const std::string& what) const;
    const std::string& dataFolder() const { return folder; }
    std::string savedPlayer() const; // the file of the only one who plays here

private:
    std::string address, port = "0", folder;
    pid_t process = 0;
    int input = -1;
    bool storySeen;
};

// Frames pass until the servers have said all.
void settle();
