#include "ui/popups/KLabelAction.h"

#include "ui/draw/style/KStyleOptionFrameAction.h"

KLabelAction::KLabelAction(QObject* parent, const QString& text)
    : KFrameAction(parent, QIcon(), text)
{
    setDrawBackgroud(false);
}

bool KLabelAction::wordWrap() const
{
    return m_wordWrap;
}

void KLabelAction::setWordWrap(bool wrap)
{
    m_wordWrap = wrap;
}

void KLabelAction::initStyleOption(KStyleOptionFrameAction* option) const
{
    KFrameAction::initStyleOption(option);
    if (option && m_wordWrap)
        option->alignment |= Qt::TextWordWrap;
}

#include "moc_KLabelAction.cpp"
