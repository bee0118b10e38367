#include "net/sockets/ClientCertificate.h"

#include "platform/krt/dirs.h"

#include <QFile>
#include <QSslCertificate>
#include <QSslConfiguration>
#include <QSslKey>

namespace corvane {

bool loadVekCertConfig(QSslConfiguration& configuration)
{
    const QString folder =
        krt::dirs::frameworks() + krt::dirs::separator() + "certpath" + krt::dirs::separator();
    QFile passwordFile(folder + "pwd.data");
    if (!passwordFile.open(QIODevice::ReadOnly))
        return false;
    const QString password = QString::fromLocal8Bit(passwordFile.readAll());
    QFile certificateFile(folder + "cert.pfx");
    if (password.isEmpty() || !certificateFile.open(QIODevice::ReadOnly))
        return false;
    QSslKey key;
    QSslCertificate certificate;
    QList<QSslCertificate> others;
    if (!QSslCertificate::importPkcs12(&certificateFile, &key, &certificate, &others, password.toUtf8()))
        return false;
    configuration.setLocalCertificate(certificate);
    configuration.setPrivateKey(key);
    return true;
}

bool getVekCertConfig(QSslConfiguration& configuration)
{
    return loadVekCertConfig(configuration);
}

} // namespace corvane
