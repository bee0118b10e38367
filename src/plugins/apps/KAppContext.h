#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QVariantMap>

class QWidget;

// One launch of an app: the launching object and the arguments. Can be copied like a value and stored in a
// QVariant.
class CORVANE_EXPORT KAppContext : public QObject
{
    Q_OBJECT

public:
    explicit KAppContext(QObject* parent = nullptr);
    // Copies `other` without its parent, because the caller owns the copy. The assignment operator leaves the
    // parent unchanged.
    KAppContext(const KAppContext& other);
    KAppContext& operator=(const KAppContext& other);

    // Reads the switches of a command line, written "/key=value", "-key:value" or "/key". If a key occurs
    // more than once, its last value applies.
    static QVariantMap stringToSwitchMap(const QString& line);
    static QStringList switchMapToStringList(const QVariantMap& switches);
    // Returns the switches with a leading space, so that they can be appended to a program's name.
    static QString switchMapToString(const QVariantMap& switches);

    QPointer<QObject> host; // such as the active window, or the web view of the page that launches the app
    QVariantMap args;
    QVariantMap extArgs;
    QString src;
    QString cmdLine;
    QString appId;
    int entrance = -1;
};

Q_DECLARE_METATYPE(KAppContext)

// Creates an app's widget. Defined by the app's library.
extern "C" Q_DECL_EXPORT QWidget* CreateAppWidget(QWidget* parent, const KAppContext& context);
