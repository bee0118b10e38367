#include "apps/services/KSearchCenterProxy.h"

#include "core/AddOnFunction.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/KxLoggerLite.h"

KSearchCenterProxy::KSearchCenterProxy(QObject* parent)
    : QObject(parent)
{
    if (qApp)
        connect(qApp, &QCoreApplication::aboutToQuit, this, &KSearchCenterProxy::term);
}

KSearchCenterProxy::~KSearchCenterProxy()
{
    term();
}

bool KSearchCenterProxy::init()
{
    if (!m_isInited) {
        m_isInited = true;
        m_logTag = getLogTag();
        if (loadDll())
            createManagerImpl();
        writeInfo(__func__, QString("isInited=%1").arg(int(m_isInited)));
    }
    return m_managerImpl;
}

void KSearchCenterProxy::uninit()
{
    term();
}

void KSearchCenterProxy::term()
{
    if (m_isInited)
        deleteManagerImpl();
    m_library.reset();
    m_isInited = false;
}

bool KSearchCenterProxy::loadDll()
{
    const QString name = getDllPathName();
    if (name.isEmpty()) {
        writeInfo(__func__, "error, getDllPathName is empty");
        return false;
    }
    if (!corvane::application()) {
        writeInfo(__func__, "error, kcoreApp:null");
        return false;
    }
    m_library = KLibraries::hold(name);
    return m_library;
}

bool KSearchCenterProxy::createManagerImpl()
{
    const QString name = getSearchCenterFactoryPropertyName();
    if (name.isEmpty()) {
        writeInfo(__func__, "error, getSearchCenterFactoryPropertyName is empty");
        return false;
    }
    if (const auto create = reinterpret_cast<void (*)()>(m_library->resolve("CreateManagerImpl"))) {
        create();
        m_managerImpl = KPluginManager::getPluginInstanceObject(name);
    }
    writeInfo(__func__, m_managerImpl ? "managerImpl:notNull" : "managerImpl:null");
    return m_managerImpl;
}

void KSearchCenterProxy::deleteManagerImpl()
{
    const auto remove = corvane::functionOf<void (*)()>(m_library, "DeleteManagerImpl");
    if (!remove)
        return;
    remove();
    writeInfo(__func__, "deleteImpl success");
}

bool KSearchCenterProxy::isReady(const char* function, const QString& method)
{
    if (init())
        return true;
    writeInfo(function, "error managerImpl:null" + (method.isEmpty() ? QString() : ", method=" + method));
    return false;
}

bool KSearchCenterProxy::existsMethod(const QString& name)
{
    bool result = false;
    if (isReady(__func__, name)) {
        QMetaObject::invokeMethod(m_managerImpl, "existsMethod", Q_RETURN_ARG(bool, result),
                                  Q_ARG(const QString&, name));
        writeInfo(__func__, QString("bResult=%1, method=%2").arg(QString::number(result), name));
    }
    return result;
}

bool KSearchCenterProxy::searchCenterCallProxy(const QString& name, const QGenericArgument& input,
                                               QGenericArgument& output)
{
    bool result = false;
    if (isReady(__func__, name)) {
        QMetaObject::invokeMethod(m_managerImpl, "searchCenterCallProxy", Q_RETURN_ARG(bool, result),
                                  Q_ARG(const QString&, name), Q_ARG(const QGenericArgument&, input),
                                  Q_ARG(QGenericArgument&, output));
        writeInfo(__func__, QString("bResult=%1, method=%2").arg(QString::number(result), name));
    }
    return result;
}

bool KSearchCenterProxy::setConnect(const char* signal, const QObject* receiver, const char* method,
                                    Qt::ConnectionType type)
{
    bool result = false;
    if (isReady(__func__)) {
        QMetaObject::invokeMethod(m_managerImpl, "setConnect", Q_RETURN_ARG(bool, result),
                                  Q_ARG(const char*, signal), Q_ARG(const QObject*, receiver),
                                  Q_ARG(const char*, method), Q_ARG(Qt::ConnectionType, type));
        writeInfo(__func__, QString("bResult=%1").arg(int(result)));
    }
    return result;
}

bool KSearchCenterProxy::setDisconnect(const char* signal, const QObject* receiver, const char* method)
{
    bool result = false;
    if (isReady(__func__)) {
        QMetaObject::invokeMethod(m_managerImpl, "setDisconnect", Q_RETURN_ARG(bool, result),
                                  Q_ARG(const char*, signal), Q_ARG(const QObject*, receiver),
                                  Q_ARG(const char*, method));
        writeInfo(__func__, QString("bResult=%1").arg(int(result)));
    }
    return result;
}

QString KSearchCenterProxy::getSearcherId()
{
    QString id;
    if (isReady(__func__)) {
        QMetaObject::invokeMethod(m_managerImpl, "getSearcherId", Q_RETURN_ARG(QString, id));
        writeInfo(__func__, "searcherId=" + id);
    }
    return id;
}

void KSearchCenterProxy::setSearcherId(const QString& id)
{
    if (isReady(__func__)) {
        QMetaObject::invokeMethod(m_managerImpl, "setSearcherId", Q_ARG(const QString&, id));
        writeInfo(__func__, "searcherId=" + id);
    }
}

void KSearchCenterProxy::writeInfo(const char* function, const QString& message) const
{
    if (!m_logTag.isEmpty())
        KxLoggerLite::writeInfo(m_logTag.toUtf8(),
                                QString("KSearchCenterProxy::%1, %2").arg(function, message));
}

#include "moc_KSearchCenterProxy.cpp"
