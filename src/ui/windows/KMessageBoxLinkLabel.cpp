#include "ui/windows/KMessageBoxLinkLabel.h"

#include <QKeyEvent>
#include <QLabel>

namespace {

// A label whose link is selected as soon as it gets the focus, so that Return opens it. QLabel itself needs
// another press of Tab.
class LinkLabel : public QLabel
{
public:
    using QLabel::QLabel;

protected:
    void focusInEvent(QFocusEvent* event) override
    {
        QLabel::focusInEvent(event);
        if (event->reason() != Qt::MouseFocusReason)
            focusNextPrevChild(true);
    }

    void changeEvent(QEvent* event) override
    {
        QLabel::changeEvent(event);
        if (event->type() != QEvent::PaletteChange)
            return;
        // Links get their colour when QLabel reads the text.
        const QString content = text();
        clear();
        setText(content);
    }
};

} // namespace

KMessageBoxLinkLabel::KMessageBoxLinkLabel(QWidget* parent)
    : QAbstractButton(parent)
    , m_label(new LinkLabel(this))
{
    setFocusPolicy(Qt::NoFocus);
    m_label->setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
}

QSize KMessageBoxLinkLabel::sizeHint() const
{
    return m_label->sizeHint();
}

void KMessageBoxLinkLabel::resizeEvent(QResizeEvent*)
{
    m_label->setGeometry(rect());
}

void KMessageBoxLinkLabel::paintEvent(QPaintEvent*) {}

// Presses beside the link and keys that it doesn't use must not close the message box.

bool KMessageBoxLinkLabel::hitButton(const QPoint&) const
{
    return false;
}

void KMessageBoxLinkLabel::keyPressEvent(QKeyEvent* event)
{
    event->ignore();
}

void KMessageBoxLinkLabel::keyReleaseEvent(QKeyEvent* event)
{
    event->ignore();
}

#include "moc_KMessageBoxLinkLabel.cpp"
