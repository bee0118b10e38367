#pragma once

#include "platform/Export.h"

#include <QTimer>
#include <QWidget>

// Covers a pane of the file dialog while the user waits for an operation, which can be cancelled. If the
// operation fails, shows a message for some time.
class CORVANE_EXPORT KImagePlayDlg : public QWidget
{
    Q_OBJECT

public:
    explicit KImagePlayDlg(QWidget* pane);

    void start(const QString& text);
    void stop();
    // Shows the text instead of the waiting mark, for the given time.
    void showFailure(const QString& text, int milliseconds);

Q_SIGNALS:
    void canceled();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void show(const QString& text, bool isWaiting);
    void cancel();

    QWidget* m_content = nullptr;
    QTimer m_end;
};
