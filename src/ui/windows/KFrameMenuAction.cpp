#include "ui/windows/KFrameMenuAction.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/KStyleOptionAction.h"

#include <QPainter>

using namespace KDrawHelper;

struct KFrameMenuAction::Private
{
    QIcon additionalIcon;
    QString additionalText;
    Qt::ItemFlags flags = Qt::ItemIsEnabled;
    bool isStandardStyle = true;
};

KFrameMenuAction::KFrameMenuAction(QObject* parent)
    : KFrameMenuAction(QIcon(), QString(), parent)
{}

KFrameMenuAction::KFrameMenuAction(const QString& text, QObject* parent)
    : KFrameMenuAction(QIcon(), text, parent)
{}

KFrameMenuAction::KFrameMenuAction(const QIcon& icon, const QString& text, QObject* parent,
                                   bool standardStyle)
    : KAction(icon, text, parent)
    , d(std::make_unique<Private>())
{
    d->isStandardStyle = standardStyle;
}

KFrameMenuAction::~KFrameMenuAction() = default;

QIcon KFrameMenuAction::additionalIcon() const
{
    return d->additionalIcon;
}

void KFrameMenuAction::setAdditionalIcon(const QIcon& icon)
{
    d->additionalIcon = icon;
}

QString KFrameMenuAction::additionalText() const
{
    return d->additionalText;
}

void KFrameMenuAction::setAdditionalText(const QString& text)
{
    d->additionalText = text;
}

Qt::ItemFlags KFrameMenuAction::flags() const
{
    return d->flags;
}

void KFrameMenuAction::setFlags(Qt::ItemFlags flags)
{
    d->flags = flags;
}

QSize KFrameMenuAction::sizeHint() const
{
    return QSize(scaledForText(192), scaledForText(30));
}

void KFrameMenuAction::paint(QPainter* painter, const KStyleOptionAction* option) const
{
    if (painter && option)
        paintItem(painter, *option, *this);
}

void KFrameMenuAction::paintItem(QPainter* painter, const KStyleOptionAction& option, const QAction& action)
{
    const auto* const own = qobject_cast<const KFrameMenuAction*>(&action);
    QString themeClass = getObjectThemeClassName(&action);
    if (own && !own->d->isStandardStyle)
        themeClass += "-light";
    const QRect& rect = option.rect;

    if (action.isSeparator()) {
        const int width = scaledHint(themeClass, "separator", 1);
        const int margin = scaled(16);
        painter->fillRect(QRect(rect.left() + margin, rect.top() + (rect.height() - width) / 2,
                                rect.width() - 2 * margin, width),
                          getColorFromTheme(themeClass, "separator", QColor(0xEC, 0xEE, 0xF4)));
        return;
    }

    const QColor background =
        getColorFromTheme(themeClass, attachPropState("background", &option), option.backgroundColor);
    if (background.isValid() && (!own || own->flags()))
        drawBackGroundPlus(painter, rect, background, QColor(),
                           scaledHint(themeClass, "borderRadius", option.borderRadius),
                           getHintFromTheme(themeClass, "roundFlags", option.roundFlags));

    const auto visual = [&](const QRect& part) {
        return QStyle::visualRect(painter->layoutDirection(), rect, part);
    };
    const QRect icon(
        QPoint(rect.left() + scaled(16), rect.top() + (rect.height() - option.iconSize.height()) / 2),
        option.iconSize);
    drawIcon(painter, visual(icon), option.icon, &option, true);

    const QString property = option.state & QStyle::State_Enabled ? "text" : "text-disable";
    painter->save();
    painter->setPen(getColorFromTheme(themeClass, property, option.foregroundColor));
    painter->setFont(getFontFromTheme(themeClass, property, option.font));
    const int right = rect.right() - scaled(15);
    int textRight = right;
    if (own && !own->additionalText().isEmpty()) {
        painter->drawText(visual(QRect(rect.topLeft(), QPoint(right, rect.bottom()))),
                          Qt::AlignRight | Qt::AlignVCenter, own->additionalText());
        textRight -= painter->fontMetrics().horizontalAdvance(own->additionalText()) + scaled(10);
    }
    const QRect text(QPoint(icon.right() + scaled(10), rect.top()), QPoint(textRight, rect.bottom()));
    painter->drawText(visual(text), option.alignment,
                      painter->fontMetrics().elidedText(option.text, Qt::ElideRight, text.width()));
    painter->restore();
}

#include "moc_KFrameMenuAction.cpp"
