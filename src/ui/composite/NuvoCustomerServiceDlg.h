#pragma once

#include "ui/windows/NuvoDialog.h"

// A short notice with the buttons OK and Cancel. A part of its text can be a link, which shows the customer
// service's contact data.
class CORVANE_EXPORT NuvoCustomerServiceDlg : public NuvoDialog
{
    Q_OBJECT

public:
    // The Return key presses OK if okIsDefault is set, otherwise Cancel.
    explicit NuvoCustomerServiceDlg(QWidget* parent = nullptr, bool okIsDefault = true);
    ~NuvoCustomerServiceDlg() override;

    // Sets the title. An empty title is hidden.
    void setTitle(const QString& title);
    void setContentDetails(const QString& prefix, const QString& linkText, const QString& suffix);
    void setOkButtonText(const QString& text);
    void setCancelButtonText(const QString& text);
    void setOnlyOkButton(bool onlyOk);
    // Sets whether the user can move the dialog by its title.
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
