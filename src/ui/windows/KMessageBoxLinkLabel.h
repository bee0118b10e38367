#pragma once

#include "platform/Export.h"

#include <QAbstractButton>

class QLabel;

// A link that is a button for Qt, so that it can be placed in a message box's row of buttons. Only the link
// itself reacts to clicks and keys.
class CORVANE_EXPORT KMessageBoxLinkLabel : public QAbstractButton
{
    Q_OBJECT

public:
    explicit KMessageBoxLinkLabel(QWidget* parent = nullptr);

    QLabel* label() const { return m_label; }
    QSize sizeHint() const override;

protected:
    bool hitButton(const QPoint& position) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    QLabel* const m_label;
};
