#pragma once

#include "platform/Export.h"

#include <QTimer>
#include <QWidget>

// Covers a pane of the file dialog while something is on its way, which can be cancelled, or says for a while
// that it failed.
class CORVANE_EXPORT KImagePlayDlg : public QWidget
{
    Q_OBJECT

public:
    explicit KImagePlayDlg(QWidget* pane);

    void start(const QString& text);
    void stop();
    // In place of what was awaited.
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
