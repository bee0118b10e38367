#include "ui/controls/NuvoLabel.h"

#include "ui/controls/AccessibleLabels.h"
#include "ui/controls/NuvoLabelPrivate.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <private/qlabel_p.h>

#include <QFontInfo>

using namespace KDrawHelper;

NuvoLabel::Private::Private(NuvoLabel* label)
    : q(label)
    , qt(static_cast<QLabelPrivate*>(QObjectPrivate::get(label)))
    , supports(*label->getThemeSupports())
    , storedFont(label->font())
{}

NuvoLabel::NuvoLabel(QWidget* parent, Qt::WindowFlags flags)
    : ThemedWidget(parent, flags)
    , d(std::make_unique<Private>(this))
{
    connect(this, &NuvoLabel::lineSpacingChanged, this, [this] {
        // A size that the program has set must not change.
        const bool hadSizeOfText = !testAttribute(Qt::WA_Resized) || size() == d->qt->sh;
        d->qt->valid_hints = false;
        if (hadSizeOfText)
            adjustSize();
    });
    d->supports.setAdaptToFontScaling(true);
    AccessibleLabels::install();
}

NuvoLabel::NuvoLabel(const QString& text, QWidget* parent, Qt::WindowFlags flags)
    : NuvoLabel(parent, flags)
{
    setText(text);
}

NuvoLabel::~NuvoLabel() = default;

bool NuvoLabel::isThemeShapeEnabled() const
{
    return d->supports.needRefreshOnSkinChange();
}

void NuvoLabel::setThemeShapeEnabled(bool enabled)
{
    d->supports.setRefreshOnSkinChange(enabled);
}

QString NuvoLabel::textPropName() const
{
    return d->textPropertyName;
}

void NuvoLabel::setCustomTextPropName(const QString& name)
{
    if (name.isEmpty())
        return;
    d->textPropertyName = name;
    update();
}

bool NuvoLabel::isAsQLabel() const
{
    return d->asPlainLabel;
}

void NuvoLabel::setAsQLabel(bool plain)
{
    if (plain == d->asPlainLabel)
        return;
    d->asPlainLabel = plain;
    d->updateAllTextProperties();
}

void NuvoLabel::setPalette(const QPalette& palette)
{
    d->customPalette = true;
    QLabel::setPalette(palette);
}

double NuvoLabel::textOpacity() const
{
    return d->textOpacity;
}

void NuvoLabel::setTextOpacity(double opacity)
{
    opacity = qBound(0.0, opacity, 1.0);
    if (qFuzzyCompare(opacity + 1, d->textOpacity + 1))
        return;
    d->textOpacity = opacity;
    update();
}

void NuvoLabel::setFont(const QFont& font)
{
    const QFont before = this->font();
    d->fontGiven = true;
    d->fontSizeChanged =
        before.pixelSize() != font.pixelSize() || !qFuzzyCompare(before.pointSizeF(), font.pointSizeF());
    QLabel::setFont(font);
    d->saveFont(font);
    d->storedFont = font;
    if (d->boldGiven || d->underlineGiven || d->sizeGiven)
        d->updateFont();
}

bool NuvoLabel::bold() const
{
    return d->boldGiven ? d->bold : font().bold();
}

void NuvoLabel::setBold(bool bold)
{
    if (d->boldGiven && bold == d->bold)
        return;
    d->boldGiven = true;
    d->bold = bold;
    d->updateFont();
}

bool NuvoLabel::underline() const
{
    return d->underlineGiven ? d->underline : font().underline();
}

void NuvoLabel::setUnderline(bool underline)
{
    if (d->underlineGiven && underline == d->underline)
        return;
    d->underlineGiven = true;
    d->underline = underline;
    d->updateFont();
}

int NuvoLabel::pixelSize() const
{
    if (!d->sizeGiven)
        return QFontInfo(font()).pixelSize(); // the application's font has a size in points
    return d->sizeInPixels ? d->size : -1;
}

void NuvoLabel::setPixelSize(int size)
{
    d->setFontSize(size, true);
}

int NuvoLabel::pointSize() const
{
    if (!d->sizeGiven)
        return font().pointSize();
    return d->sizeInPixels ? -1 : d->size;
}

void NuvoLabel::setPointSize(int size)
{
    d->setFontSize(size, false);
}

void NuvoLabel::Private::setFontSize(int value, bool inPixels)
{
    if (value <= 0 || (sizeGiven && sizeInPixels == inPixels && size == value))
        return;
    sizeGiven = true;
    sizeInPixels = inPixels;
    size = value;
    updateFont();
}

void NuvoLabel::Private::updateFont()
{
    if (!supports.needAutoUpdateFont())
        return;
    QFont font = fontGiven ? storedFont : supports.textFont(invalidFont());
    const bool withoutTheme = !fontGiven && font == invalidFont();
    if (withoutTheme)
        font = storedFont;
    if (((fontGiven && fontSizeChanged) || withoutTheme) && font != QApplication::font()) {
        // Setting the size again marks it as the font's own, so that a parent's doesn't replace it.
        if (font.pixelSize() > 0)
            font.setPixelSize(font.pixelSize());
        else
            font.setPointSizeF(font.pointSizeF());
    }
    if (boldGiven)
        font.setBold(bold);
    if (underlineGiven)
        font.setUnderline(underline);
    if (sizeGiven && sizeInPixels)
        font.setPixelSize(supports.adaptedMetric(size));
    else if (sizeGiven)
        font.setPointSize(supports.adaptedMetric(size));

    const kuiutil::FlagTrigger changing(&changingFont);
    q->QLabel::setFont(font);
    // The program's style sheet has the last word, which Qt ensures only for the widget's own.
    if (saveFont(font)) {
        const QPalette palette = q->palette();
        q->style()->polish(q);
        // Polishing restores the palette that the label had when it was first shown.
        if (customPalette)
            q->QLabel::setPalette(palette);
    }
}

