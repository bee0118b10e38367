/*
 * Presents a clickable label, or a row that contains one, to screen readers as a link with a press
 * action. Both kinds of widget share one class: focus and enabled state come from the widget
 * itself, while the text and the click signal come from the inner label. install() registers the
 * class for both widget types.
 */
#include "ui/controls/AccessibleLink.h"

#include "ui/controls/NuvoClickableContentLabel.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/draw/AccessibleFactory.h"

#include <QAccessibleWidget>
#include <QPointer>
#include <QTextDocument>
#include <QTextDocumentFragment>

namespace {

class Link : public QAccessibleWidget
{
public:
    explicit Link(NuvoClickableLabel* label)
        : QAccessibleWidget(label, QAccessible::Link)
        , m_label(label)
    {}
    explicit Link(NuvoClickableContentLabel* row)
        : QAccessibleWidget(row, QAccessible::Link)
        , m_label(qobject_cast<NuvoClickableLabel*>(row->textLabel()))
    {}

    QString text(QAccessible::Text kind) const override
    {
        const QString text = QAccessibleWidget::text(kind);
        // An accessible name set on the widget takes precedence over the label's text. Without a
        // label of the expected class, the inherited answer stands.
        if (kind != QAccessible::Name || !m_label || !widget()->accessibleName().isEmpty())
            return text;
        const bool isRich = m_label->textFormat() == Qt::RichText ||
                            (m_label->textFormat() == Qt::AutoText && Qt::mightBeRichText(m_label->text()));
        return isRich ? QTextDocumentFragment::fromHtml(m_label->text()).toPlainText() : m_label->text();
    }

    QStringList actionNames() const override
    {
        QStringList names;
        if (widget()->isEnabled())
            names << pressAction();
        return names + QAccessibleWidget::actionNames();
    }

    void doAction(const QString& name) override
    {
        // Pressing a row emits the signal of its label, so whoever is connected to the label needs
        // no separate handling for rows.
        if (name != pressAction())
            QAccessibleWidget::doAction(name);
        else if (m_label && m_label->isEnabled())
            Q_EMIT m_label->labelClicked();
    }

private:
    const QPointer<NuvoClickableLabel> m_label;
};

} // namespace

void AccessibleLink::install()
{
    installAccessibleFactory<NuvoClickableLabel, Link>();
    installAccessibleFactory<NuvoClickableContentLabel, Link>();
}
