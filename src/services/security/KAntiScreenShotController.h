#pragma once

#include "services/security/KSecurityControllerBase.h"

#include <QPointer>
#include <QWidget>

// Excludes a window from screenshots and recordings while there is a reason for it. Programs can define
// reasons of their own with other bits.
class KAntiScreenShotController final : public KSecurityControllerBase
{
    Q_OBJECT

public:
    enum Reason : quint64 { ForbiddenByCompany = 1, ForbiddenByDocument = 2 };

    explicit KAntiScreenShotController(const QString& key);

    // Returns whether `window` is a top-level window, which this protection requires.
    static bool precheck(QWidget* window);
    // Returns false and writes the reason to the log if the protection can't be changed.
    static bool setAntiScreenShot(QWidget* window, bool isOn);

    void uninit() override;
    void onLoginStatusChanged(bool isLogined) override;
    bool isConcernedConfig(const QString& group, const QString& key) override;
    void onCompanyConfigChanged(const QMap<QString, QString>& values) override;
    void onFlagsChanged(quint64 flags) override;
    bool isActive() const override;
    // `data` contains "ConfigChange" if the company's rules must be read again, or "SeccontrolDoc", which
    // says whether the document forbids screenshots.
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

    // Protected until it is deleted, because it can stay open when the user cancels closing it.
    QPointer<QWidget> m_window;
    bool m_isApplied = false;
};
