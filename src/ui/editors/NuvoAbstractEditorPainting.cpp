/*
 * Paints the editor's frame and background and gives the text widget its colours from the theme.
 * Painting starts in paintEvent(), or in styledDraw() with an option that the caller has filled.
 * Both lead to draw(), which takes the shape from the option but the shadow and the margins from
 * the editor itself. While Qt's style is in use, paintEvent() doesn't call draw().
 * updateInnerEditorPalette() and resetThemeProperties() each change a copy of the text widget's
 * palette and set it at the end, and do nothing without a text widget.
 */
#include "ui/editors/NuvoAbstractEditorPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/EditorFrame.h"

#include "platform/krt/product.h"

#include <QApplication>
#include <QCursor>
#include <QPainter>

using namespace KDrawHelper;

// The prefix of theme properties for the warning look. assignStylePalette() puts it before
// "background", and style options carry it even if there is no warning.
QString NuvoAbstractEditor::propStyleWarning() const
{
    return EditorFrame::warningPrefix();
}

// Asks the style for the radius with an option that holds nothing but the state, so the answer
// can't depend on the editor's size or text.
int NuvoAbstractEditor::presetBorderRadius() const
{
    KStyleOptionLiteEditor option;
    d->supports.assignStyleOptionState(option.state);
    const NuvoStyle* const style = sizingStyle(this->style());
    return style->pixelMetric(NuvoStyle::PM_EditorBorderRadius, &option, this);
}

// The focus border follows the editor's own corners, whatever radius the caller offers.
int NuvoAbstractEditor::styledAdjustedFocusBorderRadius(int /*radius*/) const
{
    return actualBorderRadius();
}

void NuvoAbstractEditor::initStyleOption(KStyleOptionLiteEditor& option) const
{
    // This must come first, because it fills in the state, font metrics and other fields that the
    // next lines replace. It looks at the focus of the editor itself, whereas hasEditFocus()
    // decides here.
    option.initFrom(this);
    const bool isFocused = hasEditFocus();
    option.state.setFlag(QStyle::State_HasFocus, isFocused);
    option.state.setFlag(QStyle::State_Sunken, isFocused);
    // A focused editor never counts as hovered. The position alone isn't enough, because another
    // window may cover the editor at that point.
    option.state.setFlag(QStyle::State_MouseOver,
                         !isFocused && rect().contains(mapFromGlobal(QCursor::pos())) && underMouse());
    option.fontMetrics = QFontMetrics(textFont());
    option.themeClass = themeClassName();
    option.contentsMargins = contentsMargins();
    option.alignment = d->supports.alignment();
    option.roundFlag = d->supports.roundFlag();
    option.spacing = d->supports.spacing();
    option.borderRadius = actualBorderRadius();
    option.paintBackground = d->paintsBackground;
    option.capsuleModeEnabled = property("capsuleModeEnabled").toBool();
    option.warning = d->warning;
    option.frame = d->frame;
    option.stateName = propStyleWarning();
    if (const QWidget* const edit = _innerEditorWidget())
        option.innerRect = edit->geometry();
    if (krt::product::isClassicUI())
        option.type = QStyleOption::SO_Frame;
}

void NuvoAbstractEditor::paintEvent(QPaintEvent* event)
{
    if (!d->supports.useQtStyle()) {
        QPainter painter(this);
        KStyleOptionLiteEditor option;
        initStyleOption(option);
        draw(&option, &painter);
        return;
    }
    // The painter is a temporary, so it has finished before QWidget::paintEvent() runs.
    if (krt::product::isClassicUI())
        QPainter(this).fillRect(rect(), palette().base());
    QWidget::paintEvent(event);
}

void NuvoAbstractEditor::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for a null option or one of another type, and then nothing is drawn.
    if (const auto* const own = qstyleoption_cast<const KStyleOptionLiteEditor*>(option); own && painter)
        draw(own, painter);
}

