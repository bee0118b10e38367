#pragma once

#include <QCryptographicHash>
#include <QString>

// What was published for all users under one version: the document that names every plug-in with its
// instances.
struct KPluginChannelPublicData
{
    static constexpr int Json = 1;
    static constexpr int Protobuf = 2;

    // Hexadecimal, empty without data.
    QString md5() const
    {
        return data.isEmpty() ? QString() : QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
    }

    qint64 version = 0; // 0: there is none
    int mode = Json;
    QByteArray data = {};
};
