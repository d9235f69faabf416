#include "shell/resources/bundle_download.h"

#include "engine/clock.h"
#include "shell/settings/const.h"

Routine downloadBundle(
    std::string file, std::function<void(float)> progress, std::shared_ptr<std::optional<HttpReply>> reply) {
    HttpRequest request{.url = Const::StorageBase() + "/pema/Res/UpdateAndroid/" + file};
    request.timeOut = 3600; // a slow download may go on as long as it goes on
    HttpCall call = Http::send(std::move(request), [reply](const HttpReply& came) { *reply = came; });
    float last = -1;
    for (double movedAt = Clock::gameTime(); !*reply; co_await nextFrame()) {
        if (call.progress() != last) {
            last = call.progress();
            movedAt = Clock::gameTime();
            progress(last);
        }
        if (Clock::gameTime() - movedAt <= 60) continue;
        call.cancel();
        co_return;
    }
}