// Editors with square corners that are side by side share their borders.
QRect NuvoAbstractEditor::themePropsAdjustedBgRect(const QString& themeClass, int radius) const
{
    if (themeClass.isEmpty() || radius >= 1 ||
        !getColorFromTheme(themeClass, QStringLiteral("border"), QColor()).isValid())
        return rect();
    // A side without a margin is moved out by one pixel, so that its border falls outside the
    // widget and is clipped. With a left margin of 0 and other margins above 0, an editor of 100 x
    // 30 gets a background that starts at x = -1 and is 101 wide.
    const QMargins margins = contentsMargins();
    return rect().adjusted(margins.left() ? 0 : -1, margins.top() ? 0 : -1, margins.right() ? 0 : 1,
                           margins.bottom() ? 0 : 1);
}

void NuvoAbstractEditor::draw(const KStyleOptionLiteEditor* option, QPainter* painter) const
{
    // Without a background, the frame and the shadow are left out too.
    if (!option || !painter || !option->paintBackground)
        return;
    const QString themeClass = option->themeClass.isEmpty() ? themeClassName() : option->themeClass;
    int radius = option->borderRadius;
    // A radius below 1 means that the option has none, and the theme decides. This must happen
    // before the rectangle is computed, since only square corners let it grow.
    if (radius < 1)
        radius = scaledHint(themeClass, QStringLiteral("borderRadius"));
    QRect background = themePropsAdjustedBgRect(themeClass, radius);
    if (!background.isValid())
        background = option->rect;
    // Half of the shorter side makes the ends round: 200 x 32 gives a radius of 16. This replaces
    // any other radius.
    if (option->capsuleModeEnabled)
        radius = qMin(background.width(), background.height()) / 2;

    const EditorFrame::Shape shape = {option->roundFlag, radius, option->frame};
    const bool wasAntialiased = painter->testRenderHint(QPainter::Antialiasing);
    // Straight edges stay sharp without antialiasing.
    painter->setRenderHint(QPainter::Antialiasing, radius != 0);
    // The shadow is drawn first, so the background and the frame are painted over it.
    if (d->shadow)
        EditorFrame::drawInnerShadow(painter, *option, themeClass, shape, 0, 1);
    drawBackGround(painter, background, themeClass, option,
                   EditorFrame::face(themeClass, shape, option->warning));
    // In styledDraw(), the painter belongs to the caller, who may go on using it.
    painter->setRenderHint(QPainter::Antialiasing, wasAntialiased);
}

// Text colours.

void NuvoAbstractEditor::updateInnerEditorPalette()
{
    QWidget* const edit = _innerEditorWidget();
    if (!edit)
        return;
    // Theme properties for each group and role. The active and inactive groups share theirs, so
    // the text looks the same when the window loses the focus.
    static const struct
    {
        QPalette::ColorGroup group;
        QPalette::ColorRole role;
        const char* property;
    } colors[] = {
        {QPalette::Active, QPalette::Text, "text"},
        {QPalette::Inactive, QPalette::Text, "text"},
        {QPalette::Active, QPalette::PlaceholderText, "placeholder-text"},
        {QPalette::Inactive, QPalette::PlaceholderText, "placeholder-text"},
        {QPalette::Active, QPalette::Highlight, "background-highlight"},
        {QPalette::Inactive, QPalette::Highlight, "background-highlight"},
        {QPalette::Active, QPalette::HighlightedText, "text-highlight"},
        {QPalette::Inactive, QPalette::HighlightedText, "text-highlight"},
        {QPalette::Disabled, QPalette::Text, "text-disable"},
        {QPalette::Disabled, QPalette::PlaceholderText, "placeholder-text-disable"},
    };
    const QString themeClass = themeClassName();
    QPalette palette = edit->palette();
    for (const auto& color : colors) {
        const QColor current = palette.color(color.group, color.role);
        const QColor themed = getColorFromTheme(themeClass, QLatin1String(color.property), current);
        // A palette remembers which roles were set, and those no longer follow the application's
        // palette. Colours that the theme doesn't change are therefore left alone.
        if (themed != current)
            palette.setColor(color.group, color.role, themed);
    }
    // The editor's own background must be visible through the text widget.
    palette.setColor(QPalette::Base, d->supports.useQtStyle()
                                         ? QApplication::palette(edit).color(QPalette::Base)
                                         : QColor(Qt::transparent));
    // With Qt's style, Base comes from the application, because the text widget's own palette may
    // still hold the transparent colour.
    edit->setPalette(palette);
}

