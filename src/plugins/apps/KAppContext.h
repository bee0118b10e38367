#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QVariantMap>

// One launch of an app: who launches it and with which arguments. It is copied like a value and travels in a
// QVariant.
class CORVANE_EXPORT KAppContext : public QObject
{
    Q_OBJECT

public:
    explicit KAppContext(QObject* parent = nullptr);
    // A copy has no parent, since whoever copies it owns it. An assignment leaves the parent unchanged.
    KAppContext(const KAppContext& other);
    KAppContext& operator=(const KAppContext& other);

    // Switches are written "/key=value", "-key:value" or "/key"; of several with one key, the last counts.
    static QVariantMap stringToSwitchMap(const QString& line);
    static QStringList switchMapToStringList(const QVariantMap& switches);
    // Begins with a blank, so that it can follow a program's name.
    static QString switchMapToString(const QVariantMap& switches);

    QPointer<QObject> host; // such as the active window, or the web view of the page that asked
    QVariantMap args;
    QVariantMap extArgs;
    QString src;
    QString cmdLine;
    QString appId;
    int entrance = -1;
};

Q_DECLARE_METATYPE(KAppContext)
