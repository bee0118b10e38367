#include "ui/popups/NuvoToolTipContentWidget.h"

#include "platform/krt/kcmc.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/NuvoToolTip.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QVBoxLayout>

NuvoToolTipContentLabelWidget::NuvoToolTipContentLabelWidget(QWidget* parent)
    : NuvoLabel(parent)
{
    setWordWrap(true);
    setWrapAnywhere(krt::kcmc::support("LiteToolTipContentWidgetWrapAnywhere"));
}

QSize NuvoToolTipContentLabelWidget::sizeHint() const
{
    const int wrapping = wrapAnywhere() ? Qt::TextWrapAnywhere : Qt::TextWordWrap;
    const QRect room(0, 0, maximumWidth(), QWIDGETSIZE_MAX);
    const int width = qMin(maximumWidth(), fontMetrics().boundingRect(room, wrapping, text()).width());
    return QSize(width, heightForWidth(width));
}

NuvoToolTipContentWidget::NuvoToolTipContentWidget(NuvoToolTip* toolTip)
    : QWidget(toolTip)
    , m_toolTip(toolTip)
{
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);

    // A widget with an alignment only gets the height that it needs.
    QSizePolicy policy = sizePolicy();
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
}

void NuvoToolTipContentWidget::setTitle(const QString& title)
{
    if (!m_title && !title.isEmpty()) {
        m_title = new NuvoToolTipContentLabelWidget(this);
        static_cast<QVBoxLayout*>(layout())->insertWidget(0, m_title);
    }
    show(m_title, title);
}

void NuvoToolTipContentWidget::setText(const QString& text)
{
    if (!m_text && !text.isEmpty()) {
        m_text = new NuvoToolTipContentLabelWidget(this);
        layout()->addWidget(m_text);
    }
    show(m_text, text);
}

void NuvoToolTipContentWidget::show(NuvoLabel* label, const QString& text)
{
    if (!label)
        return;
    constexpr int lineHeight = 20;
    label->getThemeSupports()->setUsingDefaultContentsMargins(false);
    label->setContentsMargins(0, 0, 0, 0);
    label->setFixedLineHeight(scaled(lineHeight));
    label->setMaximumWidth(m_textWidth);
    label->setText(text);
    label->setVisible(!text.isEmpty());
    updateThemeClasses();
}

void NuvoToolTipContentWidget::updateThemeClasses()
{
    const QString themeClass = m_toolTip->getThemeClassName();
    if (m_title)
        m_title->applyThemeClass("Title_Of_" + themeClass);
    const bool hasTitle = m_title && !m_title->text().isEmpty();
    if (m_text)
        m_text->applyThemeClass("Content_Of_" + themeClass + (hasTitle ? "" : "_NoTitle"));
}

void NuvoToolTipContentWidget::setTextWidth(int width)
{
    m_textWidth = width;
    for (NuvoLabel* const label : {m_title, m_text}) {
        if (label)
            label->setMaximumWidth(width);
    }
}

bool NuvoToolTipContentWidget::hasSeveralLines() const
{
    if (!m_text || m_text->text().isEmpty())
        return false;
    return (m_title && !m_title->text().isEmpty()) || m_text->linesForWidth(m_text->sizeHint().width()) > 1;
}

#include "moc_NuvoToolTipContentWidget.cpp"