void NuvoAbstractEditor::resetThemeProperties()
{
    QWidget* const edit = _innerEditorWidget();
    if (!edit)
        return;
    const QString themeClass = themeClassName();
    QPalette palette = edit->palette();
    const auto themed = [&](const char* property, QPalette::ColorRole role,
                            QPalette::ColorGroup group = QPalette::Active) {
        return getColorFromTheme(themeClass, QLatin1String(property), palette.color(group, role));
    };
    // Must be read before the next line, which sets the text colour for all groups, including the
    // disabled one.
    const QColor disabledText = themed("text-disable", QPalette::Text, QPalette::Disabled);
    palette.setColor(QPalette::Text, themed("text", QPalette::Text));
    palette.setColor(QPalette::Disabled, QPalette::Text, disabledText);
    palette.setColor(QPalette::HighlightedText, themed("text-highlight", QPalette::HighlightedText));
    palette.setColor(QPalette::Highlight, themed("highlight", QPalette::Highlight));
    // The invalid default shows whether the theme has this colour. If it doesn't, the placeholder
    // keeps its colours in all groups.
    const QColor placeholder = getColorFromTheme(themeClass, QStringLiteral("text-placeholder"), QColor());
    if (placeholder.isValid()) {
        palette.setColor(QPalette::PlaceholderText, placeholder);
        palette.setColor(QPalette::Disabled, QPalette::PlaceholderText, disabledText);
    }
    // These come last, so that they can replace the colours set above. The second one refines the
    // text colour by focus and hover.
    assignStylePalette(palette, themeClass);
    assignEditStatusPalette(palette, themeClass);
    edit->setPalette(palette);
}

void NuvoAbstractEditor::assignStylePalette(QPalette& palette, const QString& themeClass)
{
    QString property = QStringLiteral("background");
    QColor usual = palette.color(QPalette::Base);
    QColor usualDisabled = palette.color(QPalette::Disabled, QPalette::Base);
    // A warning changes both the name of the property and the colours used if the theme lacks it.
    if (d->warning) {
        property.prepend(propStyleWarning());
        usual = EditorFrame::warningBackground(true);
        usualDisabled = EditorFrame::warningBackground(false);
    }
    // This sets all groups, so the disabled colour was read earlier and is set afterwards.
    palette.setColor(QPalette::Base, getColorFromTheme(themeClass, property, usual));
    palette.setColor(QPalette::Disabled, QPalette::Base,
                     getColorFromTheme(themeClass, attachPropState(property, StateDisable), usualDisabled));
}

void NuvoAbstractEditor::assignEditStatusPalette(QPalette& palette, const QString& themeClass)
{
    // Each colour is the default for the next, so a theme without "text-down" or "text-hover"
    // keeps the usual one. The focus takes precedence over the mouse.
    QColor color = getColorFromTheme(themeClass, QStringLiteral("text"), palette.color(QPalette::Text));
    if (hasEditFocus())
        color = getColorFromTheme(themeClass, QStringLiteral("text-down"), color);
    else if (rect().contains(mapFromGlobal(QCursor::pos())))
        color = getColorFromTheme(themeClass, QStringLiteral("text-hover"), color);
    // The inactive and disabled groups keep what resetThemeProperties() has given them.
    palette.setColor(QPalette::Active, QPalette::Text, color);
}
