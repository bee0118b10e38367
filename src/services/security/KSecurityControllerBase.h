#pragma once

#include "services/security/IKSecurityControlMgr.h"

#include <QMap>
#include <QObject>

// An object that protects the windows which are added to it.
class KControlObject
{
public:
    virtual void addControlObject(QWidget* window) = 0;

protected:
    ~KControlObject() = default;
};

// The base class of all protections. The manager creates the controllers through the factory, notifies them
// of changes and owns them while they have a window.
class KSecurityControllerBase : public QObject, public IKSecurityController, public KControlObject
{
    Q_OBJECT

public:
    KSecurityControllerBase(int type, const QString& key);
    ~KSecurityControllerBase() override;

    int type() const override { return m_type; }
    QString key() const override { return m_key; }
    bool isActive() const override { return false; }
    void notify(const QVariant&) override {}
    quint64 flags() const override { return m_flags; }

    // Called once after the controller has been created.
    virtual void init() {}
    // Called once before the controller is deleted.
    virtual void uninit() {}
    virtual void onLoginStatusChanged(bool) {}
    virtual bool isConcernedConfig(const QString&, const QString&) { return false; }
    virtual void onCompanyConfigChanged(const QMap<QString, QString>&) {}
    virtual void onFlagsChanged(quint64) {}

    // Adds the bits in `mask`.
    void setFlags(quint64 mask);
    // Removes the bits in `mask`.
    void clearFlags(quint64 mask);

Q_SIGNALS:
    // Emitted to ask the manager to remove the controller with this key.
    void signal_notifyToRemove(const QString& key);

private:
    void changeFlags(quint64 flags);

    const int m_type;
    const QString m_key;
    quint64 m_flags = 0;
};
