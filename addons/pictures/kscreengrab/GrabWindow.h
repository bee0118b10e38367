#pragma once

#include <QDialog>
#include <QImage>

// Covers a screen with its own picture, of which the user draws a part: the whole screen with Return or a
// double click, nothing with Escape.
class GrabWindow : public QDialog
{
    Q_OBJECT
public:
    GrabWindow(const QImage& picture, const QRect& screen, QWidget* parent);

    // In the screen's own pixels.
    QImage chosen() const;

Q_SIGNALS:
    // One of several windows is enough.
    void decided(int result);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void takeAll();

    const QImage m_picture;
    QPoint m_start;
    QRect m_part;
};
