#pragma once

#include <QSslConfiguration>
#include <QStandardPaths>

// Programs that stand in for the suite's own also trust the servers in small, whose certificate the gallery
// and "servers" make for this user.
inline void trustTestServers()
{
    QSslConfiguration trusted = QSslConfiguration::defaultConfiguration();
    trusted.addCaCertificates(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) +
                              "/corvane/servers/certificate.pem");
    QSslConfiguration::setDefaultConfiguration(trusted);
}
