/*
 * Checks that a change is on disk before GameServer::change returns. A forked child adds gold and
 * writes one byte to a pipe after each change, until the parent kills it and opens a new server on
 * the same folder. The bytes give the least gold that must be found.
 */
#include "server_fixture.h"

#include <csignal>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

// The server is killed again and again in the midst of its work.
TEST_F(ServerTest, WhatWasAnsweredSurvivesAnyCrash) {
    std::mt19937 random(1);
    int gold = player().baseInfo.gold;
    for (int crash = 0; crash < 40; ++crash) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (!child) {
            for (;;) {
                server->change(uid, [](PlayerRecord& record) { ++record.player.baseInfo.gold; });
                const char done = 1;
                if (write(ends[1], &done, 1) != 1) _exit(1);
            }
        }
        // While the parent held this end open, its read loop would never end.
        close(ends[1]);
        usleep(random() % 20'000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        int answered = 0;
        for (char done; read(ends[0], &done, 1) == 1;) ++answered;
        close(ends[0]);

        server.emplace();
        ASSERT_EQ(signIn().err, ErrCode::ok);
        const int now = player().baseInfo.gold;
        EXPECT_GE(now, gold + answered);
        EXPECT_LE(now, gold + answered + 1); // saved, but not yet answered
        gold = now;
    }
}
