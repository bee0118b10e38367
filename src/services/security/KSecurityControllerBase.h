#pragma once

#include "services/security/IKSecurityControlMgr.h"

#include <QMap>
#include <QObject>

class KControlObject
{
public:
    virtual void addControlObject(QWidget* window) = 0;

protected:
    ~KControlObject() = default;
};

// What all protections have in common. The manager makes them through the factory, tells them what happens
// and keeps them as long as they have a window.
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

    // Called once after it was made, and once before it is deleted.
    virtual void init() {}
    virtual void uninit() {}
    virtual void onLoginStatusChanged(bool) {}
    virtual bool isConcernedConfig(const QString&, const QString&) { return false; }
    virtual void onCompanyConfigChanged(const QMap<QString, QString>&) {}
    virtual void onFlagsChanged(quint64) {}

    // Adds the bits of the mask, or removes them.
    void setFlags(quint64 mask);
    void clearFlags(quint64 mask);

Q_SIGNALS:
    // Asks the manager to drop the controller of this key.
    void signal_notifyToRemove(const QString& key);

private:
    void changeFlags(quint64 flags);

    const int m_type;
    const QString m_key;
    quint64 m_flags = 0;
};
