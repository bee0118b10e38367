#pragma once

#include "platform/LibraryFunction.h"
#include "platform/download/HttpExchange.h"
#include "platform/download/Transfer.h"

// Requests and transfers, in the library corvane-network. It is loaded by the first of them, because Qt's
// network module needs seven other libraries.
namespace platform::network {

extern "C" {

using CreateExchange = HttpExchange*(const HttpExchange::Order& order);
using CreateTransfer = Transfer*(const KDownloadParams& params, const Transfer::Limits& limits);
using TrustCertificates = void(const QString& path);
using EndRequests = void();

Q_DECL_EXPORT CreateExchange corvane_createExchange;
Q_DECL_EXPORT CreateTransfer corvane_createTransfer;
// Trusts servers with certificates from a file, in all connections that the process opens from now on.
Q_DECL_EXPORT TrustCertificates corvane_trustCertificates;
// Ends all requests and transfers with an error, and rejects new ones.
Q_DECL_EXPORT EndRequests corvane_endRequests;
}

inline LibraryFunction<CreateExchange> createExchange("libcorvane-network.so", "corvane_createExchange");
inline LibraryFunction<CreateTransfer> createTransfer("libcorvane-network.so", "corvane_createTransfer");
inline LibraryFunction<TrustCertificates> trustCertificates("libcorvane-network.so",
                                                            "corvane_trustCertificates");
inline LibraryFunction<EndRequests> endRequests("libcorvane-network.so", "corvane_endRequests");

} // namespace platform::network
