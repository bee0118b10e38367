#pragma once

#include "services/security/KSecurityControllerBase.h"

#include <QPointer>
#include <QWidget>

// Keeps a window out of pictures and recordings of the screen while any reason for it holds. Programs may add
// reasons of their own, by other bits.
class KAntiScreenShotController final : public KSecurityControllerBase
{
    Q_OBJECT

public:
    enum Reason : quint64 { ForbiddenByCompany = 1, ForbiddenByDocument = 2 };

    explicit KAntiScreenShotController(const QString& key);

    // Only top-level windows can have one.
    static bool precheck(QWidget* window);
    // False, and the log says why, when that can't be done.
    static bool setAntiScreenShot(QWidget* window, bool isOn);

    void uninit() override;
    void onLoginStatusChanged(bool isLogined) override;
    bool isConcernedConfig(const QString& group, const QString& key) override;
    void onCompanyConfigChanged(const QMap<QString, QString>& values) override;
    void onFlagsChanged(quint64 flags) override;
    bool isActive() const override;
    // "ConfigChange": the company's rules are to be read again. "SeccontrolDoc": whether the document forbids
    // it.
    void notify(const QVariant& data) override;
    void addControlObject(QWidget* window) override;

    bool eventFilter(QObject* object, QEvent* event) override;

    Q_INVOKABLE bool afterShow();

private Q_SLOTS:
    void onUpdateV7SecScreenShotPolicy(const QMap<QString, QString>& values);

private:
    void updateCompanyPolicy();
    void updateDocumentPolicy();
    void setForbiddenByDocument(bool isForbidden);

    // A window that asks "Save changes?" may stay after all: its protection ends only with the window itself.
    QPointer<QWidget> m_window;
    bool m_isApplied = false;
};
