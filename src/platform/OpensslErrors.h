#pragma once

#include <openssl/err.h>

// Takes away the errors that OpenSSL queued in this thread meanwhile: whoever uses OpenSSL next, such as a
// TLS connection, would take them for its own.
class OpensslErrors
{
public:
    OpensslErrors() { ERR_set_mark(); }
    ~OpensslErrors() { ERR_pop_to_mark(); }
    OpensslErrors(const OpensslErrors&) = delete;
    OpensslErrors& operator=(const OpensslErrors&) = delete;
};
