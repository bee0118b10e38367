#pragma once

#include <QCryptographicHash>
#include <QString>

// The data that is published for all users under one version: a document with every plug-in and its
// instances.
struct KPluginChannelPublicData
{
    static constexpr int Json = 1;
    static constexpr int Protobuf = 2;

    // Returns the hexadecimal digest of the data, or an empty string without data.
    QString md5() const
    {
        return data.isEmpty() ? QString() : QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
    }

    qint64 version = 0; // 0 if there is no data
    int mode = Json;
    QByteArray data = {};
};
