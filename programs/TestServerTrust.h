#pragma once

#include <QSslConfiguration>
#include <QStandardPaths>

// Makes this process trust the certificate of the user's test servers, which the gallery and "servers"
// create. For programs that replace the suite's own.
inline void trustTestServers()
{
    QSslConfiguration trusted = QSslConfiguration::defaultConfiguration();
    trusted.addCaCertificates(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) +
                              "/corvane/servers/certificate.pem");
    QSslConfiguration::setDefaultConfiguration(trusted);
}
