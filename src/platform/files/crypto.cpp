#include "platform/files/crypto.h"

#include <array>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

namespace platform {

namespace {

// The form: initialisation vector, enciphered data (padded as PKCS 7 says), then a seal over both, so that damage and a
// wrong passphrase are told from data.
constexpr std::size_t vectorSize = 16, sealSize = 32, blockSize = 16;
constexpr int rounds = 20'000;
constexpr char salt[] = "platform cipher form 1";

struct Keys {
    std::array<unsigned char, 32> cipher, seal;
};

const unsigned char* bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// Deriving keys is slow on purpose, and an archive holds thousands of files: each passphrase is worked out once.
Keys keysOf(std::string_view passphrase) {
    static std::mutex mutex;
    static std::map<std::string, Keys, std::less<>> known;
    std::lock_guard lock(mutex);
    if (const auto found = known.find(passphrase); found != known.end()) return found->second;

    std::array<unsigned char, 64> derived;
    PKCS5_PBKDF2_HMAC(passphrase.data(), static_cast<int>(passphrase.size()),
                      reinterpret_cast<const unsigned char*>(salt), sizeof salt - 1, rounds, EVP_sha256(),
                      derived.size(), derived.data());
    Keys keys;
    std::copy_n(derived.begin(), 32, keys.cipher.begin());
    std::copy_n(derived.begin() + 32, 32, keys.seal.begin());
    return known.emplace(passphrase, keys).first->second;
}

std::string sealOf(std::string_view data, const Keys& keys) {
    std::string seal(sealSize, '\0');
    unsigned int size = 0;
    HMAC(EVP_sha256(), keys.seal.data(), keys.seal.size(), bytes(data), data.size(), bytes(seal), &size);
    return seal;
}

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

}  // namespace

std::string encrypt(std::string_view data, std::string_view passphrase) {
    const Keys keys = keysOf(passphrase);
    std::string out = randomBytes(vectorSize);
    out.resize(vectorSize + data.size() + blockSize);
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int written = 0, last = 0;
    unsigned char* target = bytes(out) + vectorSize;
    EVP_EncryptInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, keys.cipher.data(), bytes(out));
    EVP_EncryptUpdate(context.get(), target, &written, bytes(data), static_cast<int>(data.size()));
    EVP_EncryptFinal_ex(context.get(), target + written, &last);
    out.resize(vectorSize + written + last);
    return out + sealOf(out, keys);
}

std::optional<std::string> decrypt(std::string_view data, std::string_view passphrase) {
    if (data.size() < vectorSize + blockSize + sealSize) return {};
    const Keys keys = keysOf(passphrase);
    const std::string_view sealed = data.substr(0, data.size() - sealSize);
    if (CRYPTO_memcmp(sealOf(sealed, keys).data(), data.data() + sealed.size(), sealSize) != 0) return {};

    const std::string_view body = sealed.substr(vectorSize);
    std::string out(body.size() + blockSize, '\0');
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int written = 0, last = 0;
    EVP_DecryptInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, keys.cipher.data(), bytes(sealed));
    EVP_DecryptUpdate(context.get(), bytes(out), &written, bytes(body), static_cast<int>(body.size()));
    if (EVP_DecryptFinal_ex(context.get(), bytes(out) + written, &last) != 1) return {};
    out.resize(written + last);
    return out;
}

std::string md5(std::string_view data) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned int size = 0;
    EVP_Digest(data.data(), data.size(), digest.data(), &size, EVP_md5(), nullptr);
    std::string text;
    for (unsigned int i = 0; i < size; ++i) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

std::string randomBytes(std::size_t count) {
    std::string out(count, '\0');
    if (RAND_bytes(bytes(out), static_cast<int>(count)) != 1) throw std::runtime_error("no random bytes");
    return out;
}

}  // namespace platform
