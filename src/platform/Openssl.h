#pragma once

#include "platform/LibraryFunction.h"

#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

// OpenSSL's functions under their own names. The library is loaded when one of them is first called, so
// programs that encrypt nothing start without it.
namespace ossl {

#define CORVANE_OPENSSL(name)                                                                                \
    inline LibraryFunction<decltype(::name)> name("libcrypto.so." QT_STRINGIFY(OPENSSL_SHLIB_VERSION), #name);
CORVANE_OPENSSL(BIO_free)
CORVANE_OPENSSL(BIO_new_mem_buf)
CORVANE_OPENSSL(CRYPTO_free)
CORVANE_OPENSSL(ERR_pop_to_mark)
CORVANE_OPENSSL(ERR_set_mark)
CORVANE_OPENSSL(EVP_CIPHER_CTX_free)
CORVANE_OPENSSL(EVP_CIPHER_CTX_new)
CORVANE_OPENSSL(EVP_CipherFinal_ex)
CORVANE_OPENSSL(EVP_CipherInit_ex)
CORVANE_OPENSSL(EVP_CipherUpdate)
CORVANE_OPENSSL(EVP_DigestSign)
CORVANE_OPENSSL(EVP_DigestSignInit)
CORVANE_OPENSSL(EVP_DigestVerify)
CORVANE_OPENSSL(EVP_DigestVerifyInit)
CORVANE_OPENSSL(EVP_MD_CTX_free)
CORVANE_OPENSSL(EVP_MD_CTX_new)
CORVANE_OPENSSL(EVP_PKEY2PKCS8)
CORVANE_OPENSSL(EVP_PKEY_CTX_free)
CORVANE_OPENSSL(EVP_PKEY_CTX_new)
CORVANE_OPENSSL(EVP_PKEY_CTX_set_rsa_padding)
CORVANE_OPENSSL(EVP_PKEY_CTX_set_signature_md)
CORVANE_OPENSSL(EVP_PKEY_Q_keygen)
CORVANE_OPENSSL(EVP_PKEY_get_base_id)
CORVANE_OPENSSL(EVP_PKEY_get_bits)
CORVANE_OPENSSL(EVP_PKEY_encrypt)
CORVANE_OPENSSL(EVP_PKEY_encrypt_init)
CORVANE_OPENSSL(EVP_PKEY_free)
CORVANE_OPENSSL(EVP_PKEY_get_size)
CORVANE_OPENSSL(EVP_PKEY_verify)
CORVANE_OPENSSL(EVP_PKEY_verify_init)
CORVANE_OPENSSL(EVP_PKEY_verify_recover)
CORVANE_OPENSSL(EVP_PKEY_verify_recover_init)
CORVANE_OPENSSL(EVP_aes_128_cbc)
CORVANE_OPENSSL(EVP_aes_192_cbc)
CORVANE_OPENSSL(EVP_aes_256_cbc)
CORVANE_OPENSSL(EVP_md5)
CORVANE_OPENSSL(EVP_sha1)
CORVANE_OPENSSL(EVP_sha256)
CORVANE_OPENSSL(EVP_sha512)
CORVANE_OPENSSL(PEM_bytes_read_bio)
CORVANE_OPENSSL(PEM_read_bio_PUBKEY)
CORVANE_OPENSSL(PKCS8_PRIV_KEY_INFO_free)
CORVANE_OPENSSL(d2i_AutoPrivateKey)
CORVANE_OPENSSL(d2i_PUBKEY)
CORVANE_OPENSSL(d2i_PublicKey)
CORVANE_OPENSSL(i2d_PKCS8_PRIV_KEY_INFO)
CORVANE_OPENSSL(i2d_PUBKEY)
#undef CORVANE_OPENSSL

inline void free(void* memory)
{
    CRYPTO_free(memory, __FILE__, __LINE__);
}

} // namespace ossl

// Removes the errors that OpenSSL adds to this thread's queue while the object exists. Otherwise, the next
// user of OpenSSL, such as a TLS connection, would report them as its own.
class OpensslErrors
{
public:
    OpensslErrors() { ossl::ERR_set_mark(); }
    ~OpensslErrors() { ossl::ERR_pop_to_mark(); }
    OpensslErrors(const OpensslErrors&) = delete;
    OpensslErrors& operator=(const OpensslErrors&) = delete;
};
