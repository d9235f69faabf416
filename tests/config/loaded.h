/*
 * Gives tests a config store filled by writing and loading a real document, and gathers in one
 * string what is logged meanwhile.
 */
#pragma once

#include "config/store.h"
#include "engine/log.h"

#include <gtest/gtest.h>
#include <string>

// Loads a document with a few rows and reads the platform log.
class LoadedConfig : public testing::Test {
protected:
    static inline std::string logged;

    void SetUp() override {
        logged.clear();
        setLogSink([](LogLevel, std::string_view text) { logged.append(text) += "\n"; });
    }
    void TearDown() override {
        GameConfigData::OnReload();
        setLogSink(nullptr);
    }

    template<class... Rows> static void load(Rows... rows) {
        config::GameTables tables;
        (tables.put(rows), ...);
        GameConfigData::InitMsgp(config::writeDocument(tables));
    }
    // Empties the text as it hands it out, so the next check sees only newer lines.
    static std::string takeLog() { return std::exchange(logged, ""); }
};
