/*
 * Speaks just enough SMTP on the loopback address for a client under test to send its mail. The
 * constructor has the certificate file written and the port known before the server thread starts,
 * so a test can connect at once. The thread greets one client in clear text, waits for STARTTLS,
 * then goes on over TLS and collects commands and message. The test polls the atomic flag and
 * reads the strings after it is set.
 */
#pragma once

#include <netinet/in.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <string>
#include <thread>

// A mail server on this machine for tests. It takes one message, once the connection has become a secret one.
class MailServer {
public:
    // Writes its certificate into a file, for those who are to trust it.
    explicit MailServer(const std::string& certificateFile) {
        key = EVP_RSA_gen(2048);
        certificate = MakeCertificate(key);
        FILE* file = std::fopen(certificateFile.c_str(), "w");
        PEM_write_X509(file, certificate);
        std::fclose(file);
        listener = ::socket(AF_INET, SOCK_STREAM, 0);
        // The port stays 0, so the system picks a free one, which getsockname then reads back.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(listener, 1);
        ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        // Last, because the thread uses the listener, the key and the certificate. A client that
        // connects before accept waits in the queue of listen.
        thread = std::thread([this] { Serve(); });
    }
    // The shutdown wakes an accept that still waits. It doesn't touch a client already accepted:
    // join then lasts until that client hangs up. Key and certificate outlive the thread that uses
    // them.
    ~MailServer() {
        ::shutdown(listener, SHUT_RDWR);
        thread.join();
        ::close(listener);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    int port = 0;
    // Set after the last line was added to the message, so a thread that sees true also sees the
    // whole text.
    std::atomic<bool> hasMessage = false;
    std::string commands, message;  // in the clear and in secret; read them once there is a message
    std::string plainCommands;

private:
    // Subject and issuer are the same and the key signs itself, so this one certificate is all a
    // client has to trust. The caller frees it.
    static X509* MakeCertificate(EVP_PKEY* key) {
        X509* certificate = X509_new();
        // The field counts from zero: 2 means version 3, the one that allows extensions.
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600 * 24 * 365);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        // Clients compare the host they asked for with this name, so they have to connect to
        // "localhost" rather than to 127.0.0.1.
        X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(certificate, names, -1);
        // X509_add_ext has put in a copy, so this one is still ours to free.
        X509_EXTENSION_free(names);
        // The signature covers all that was set above, so it comes last.
        X509_sign(certificate, key, EVP_sha256());
        return certificate;
    }

    void Serve() {
        const int client = ::accept(listener, nullptr, nullptr);
        if (client < 0) return;
        // If the client has hung up, MSG_NOSIGNAL makes send fail instead of ending the test
        // program with SIGPIPE.
        const auto say = [&](const std::string& text) { [[maybe_unused]] const auto sent = ::send(client, text.data(), text.size(), MSG_NOSIGNAL); };
        say("220 here\r\n");
        for (std::string line; line != "STARTTLS\r\n";) {
            line.clear();
            for (char c = 0; !line.ends_with('\n');) {
                // Byte by byte, so nothing that belongs to the TLS handshake is taken out of the
                // socket.
                if (::recv(client, &c, 1, 0) != 1) return void(::close(client));
                line += c;
            }
            plainCommands += line;
            say(line.starts_with("EHLO") ? "250-here\r\n250 STARTTLS\r\n" : line == "STARTTLS\r\n" ? "220 go on\r\n" : "530 in secret only\r\n");
        }
        Converse(client);
        ::close(client);
    }

    void Converse(int client) {
        SSL_CTX* context = SSL_CTX_new(TLS_server_method());
        SSL_CTX_use_certificate(context, certificate);
        SSL_CTX_use_PrivateKey(context, key);
        SSL* ssl = SSL_new(context);
        SSL_set_fd(ssl, client);
        // If the handshake fails, for instance because the client doesn't trust the certificate,
        // no message is noted. SSL_free leaves the socket open; Serve closes it.
        if (SSL_accept(ssl) == 1) Receive(ssl);
        SSL_free(ssl);
        SSL_CTX_free(context);
    }

    // A line is either a command or part of the message. "DATA" is answered with 354 and switches
    // to the message; "." on a line of its own sets the flag and switches back.
    void Receive(SSL* ssl) {
        bool isMessage = false;
        std::string line;
        for (char c = 0; SSL_read(ssl, &c, 1) == 1;) {
            line += c;
            if (c != '\n') continue;
            if (isMessage && line != ".\r\n") {
                message += std::exchange(line, {});
                continue;
            }
            std::string answer = "250 fine\r\n";
            if (isMessage)
                hasMessage = true;
            else if (line.starts_with("EHLO"))
                answer = "250-here\r\n250 AUTH PLAIN\r\n";
            else if (line.starts_with("AUTH"))
                answer = "235 welcome\r\n";
            else if (line.starts_with("DATA"))
                answer = "354 tell\r\n";
            // What follows the message, such as QUIT, is answered but not noted: the test may be
            // reading the strings by then.
            if (!isMessage && !hasMessage) commands += line;
            isMessage = line.starts_with("DATA");
            line.clear();
            SSL_write(ssl, answer.data(), static_cast<int>(answer.size()));
        }
    }

    EVP_PKEY* key = nullptr;
    X509* certificate = nullptr;
    int listener = -1;
    std::thread thread;
};
