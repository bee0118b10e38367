/*
 * Gives screen readers the readable text of labels, with markup removed, and lets them press
 * clickable ones. Plain labels are reported as text or graphics and point to the control they
 * name. Clickable labels and the rows that contain one share the class for links, which takes its
 * text from the inner label and emits that label's signal when pressed. install() registers these
 * classes for the three widget types.
 */
#include "ui/controls/AccessibleLabels.h"

#include "ui/controls/NuvoClickableContentLabel.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/SafeTextDocument.h"

#include <QAccessibleWidget>
#include <QPointer>
#include <QRegularExpression>

namespace {

QString textOf(const QLabel& label)
{
    // With AutoText the content decides, as it does when QLabel draws it: "<b>Hi</b>" is converted
    // to "Hi", while "a < b" is returned unchanged.
    const bool isRich = label.textFormat() == Qt::RichText ||
                        (label.textFormat() == Qt::AutoText && Qt::mightBeRichText(label.text()));
    return isRich ? plainTextOf(label.text()) : label.text();
}

// Replaces Qt's own class, which loads whatever resources a text refers to.
class Label : public QAccessibleWidget
{
public:
    explicit Label(NuvoLabel* label)
        : QAccessibleWidget(label)
    {}

    QAccessible::Role role() const override
    {
        return label().pixmap(Qt::ReturnByValue).isNull() ? QAccessible::StaticText : QAccessible::Graphic;
    }
    QString text(QAccessible::Text kind) const override
    {
        if (kind != QAccessible::Name || !widget()->accessibleName().isEmpty())
            return QAccessibleWidget::text(kind);
        // QLabel treats "&" as a mnemonic marker only if it has a buddy, so other labels keep
        // theirs. The character after the marker is kept: "&Name" becomes "Name", and "Cut &&
        // paste" becomes "Cut & paste".
        static const QRegularExpression mnemonic("&(.)");
        return label().buddy() ? textOf(label()).replace(mnemonic, "\\1") : textOf(label());
    }
    QVector<QPair<QAccessibleInterface*, QAccessible::Relation>>
    relations(QAccessible::Relation match) const override
    {
        auto all = QAccessibleWidget::relations(match);
        // `match` is a set of flags. The buddy's interface is looked up only if the caller asked
        // for this relation.
        if (label().buddy() && (match & QAccessible::Labelled))
            all << qMakePair(QAccessible::queryAccessibleInterface(label().buddy()), QAccessible::Labelled);
        return all;
    }

private:
    const QLabel& label() const { return *static_cast<const QLabel*>(widget()); }
};

class Link : public QAccessibleWidget
{
public:
    explicit Link(NuvoClickableLabel* label)
        : QAccessibleWidget(label, QAccessible::Link)
        , m_label(label)
    {}
    // m_label is null if the row's text label is of another class. The name then comes from
    // QAccessibleWidget, and a press has no effect.
    explicit Link(NuvoClickableContentLabel* row)
        : QAccessibleWidget(row, QAccessible::Link)
        , m_label(qobject_cast<NuvoClickableLabel*>(row->textLabel()))
    {}

    QString text(QAccessible::Text kind) const override
    {
        const QString text = QAccessibleWidget::text(kind);
        if (kind != QAccessible::Name || !m_label || !widget()->accessibleName().isEmpty())
            return text;
        return textOf(*m_label);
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
        if (name != pressAction())
            QAccessibleWidget::doAction(name);
        else if (m_label && m_label->isEnabled())
            Q_EMIT m_label->labelClicked();
    }

private:
    const QPointer<NuvoClickableLabel> m_label;
};

} // namespace

void AccessibleLabels::install()
{
    installAccessibleFactory<NuvoLabel, Label>();
    installAccessibleFactory<NuvoClickableLabel, Link>();
    installAccessibleFactory<NuvoClickableContentLabel, Link>();
}
