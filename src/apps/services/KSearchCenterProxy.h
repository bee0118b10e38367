#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

class QLibrary;

// Gives access to the search centre, an add-on. A host must derive a class that names the add-on. The first
// call loads it; without it, functions return false or empty values. GUI thread only.
class CORVANE_EXPORT KSearchCenterProxy : public QObject
{
    Q_OBJECT

public:
    explicit KSearchCenterProxy(QObject* parent = nullptr);
    // Shuts the search centre down.
    ~KSearchCenterProxy() override;

    // Returns whether the search centre is available. After a failure, doesn't try again until uninit() is
    // called.
    bool init();
    bool isInited() const { return m_isInited; }
    void uninit();

    // Returns whether the search centre has a method with that name.
    bool existsMethod(const QString& name);
    // Calls a method of the search centre by name. Returns false if it doesn't exist.
    bool searchCenterCallProxy(const QString& name, const QGenericArgument& input, QGenericArgument& output);
    // Connects a signal of the search centre, written as by SIGNAL(), to a method, written as by SLOT().
    bool setConnect(const char* signal, const QObject* receiver, const char* method,
                    Qt::ConnectionType type = Qt::AutoConnection);
    bool setDisconnect(const char* signal, const QObject* receiver, const char* method);
    QString getSearcherId();
    void setSearcherId(const QString& id);

protected:
    // Returns the library's name for KLibraries.
    virtual QString getDllPathName() = 0;
    // Returns the name under which the library registers its manager with the plug-in manager.
    virtual QString getSearchCenterFactoryPropertyName() = 0;
    // Returns the tag for the log. If it is empty, nothing is logged.
    virtual QString getLogTag() const = 0;

protected Q_SLOTS:
    void term();

private:
    bool loadDll();
    bool createManagerImpl();
    void deleteManagerImpl();
    bool isReady(const char* function, const QString& method = QString());
    void writeInfo(const char* function, const QString& message) const;

    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_managerImpl;
    // Set by init(), because getLogTag() can't be called in the destructor.
    QString m_logTag;
    bool m_isInited = false;
};
