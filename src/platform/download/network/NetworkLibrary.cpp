/*
 * Creates exchanges and transfers that use Qt's network module, adds certificates to the
 * process-wide TLS defaults and ends the running work at exit.
 */
#include "platform/download/NetworkLibrary.h"

#include "platform/download/network/DownloadThread.h"
#include "platform/download/network/NetworkExchange.h"
#include "platform/download/network/NetworkTransfer.h"

#include <QSslConfiguration>

namespace platform::network {

HttpExchange* corvane_createExchange(const HttpExchange::Order& order)
{
    return new NetworkExchange(order);
}

Transfer* corvane_createTransfer(const KDownloadParams& params, const Transfer::Limits& limits)
{
    return new NetworkTransfer(params, limits);
}

void corvane_trustCertificates(const QString& path)
{
    // Qt returns the default configuration by value, so the extended copy must be set again. Its
    // existing certificates stay in it.
    QSslConfiguration trusted = QSslConfiguration::defaultConfiguration();
    trusted.addCaCertificates(path);
    QSslConfiguration::setDefaultConfiguration(trusted);
}

void corvane_endRequests()
{
    DownloadThread::endAtExit();
}

} // namespace platform::network
