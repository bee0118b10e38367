#pragma once

#include <QLineEdit>
#include <QPointer>

class NuvoTagWidget;
class QHBoxLayout;
class QScrollArea;

// The part of a NuvoTagSelector that shows the chips side by side. The wheel and the focus scroll it.
class NuvoTagContainer : public QLineEdit
{
    Q_OBJECT

public:
    explicit NuvoTagContainer(QWidget* parent);

    bool contains(const QString& text) const;
    QStringList texts() const;
    void add(NuvoTagWidget* tag);

Q_SIGNALS:
    // Emitted when the user has pressed the mouse beside the chips and released it at this position on the
    // screen.
    void clickedBeside(const QPoint& releasedAt);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QScrollArea* const m_area;
    QHBoxLayout* m_tagLayout;
    QList<QPointer<NuvoTagWidget>> m_tags; // null if closed
    bool m_isPressedBeside = false;
};
