/*
 * Builds a frameless bubble with the customer service's QR picture, a title and contact lines, and
 * colours it from the theme. The constructor reads both contact values once and creates the
 * labels. showEvent() looks up the colours each time the bubble is shown and passes them through
 * the same palette setters that callers can use, so a palette set from outside lasts only until
 * the next show. isEmpty() lets an owner find out whether there is anything worth showing.
 */
#include "ui/composite/KAfterSalesArrowWidget.h"

#include "platform/krt/kcmc.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QLabel>
#include <QVBoxLayout>

KAfterSalesArrowWidget::KAfterSalesArrowWidget(QWidget* parent)
    : KArrowWidget(parent, Qt::Tool | Qt::FramelessWindowHint)
{
    // The bubble appears without taking the focus from the window the user works in.
    setAttribute(Qt::WA_ShowWithoutActivating);
    setArrowDirection(ArrowUp);
    const QString telephone = krt::kcmc::value("CustomerService", "Telephone");
    const QString code = krt::kcmc::value("CustomerService", "QrCode");
    // One value is enough to count as content. With only a telephone number, the picture and the
    // line about scanning are left out.
    m_isEmpty = telephone.isEmpty() && code.isEmpty();

    auto* const center = new QWidget(this);
    auto* const row = new QHBoxLayout(center);
    row->setSpacing(scaled(12));
    if (!code.isEmpty()) {
        auto* const picture = new QLabel(center);
        picture->setPixmap(KDrawHelper::loadIcon(code).pixmap(scaled(64), scaled(64)));
        row->addWidget(picture);
    }
    m_title = new QLabel(tr("VEK customer service"), center);
    QFont font = m_title->font();
    font.setBold(true);
    m_title->setFont(font);
    QStringList lines;
    if (!code.isEmpty())
        lines << tr("Scan the code to follow for exclusive services");
    if (!telephone.isEmpty())
        lines << tr("Customer service hotline:") + ' ' + telephone;
    m_contact = new QLabel(lines.join('\n'), center);
    // Plain text keeps characters such as '<' in the configured number from being read as markup.
    m_contact->setTextFormat(Qt::PlainText);
    setAccessibleName(m_title->text() + '\n' + m_contact->text());
    auto* const texts = new QVBoxLayout;
    // The stretches above and below centre the two labels vertically beside the picture.
    texts->addStretch();
    texts->addWidget(m_title);
    texts->addWidget(m_contact);
    texts->addStretch();
    row->addLayout(texts);
    setCenterWidget(center);
}

void KAfterSalesArrowWidget::showEvent(QShowEvent* event)
{
    const auto color = [](const char* property, const QColor& usual) {
        return KDrawHelper::getColorFromTheme(QStringLiteral("NuvoCustomerServiceDlg"), property, usual);
    };
    QPalette title = palette();
    QPalette contact = palette();
    title.setColor(QPalette::WindowText, color("tip-title", title.color(QPalette::WindowText)));
    contact.setColor(QPalette::WindowText, color("tip-content", contact.color(QPalette::WindowText)));
    setTitlePalette(title);
    setContentPalette(contact);
    setBackgroundColor(color("tip-background", palette().color(QPalette::Window)));
    setBorderColor(color("tip-border", palette().color(QPalette::Mid)));
    setShadowEffectColor(KDrawHelper::getColorFromTheme(QStringLiteral("CommonThemePalette"),
                                                        QStringLiteral("shadow"), Qt::gray));
    // The base class handles the event last, when all colours are already set.
    KArrowWidget::showEvent(event);
}

KAfterSalesArrowWidget::~KAfterSalesArrowWidget() = default;

bool KAfterSalesArrowWidget::isEmpty() const
{
    return m_isEmpty;
}

void KAfterSalesArrowWidget::setTitlePalette(const QPalette& palette)
{
    m_title->setPalette(palette);
}

void KAfterSalesArrowWidget::setContentPalette(const QPalette& palette)
{
    m_contact->setPalette(palette);
}

#include "moc_KAfterSalesArrowWidget.cpp"
