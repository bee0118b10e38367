#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// A card that shows the progress of the browser engine's download, and a button to retry it if it fails.
class CORVANE_EXPORT KCefLoadingProgressDlgBase : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(int loadProgress READ loadProgress WRITE setLoadProgress)

public:
    explicit KCefLoadingProgressDlgBase(QWidget* parent = nullptr);
    ~KCefLoadingProgressDlgBase() override;

    void setFailed(bool isFailed);
    void setCloseButtonVisible(bool isVisible);
    QString title() const;
    void setMaximum(int maximum);
    int loadProgress() const;
    void setLoadProgress(int progress);
    // Returns whether dragging at this position on the screen moves the card's window.
    bool isDragArea(const QPoint& globalPosition) const;

Q_SIGNALS:
    void reloadBtnClicked();
    void closeBtnClicked();

protected:
    void paintEvent(QPaintEvent* event) override;

private Q_SLOTS:
    void onLinkActivated(const QString& link);

private:
    void initLoadingUi();
    QWidget* createLoadingPage();
    QWidget* createFailurePage();

    struct Private;
    const std::unique_ptr<Private> d;
};
