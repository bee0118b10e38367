#include "web/engine/standins/KCefBrowserExceptionView.h"

#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/VuviZiRes.h"

#include <QEvent>
#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>
#include <QPushButton>

namespace {

QString themeClassOf(const QWidget* view)
{
    return KDrawHelper::findObjectThemeClassName(view);
}

// The colours of a button's three states. If the theme has no colour for a state, the previous state's colour
// is used.
struct StateColors
{
    StateColors(const QString& themeClass, const QString& property, const QColor& fallback)
        : normal(KDrawHelper::getColorFromTheme(themeClass, property, fallback))
        , hover(KDrawHelper::getColorFromTheme(themeClass, property + "-hover", normal))
        , down(KDrawHelper::getColorFromTheme(themeClass, property + "-down", hover))
    {}

    const QColor normal, hover, down;
};

// isMain applies to the blue button.
QString buttonStyle(const QString& themeClass, int fontSize, bool isMain)
{
    const QString palette = "CommonThemePalette";
    const StateColors background = isMain ? StateColors(themeClass, "button-background", 0x417FF9)
                                          : StateColors(palette, "fill", 0xFFFFFF);
    const StateColors text =
        isMain ? StateColors(themeClass, "button-text", 0xFFFFFF) : StateColors(palette, "text", 0x1D222B);
    const QColor border =
        isMain ? background.normal : KDrawHelper::getColorFromTheme(palette, "border", QColor(195, 201, 211));
    return QString(
               "QPushButton{font-size:%1px;border-radius:%2px;padding:0 12px;font-family:'Microsoft YaHei';"
               "background-color:%3;color:%6;border:%11px solid %12}"
               "QPushButton:hover{background-color:%4;color:%7}"
               "QPushButton:pressed{background-color:%5;color:%8}"
               "QPushButton:focus{border:%9px solid %10;outline:none}")
        .arg(QString::number(fontSize), QString::number(scaledHint(themeClass, "borderRadius", 2)),
             background.normal.name(), background.hover.name(), background.down.name(), text.normal.name(),
             text.hover.name(), text.down.name())
        .arg(QString::number(scaled(2)),
             KDrawHelper::getColorFromTheme(palette, "zq-color-public-hover", Qt::black).name(),
             QString::number(scaled(1)), border.name());
}

} // namespace

KCefBrowserExceptionView::KCefBrowserExceptionView(QWidget* parent)
    : QWidget(parent)
{
    VuviZiRes::ensureTranslator();
    setProperty("themeClassName", "KCefBrowserExceptionView");

    m_picture = createPageFailurePicture();
    m_message = new QLabel;
    m_message->setAlignment(Qt::AlignCenter);
    m_message->setWordWrap(true);
    m_reload = new QPushButton(tr("reload"));
    m_close = new QPushButton(tr("close"));
    for (QPushButton* const button : {m_reload, m_close}) {
        button->setMinimumWidth(scaledForText(80));
        button->setFixedHeight(scaledForText(30));
    }
    m_close->hide();
    connect(m_reload, &QPushButton::clicked, this, &KCefBrowserExceptionView::onReload);
    connect(m_close, &QPushButton::clicked, this, &KCefBrowserExceptionView::onCloseClicked);

    auto* const buttons = new QHBoxLayout;
    buttons->setSpacing(scaled(12));
    buttons->addStretch();
    buttons->addWidget(m_reload);
    buttons->addWidget(m_close);
    buttons->addStretch();
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(scaled(16));
    column->addStretch();
    column->addWidget(m_picture, 0, Qt::AlignHCenter);
    column->addWidget(m_message);
    column->addLayout(buttons);
    column->addStretch();

    setFailure(PageFailure::Engine);
    if (NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &KCefBrowserExceptionView::applyTheme);
}

KCefBrowserExceptionView::~KCefBrowserExceptionView() = default;

void KCefBrowserExceptionView::applyTheme()
{
    const QString themeClass = themeClassOf(this);
    QFont fallback("Microsoft YaHei");
    fallback.setPixelSize(scaledForText(14));
    const QFont font = KDrawHelper::getFontFromTheme(themeClass, "text", fallback);
    m_message->setFont(font);
    QPalette palette = m_message->palette();
    palette.setColor(QPalette::WindowText,
                     KDrawHelper::getColorFromTheme(themeClass, "text", QColor(79, 93, 121)));
    m_message->setPalette(palette);
    for (QPushButton* const button : {m_reload, m_close})
        button->setStyleSheet(buttonStyle(themeClass, QFontInfo(font).pixelSize(), button == mainButton()));
    update();
}

void KCefBrowserExceptionView::setFailure(PageFailure failure)
{
    m_message->setText(pageFailureText(failure));
    m_picture->setIcon(pageFailureIcon(failure));
    m_picture->update();
    // Another attempt would fail, too.
    m_canReload = failure != PageFailure::Administrator;
    m_reload->setVisible(m_canReload);
    applyTheme();
}

QPushButton* KCefBrowserExceptionView::mainButton() const
{
    return m_canReload ? m_reload : m_close;
}

void KCefBrowserExceptionView::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    takeFocusOfPage(this, mainButton());
}

void KCefBrowserExceptionView::showCloseButton(bool isVisible)
{
    m_close->setVisible(isVisible);
}

void KCefBrowserExceptionView::onReload()
{
    Q_EMIT reload();
}

void KCefBrowserExceptionView::onCloseClicked()
{
    Q_EMIT closePage();
}

void KCefBrowserExceptionView::paintEvent(QPaintEvent*)
{
    QPainter(this).fillRect(
        rect(), KDrawHelper::getColorFromTheme(themeClassOf(this), "background", QColor(245, 247, 249)));
}

#include "moc_KCefBrowserExceptionView.cpp"
