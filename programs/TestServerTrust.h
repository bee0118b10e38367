#pragma once

#include <QSslConfiguration>
#include <QStandardPaths>

// Lets a sample program of the suite trust the test servers. Their certificate was created for this user by
// the gallery or by "servers".
inline void trustTestServers()
{
    QSslConfiguration trusted = QSslConfiguration::defaultConfiguration();
    trusted.addCaCertificates(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) +
                              "/corvane/servers/certificate.pem");
    QSslConfiguration::setDefaultConfiguration(trusted);
}
