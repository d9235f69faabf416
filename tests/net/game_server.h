#pragma once

#include "core/formats/compress.h"
#include "core/main_thread_dispatcher.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/http/http.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/graphic.h"
#include "net/envelopes.h"
#include "shell/settings/settings.h"
#include "shell/windows/click.h"
#include "support/settle.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <httplib.h>
#include <mutex>
#include <thread>
#include <unistd.h>

// The shell with its real windows, and a game server on this machine that answers as the test says.
class GameServerTest : public testing::Test {
protected:
    explicit GameServerTest(const char* assets) : assets(assets) {}

    httplib::Server server;
    std::function<RespVo(const ReqVo& command)> answer = [](const ReqVo&) { return RespVo{0, JsonObject()}; };
    // What happens to the answer on its way; true: it does not go out by itself.
    std::function<bool(const ReqVo& command, httplib::Response& response)> spoil;

    void SetUp() override {
        std::filesystem::remove_all(data);
        Files::setFolders(data, assets);
        Clock::drive(1'700'000'000'000);
        Clock::setTimeScale(1);
        useClickListeners();
        Templates::make("ForeverUI")->keep();
        MainThreadDispatcher::Instance();
        server.Post(".*", [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard guard(mutex);
            const std::string json = CompressUtil::InFlate(request.body);
            texts.push_back(json);
            const auto command = fromJson<ReqVo>(Json::parse(json));
            const std::string reply = CompressUtil::Deflate(toJson(answer(command)).text());
            if (!spoil || !spoil(command, response)) response.set_content(reply, "application/octet-stream");
        });
        server.set_tcp_nodelay(true); // or each answer takes 40 ms
        server.set_keep_alive_max_count(1 << 20);
        const int port = server.bind_to_any_port("127.0.0.1");
        address = "127.0.0.1:" + std::to_string(port);
        Settings::set("server_host", address);
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }

    void TearDown() override {
        Scenes::shutDown();
        Http::shutDown();
        server.stop();
        thread.join();
        std::filesystem::remove_all(data);
    }

    // The commands as they came, in JSON.
    std::vector<std::string> asked() {
        const std::lock_guard guard(mutex);
        return texts;
    }
    ReqVo lastCommand() { return fromJson<ReqVo>(Json::parse(asked().back())); }

    static bool sees(const std::string& path) {
        const Object* object = Scenes::find(path);
        return object && object->visible();
    }
    static std::string textOf(const std::string& path) {
        const Object* object = Scenes::find(path);
        const Text* text = object ? object->get<Text>() : nullptr;
        return text ? text->text() : "(no text " + path + ")";
    }
    static void tap(const std::string& path) {
        Object* target = Scenes::find(path);
        ASSERT_TRUE(target) << path;
        std::vector<Touch*> listeners;
        for (const auto& part : target->components())
            if (auto* touch = dynamic_cast<Touch*>(part.get())) listeners.push_back(touch);
        for (Touch* touch : listeners) touch->hear(TouchEvent::Click, {});
    }

    const std::string data = testing::TempDir() + "served_test_" + std::to_string(::getpid());
    std::string address;

private:
    const char* assets;
    std::mutex mutex;
    std::vector<std::string> texts;
    std::thread thread;
};
