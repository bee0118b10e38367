#pragma once

#include "ui/windows/NuvoDialog.h"

// A small dark bar that says that the tool for lost data is being loaded, and when that fails.
class CORVANE_EXPORT KLoadingTipsLiteUI : public NuvoDialog
{
    Q_OBJECT

public:
    explicit KLoadingTipsLiteUI(QWidget* parent = nullptr);
    ~KLoadingTipsLiteUI() override;

    void setTipsText(const QString& text);
    void setDefaultText();

public Q_SLOTS:
    // Says so after a second.
    void onDownloadFailed();

Q_SIGNALS:
    // The user has closed the bar.
    void closeTips();

protected Q_SLOTS:
    void onSetDefaultTextForFailed();

private Q_SLOTS:
    void onCloseBtnClicked();

private:
    void initUIWidget();

    class Private;
    const std::unique_ptr<Private> d;
};
