#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

class QLibrary;

// The way to the search centre, an add-on that a host names by deriving from this. The add-on is loaded by
// the first call; where there is none, every answer is false or empty. GUI thread.
class CORVANE_EXPORT KSearchCenterProxy : public QObject
{
    Q_OBJECT

public:
    explicit KSearchCenterProxy(QObject* parent = nullptr);
    // Ends the search centre.
    ~KSearchCenterProxy() override;

    // Whether there is a search centre. One that failed isn't tried again before uninit().
    bool init();
    bool isInited() const { return m_isInited; }
    void uninit();

    bool existsMethod(const QString& name);
    bool searchCenterCallProxy(const QString& name, const QGenericArgument& input, QGenericArgument& output);
    bool setConnect(const char* signal, const QObject* receiver, const char* method,
                    Qt::ConnectionType type = Qt::AutoConnection);
    bool setDisconnect(const char* signal, const QObject* receiver, const char* method);
    QString getSearcherId();
    void setSearcherId(const QString& id);

protected:
    // The library as KLibraries knows it, and the name under which it registers its manager with the
    // plug-ins.
    virtual QString getDllPathName() = 0;
    virtual QString getSearchCenterFactoryPropertyName() = 0;
    // Nothing is logged without one.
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
    // From init(), since who derives from this is gone when the destructor runs.
    QString m_logTag;
    bool m_isInited = false;
};
