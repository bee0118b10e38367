#pragma once

#include "ui/windows/NuvoDialog.h"

// A small dark bar that is visible while the tool for lost documents is loading. It also shows if loading
// fails.
class CORVANE_EXPORT KLoadingTipsLiteUI : public NuvoDialog
{
    Q_OBJECT

public:
    explicit KLoadingTipsLiteUI(QWidget* parent = nullptr);
    ~KLoadingTipsLiteUI() override;

    void setTipsText(const QString& text);
    void setDefaultText();

public Q_SLOTS:
    // Shows after a second that loading has failed.
    void onDownloadFailed();

Q_SIGNALS:
    // Emitted when the user closes the bar.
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
