/*
 * Plays the word check service on a local server and checks which verdict each of its answers
 * leads to. verdictOn() sets the status and body, asks SensWordFilter about a name and lets frames
 * pass until the callback has had its chance. The handler runs on a thread of the server, so
 * `query`, `status` and `body` are shared under `serving`.
 */
#include "account/tarvo_game_sdk.h"
#include "net/game_server.h"
#include "start/sens_word_filter.h"
#include "support/log_watch.h"

// The channel that has names checked by a service of its own, here on this machine.
class WordServiceTest : public GameServerTest {
protected:
    WordServiceTest() : GameServerTest(ASSETS_DIR) {}

    void SetUp() override {
        server.Get("/test/matchService.do", [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard guard(serving);
            query = request.params;
            response.status = status;
            response.set_content(body, "application/json");
        });
        GameServerTest::SetUp();
        Settings::set("word_check_service", "http://" + address);
        Settings::set("word_check_key", "key");
        TarvoGameSDK::Instance().plantName = "4399";
    }
    void TearDown() override {
        GameServerTest::TearDown();
        // The SDK object is shared by the whole process; without this the channel name would leak
        // into other tests.
        TarvoGameSDK::forget();
    }

    // Gives "forbidden", "passes", or an empty string when the callback never came. Verdicts are
    // appended, so a callback that came twice would show as "passespasses".
    std::string verdictOn(const std::string& name, int givenStatus, const std::string& givenBody) {
        {
            // The lock ends with this block. Held during settle(), it would block the handler
            // whose answer settle() waits for.
            const std::lock_guard guard(serving);
            status = givenStatus;
            body = givenBody;
        }
        std::string verdict;
        SensWordFilter::HasSenswords(name, [&](bool found) { verdict += found ? "forbidden" : "passes"; });
        settle();
        return verdict;
    }
    httplib::Params lastQuery() {
        const std::lock_guard guard(serving);
        return query;
    }

private:
    std::mutex serving;
    httplib::Params query;
    int status = 200;
    std::string body;
};

TEST_F(WordServiceTest, ANameIsForbiddenWhenTheServiceFindsAWordAndHeldBackWhenItAnswersNonsense) {
    const LogWatch watch;
    // Announced after the watch is made, because its constructor clears the announcements.
    expectLogged("There is no answer");
    expectLogged("the word check answers nonsense");
    // An empty object, an empty body and a 503 let the name pass. A body that is no JSON, or JSON
    // that is no object, gives no verdict at all.
    const struct {
        int status;
        const char *body, *verdict;
    } cases[] = {
        {200, R"({"0":{"level":1,"startPos":0,"endPos":1,"maskWord":"坏人"}})", "forbidden"},
        {200, "{}", "passes"},
        {200, "", "passes"},
        {503, "busy", "passes"},
        {200, "<html>", ""},
        {200, "[1]", ""},
    };
    // The space and the & in the name must reach the service escaped, or the query compared below
    // would fall apart.
    for (const auto& c : cases) EXPECT_EQ(verdictOn("坏人 &1", c.status, c.body), c.verdict) << c.body;
    // The signature is the MD5 of the key and the name.
    EXPECT_EQ(lastQuery(),
        (httplib::Params{{"toCheck", "坏人 &1"}, {"byPinyin", "true"}, {"app", "284369"},
            {"sig", "a154b8a76e25fb19fbde45562bb151d1"}}));
}
