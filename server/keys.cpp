#include "server/keys.h"

#include "core/formats/data_error.h"
#include "engine/files/files.h"
#include "server/mailbox.h"

#include <filesystem>
#include <mutex>
#include <openssl/rand.h>

namespace StandIn {

static std::string kept(const std::string& name, std::string_view signs, std::size_t length) {
    static std::mutex mutex;
    const std::lock_guard guard(mutex);
    std::string key = Secrets::get(name);
    if (!key.empty()) return key;
    while (key.size() < length) {
        unsigned char byte;
        if (RAND_bytes(&byte, 1) != 1) throw DataError("there is no chance to make " + name + " from");
        if (byte % 32 < signs.size()) key += signs[byte % 32];
    }
    if (!Secrets::set(name, key)) throw DataError(name + " can't be kept");
    return key;
}

static constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz";

std::string Keys::report() { return kept("report_key", letters, 33); }
std::string Keys::registrationCaller() { return kept("registration_caller", "0123456789ABCDEF", 32); }
std::string Keys::mailCode() { return kept("mail_authorization_code", letters, 16); }

bool Keys::handOver(int mailPort) {
    const std::pair<const char*, std::string> settings[]{
        {"report_key", report()},
        {"registration_caller", registrationCaller()},
        {"mail_server", "127.0.0.1:" + std::to_string(mailPort)},
        {"mail_sender", Mailbox::sender},
        {"mail_recipient", Mailbox::recipient},
        {"mail_authorization_code", mailCode()},
        {"mail_certificate", std::filesystem::absolute(Files::dataFolder()) / Mailbox::certificateFile},
    };
    std::string lines;
    for (const auto& [name, value] : settings) lines += name + (" = " + value + "\n");
    return Secrets::set("client.conf", lines);
}

}