bool NuvoLabel::Private::saveFont(const QFont& font)
{
    const char* const ownFont = "_q_styleSheetWidgetFont"; // Qt's own property
    if (!q->property(ownFont).isValid() || !q->style()->inherits("QStyleSheetStyle"))
        return false;
    q->setProperty(ownFont, font);
    return true;
}

QColor NuvoLabel::currentTextColor(const QString& themeClass, const QColor& fallback) const
{
    return getColorFromTheme(themeClass, attachPropState(d->textPropertyName, StateNormal), fallback);
}

QColor NuvoLabel::disabledTextColor(const QString& themeClass, const QColor& fallback) const
{
    return getColorFromTheme(themeClass, attachPropState(d->textPropertyName, StateDisable), fallback);
}

QColor NuvoLabel::highlightedTextColor(const QString& themeClass, const QColor& fallback) const
{
    return getColorFromTheme(themeClass, attachPropState(d->textPropertyName, StateHighlight), fallback);
}

QColor NuvoLabel::highlightedBackgroundColor(const QString& themeClass, const QColor& fallback) const
{
    return getColorFromTheme(themeClass, attachPropState("background", StateHighlight), fallback);
}

Qt::TextElideMode NuvoLabel::textElideMode() const
{
    return alignment() & Qt::AlignRight ? Qt::ElideLeft : Qt::ElideRight;
}

bool NuvoLabel::presetPaletteProperty()
{
    if (d->customPalette)
        return false;
    // The palette that the label would have without the theme and without earlier calls of this function.
    const QPalette natural = d->qt->naturalWidgetPalette(d->qt->inheritedPaletteResolveMask);
    const QString themeClass = themeClassName();
    const QColor plainText = natural.color(QPalette::Active, QPalette::WindowText);
    const QColor plainDisabled = natural.color(QPalette::Disabled, QPalette::WindowText);
    const QColor plainHighlighted = natural.color(QPalette::Active, QPalette::HighlightedText);
    const QColor plainHighlight = natural.color(QPalette::Active, QPalette::Highlight);
    QColor text = currentTextColor(themeClass, plainText);
    QColor disabled = disabledTextColor(themeClass, plainDisabled);
    const QColor highlighted = highlightedTextColor(themeClass, plainHighlighted);
    const QColor highlight = highlightedBackgroundColor(themeClass, plainHighlight);
    if (d->textOpacity < 1.0) {
        text.setAlpha(int(text.alpha() * d->textOpacity));
        disabled.setAlpha(text.alpha());
    }
    const bool themed = text != plainText || disabled != plainDisabled || highlighted != plainHighlighted ||
                        highlight != plainHighlight;
    if (!themed && !d->themedPalette)
        return false;
    d->themedPalette = themed;

    QPalette palette = this->palette();
    for (const QPalette::ColorRole role : {foregroundRole(), QPalette::WindowText}) {
        palette.setColor(role, text);
        palette.setColor(QPalette::Disabled, role, disabled);
    }
    palette.setColor(QPalette::Active, QPalette::Highlight, highlight);
    palette.setColor(QPalette::Active, QPalette::HighlightedText, highlighted);
    // setPalette() would request another paint event during this one.
    d->qt->data.pal = palette.resolve(natural);
    return true;
}

void NuvoLabel::onThemePropertiesRefresh()
{
    d->updateFont();
    if (d->lineSpacingGiven || d->fixedLineHeight != -1)
        return;
    const int spacing =
        getHintFromTheme(themeClassName(), d->supports.themePropertyPrefix() + "line-spacing", 0);
    d->changeLineSpacing(scaled(qMax(spacing, 0)));
}

void NuvoLabel::onFontScalingFactorChanged()
{
    d->updateFont();
}

void NuvoLabel::onTextChanged(const QString&)
{
    if (d->multiLinesTextAutoElide)
        d->updateAllTextProperties();
}

bool NuvoLabel::event(QEvent* event)
{
    if (event->type() == QEvent::FocusIn) {
        const bool isHandled = QLabel::event(event);
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        // QLabel itself would select the first link only after another press of Tab.
        if (d->qt->control && (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason))
            d->qt->control->setFocusToNextOrPreviousAnchor(reason == Qt::TabFocusReason);
        return isHandled;
    }
    if (event->type() != QEvent::Paint || d->preparingPaint)
        return QLabel::event(event);
    {
        const kuiutil::FlagTrigger preparing(&d->preparingPaint);
        d->noticeText();
        d->updateTextDocumentLineSpacing();
        presetPaletteProperty();
    }
    return QLabel::event(event);
}

void NuvoLabel::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::FontChange) {
        if (!d->changingFont)
            d->storedFont = font();
        d->updateLineSpacing();
    } else if (event->type() == QEvent::StyleChange && !d->fontGiven) {
        // When a program sets or removes its style sheet, Qt gives the label the font of its parent.
        d->updateFont();
    } else if (event->type() == QEvent::PaletteChange && d->qt->effectiveTextFormat != Qt::PlainText) {
        // Links get their colour when QLabel reads the text.
        d->qt->textDirty = d->qt->textLayoutDirty = true;
    }
    QLabel::changeEvent(event);
}

void NuvoLabel::resizeEvent(QResizeEvent* event)
{
    QLabel::resizeEvent(event);
    if (d->multiLinesTextAutoElide)
        d->updateAllTextProperties();
}

void NuvoLabel::paintEvent(QPaintEvent* event)
{
    if (d->asPlainLabel)
        QLabel::paintEvent(event);
    else
        d->innerPaintEvent(event);
}

#include "moc_NuvoLabel.cpp"
