// Replaces the search centre and the add-on for other providers' drives, which aren't part of this project.

#include "plugins/manager/KPluginManager.h"

namespace {

class SearchCentre : public QObject
{
    Q_OBJECT

public:
    SearchCentre() { KPluginManager::registerPluginInstanceObject("testsearch", this); }
    ~SearchCentre() override { KPluginManager::unRegisterPluginInstanceObject("testsearch"); }

    Q_INVOKABLE bool existsMethod(const QString& name) { return name == "find"; }
    Q_INVOKABLE bool searchCenterCallProxy(const QString& name, const QGenericArgument& input,
                                           QGenericArgument& output)
    {
        *static_cast<QString*>(output.data()) = name + ' ' + *static_cast<QString*>(input.data());
        return true;
    }
    Q_INVOKABLE bool setConnect(const char* signal, const QObject* receiver, const char* method,
                                Qt::ConnectionType type)
    {
        return connect(this, signal, receiver, method, type);
    }
    Q_INVOKABLE bool setDisconnect(const char* signal, const QObject* receiver, const char* method)
    {
        return disconnect(this, signal, receiver, method);
    }
    Q_INVOKABLE QString getSearcherId() { return m_id; }
    Q_INVOKABLE void setSearcherId(const QString& id)
    {
        m_id = id;
        Q_EMIT idChanged();
    }

Q_SIGNALS:
    void idChanged();

private:
    QString m_id;
};

SearchCentre* centre = nullptr;

} // namespace

extern "C" {

Q_DECL_EXPORT void CreateManagerImpl()
{
    centre = new SearchCentre;
}

Q_DECL_EXPORT void DeleteManagerImpl()
{
    delete std::exchange(centre, nullptr);
}

Q_DECL_EXPORT void* GetCloudAdapterHandler()
{
    static int handler = 0;
    return &handler;
}
}

#include "OtherServices.moc"
