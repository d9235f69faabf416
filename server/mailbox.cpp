#include "server/mailbox.h"

#include "core/formats/compress.h"
#include "core/formats/data_error.h"
#include "core/formats/digest.h"
#include "engine/files/files.h"
#include "server/keys.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <netinet/in.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <optional>
#include <unistd.h>

namespace StandIn {

namespace {

constexpr const char* keyName = "mail_key.pem";
constexpr std::size_t longestLine = 1000, longestLetter = 1 << 20;

template<class T> auto owned(T* thing, void (*free)(T*)) { return std::unique_ptr<T, void (*)(T*)>(thing, free); }
auto memory() { return owned(BIO_new(BIO_s_mem()), BIO_free_all); }
auto reader(const std::string& text) { return owned(BIO_new_mem_buf(text.data(), int(text.size())), BIO_free_all); }

std::string textIn(BIO* memory) {
    char* bytes = nullptr;
    const long count = BIO_get_mem_data(memory, &bytes);
    return {bytes, std::size_t(count)};
}

// Signed by itself, for the loopback address only. It vouches for no other, and never ends.
void makeCertificate() {
    const auto key = owned(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const auto own = owned(X509_new(), X509_free);
    X509* certificate = own.get();
    X509_set_version(certificate, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    ASN1_TIME_set(X509_getm_notBefore(certificate), 0);
    ASN1_TIME_set_string(X509_getm_notAfter(certificate), "99991231235959Z");
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("mailbox"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    for (const auto& [kind, value] :
        {std::pair(NID_subject_alt_name, "IP:127.0.0.1"), std::pair(NID_basic_constraints, "critical,CA:FALSE")})
        X509_add_ext(
            certificate, owned(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value), X509_EXTENSION_free).get(), -1);

    const auto keyText = memory(), certificateText = memory();
    if (!key || !X509_set_pubkey(certificate, key.get()) || !X509_sign(certificate, key.get(), EVP_sha256()) ||
        !PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) ||
        !PEM_write_bio_X509(certificateText.get(), certificate) || !Secrets::set(keyName, textIn(keyText.get())) ||
        !Files::write(Mailbox::certificateFile, textIn(certificateText.get())))
        throw DataError("the mailbox can't make its certificate");
}

// False when there is none, or it is not that of the key.
bool useCertificate(SSL_CTX* context) {
    const std::string keyText = Secrets::get(keyName), text = Files::read(Mailbox::certificateFile).value_or("");
    const auto key = owned(PEM_read_bio_PrivateKey(reader(keyText).get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
    const auto certificate = owned(PEM_read_bio_X509(reader(text).get(), nullptr, nullptr, nullptr), X509_free);
    return key && certificate && SSL_CTX_use_cert_and_key(context, certificate.get(), key.get(), nullptr, 1) == 1;
}

bool isLogin(const std::string& encoded) {
    return isSameSecret(encoded, CompressUtil::ToBase64(std::string(1, 0) + Mailbox::sender + '\0' + Keys::mailCode()));
}

bool keep(const std::string& letter) {
    std::string name;
    for (int number = 1; name.empty() || Files::exists(name); ++number)
        name = "letters/" + std::to_string(number) + ".eml";
    if (!Files::write(name, letter)) return false;
    std::fprintf(stderr, "A letter has come: %s/%s\n", Files::dataFolder().c_str(), name.c_str());
    return true;
}

// All that is said on one connection.
class Talk {
public:
    Talk(int socket, SSL_CTX* context) : socket(socket), context(context) {}

    void run() {
        say("220 mailbox");
        while (const auto line = hear()) {
            std::string word = line->substr(0, line->find(' '));
            std::ranges::transform(word, word.begin(), [](unsigned char c) { return char(std::toupper(c)); });
            if (word == "QUIT") return say("221 bye");
            if (word != "STARTTLS" || tls)
                say(answer(word, *line));
            else if (!encrypt())
                return;
        }
    }

private:
    enum class Stage { Unknown, LoggedIn, HasSender, HasRecipient };

    void say(std::string line) const {
        line += "\r\n";
        if (tls)
            SSL_write(tls.get(), line.data(), int(line.size()));
        else
            send(socket, line.data(), line.size(), 0);
    }

    // Byte by byte: nothing that was sent in the clear is left over for the time after STARTTLS.
    std::optional<std::string> hear() const {
        std::string line;
        for (char sign; !line.ends_with("\r\n"); line += sign)
            if (line.size() >= longestLine || (tls ? SSL_read(tls.get(), &sign, 1) : recv(socket, &sign, 1, 0)) != 1)
                return std::nullopt;
        return line.substr(0, line.size() - 2);
    }

    bool encrypt() {
        say("220 go on");
        tls.reset(SSL_new(context));
        return tls && SSL_set_fd(tls.get(), socket) == 1 && SSL_accept(tls.get()) == 1;
    }

    std::string answer(const std::string& word, const std::string& line) {
        const auto names = [&](const std::string& address) { return line.find("<" + address + ">") != line.npos; };
        if (word == "EHLO") return tls ? "250-mailbox\r\n250 AUTH PLAIN" : "250-mailbox\r\n250 STARTTLS";
        if (!tls) return "530 STARTTLS first";
        if (word == "AUTH") return logIn(line);
        if (stage == Stage::Unknown) return "530 log in first";
        if (word == "MAIL") return names(Mailbox::sender) ? reach(Stage::HasSender) : "553 not your address";
        if (word == "RCPT" && stage >= Stage::HasSender)
            return names(Mailbox::recipient) ? reach(Stage::HasRecipient) : "550 nobody of that name";
        if (word == "DATA" && stage == Stage::HasRecipient) return takeLetter();
        return "503 not now";
    }

    std::string reach(Stage next) {
        stage = next;
        return "250 yes";
    }

    // The name and the code stand behind "AUTH PLAIN", or on a line of their own.
    std::string logIn(const std::string& line) {
        constexpr std::size_t command = std::string_view("AUTH PLAIN ").size();
        if (line.size() <= command) say("334 ");
        if (!isLogin(line.size() > command ? line.substr(command) : hear().value_or(""))) return "535 wrong code";
        stage = Stage::LoggedIn;
        return "235 welcome";
    }

    std::string takeLetter() {
        stage = Stage::LoggedIn;
        say("354 end with a dot");
        std::string letter;
        while (const auto line = hear()) {
            if (*line == ".") return letter.size() <= longestLetter && keep(letter) ? "250 kept" : "552 no room";
            if (letter.size() <= longestLetter) letter += line->substr(line->starts_with('.')) + "\r\n";
        }
        return "451 it broke off";
    }

    const int socket;
    SSL_CTX* const context;
    std::unique_ptr<SSL, void (*)(SSL*)> tls{nullptr, SSL_free};
    Stage stage = Stage::Unknown;
};

}

Mailbox::Mailbox() : encryption(SSL_CTX_new(TLS_server_method()), SSL_CTX_free) {
    std::signal(SIGPIPE, SIG_IGN); // a client may leave in the middle of a line
    if (!useCertificate(encryption.get())) {
        makeCertificate();
        if (!useCertificate(encryption.get())) throw DataError("the mailbox can't use its certificate");
    }
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) || listen(listener, 8)) {
        close(listener);
        throw DataError("there is no free port for the mailbox");
    }
    thread = std::thread([this] {
        for (int client; (client = accept(listener, nullptr, nullptr)) >= 0; close(client)) {
            const timeval patience{10, 0};
            for (const int way : {SO_RCVTIMEO, SO_SNDTIMEO})
                setsockopt(client, SOL_SOCKET, way, &patience, sizeof patience);
            try {
                Talk(client, encryption.get()).run();
            } catch (const DataError& error) {
                std::fprintf(stderr, "The mailbox: %s\n", error.what());
            }
        }
    });
}

Mailbox::~Mailbox() {
    shutdown(listener, SHUT_RDWR);
    thread.join();
    close(listener);
}

int Mailbox::port() const {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

}
