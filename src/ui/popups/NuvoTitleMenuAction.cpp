/*
 * Builds a menu heading from a content label, which becomes the default widget of the action. The
 * constructor creates the label only if there is a parent, so the other methods have to cope with
 * a null label. The text is kept twice, in the label and in the QAction.
 */
#include "ui/popups/NuvoTitleMenuAction.h"

#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuActionBase.h"

#include <QEvent>

NuvoTitleMenuAction::NuvoTitleMenuAction(QWidget* parent, const QString& text)
    : NuvoStaticMenuAction(parent)
{
    if (!parent)
        return;
    QMargins margins;
    QSize iconSize;
    int spacing = 0;
    NuvoMenuActionBase::actionWidgetSizeHint(parent, &margins, &iconSize, &spacing, true);
    m_label = new NuvoContentLabel(parent);
    // With plain text, a title such as "<b>" appears literally and isn't taken for markup.
    m_label->textLabel()->setTextFormat(Qt::PlainText);
    m_label->setIconVisible(false);
    m_label->setContentsMargins(margins);
    m_label->setSpacing(spacing);
    m_label->setIconSize(iconSize);
    // Must come after the label is created, because setText() ignores the text without one.
    setText(text);
    const QString themeClass = NuvoMenu::actionItemThemeClass(QString(), parent);
    if (KDrawHelper::hasThemeClass(themeClass)) {
        m_label->textLabel()->applyThemeClass(themeClass);
        m_label->textLabel()->setCustomTextPropName(QStringLiteral("title"));
    }
    setDefaultWidget(m_label, true);
}

NuvoTitleMenuAction::~NuvoTitleMenuAction() = default;

QString NuvoTitleMenuAction::text() const
{
    // QAction::text() isn't virtual, so a call through a QAction pointer returns the copy that
    // setText() stores there.
    return m_label ? m_label->text() : QString();
}

void NuvoTitleMenuAction::setText(const QString& text)
{
    if (!m_label)
        return;
    m_label->setText(text);
    QAction::setText(text); // for screen readers
}

NuvoContentLabel* NuvoTitleMenuAction::contentLabel() const
{
    return m_label;
}

bool NuvoTitleMenuAction::event(QEvent* event)
{
    // Doesn't disable the label together with the item.
    return event->type() == QEvent::ActionChanged ? QAction::event(event)
                                                  : NuvoStaticMenuAction::event(event);
}

#include "moc_NuvoTitleMenuAction.cpp"
