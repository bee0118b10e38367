#pragma once

#include "ui/windows/NuvoDialog.h"

// A short notice with OK and Cancel. One part of its text can be a link; under the mouse it shows where the
// user gets help.
class CORVANE_EXPORT NuvoCustomerServiceDlg : public NuvoDialog
{
    Q_OBJECT

public:
    // Return presses OK, or else Cancel.
    explicit NuvoCustomerServiceDlg(QWidget* parent = nullptr, bool okIsDefault = true);
    ~NuvoCustomerServiceDlg() override;

    // Parts without a text are hidden.
    void setTitle(const QString& title);
    void setContentDetails(const QString& prefix, const QString& linkText, const QString& suffix);
    void setOkButtonText(const QString& text);
    void setCancelButtonText(const QString& text);
    void setOnlyOkButton(bool onlyOk);
    // Whether the dialog can be moved by its title.
    void setTitleHitTest(bool enabled);

protected:
    bool isDragPosition(const QPoint& position) const override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

protected Q_SLOTS:
    void onOkButtonClicked();
    void onCancelButtonClicked();
    void onLinkShowTip(const QString& link);

private:
    void showContent();
    void showTip(const QPoint& arrow);

    class Private;
    const std::unique_ptr<Private> d;
};
