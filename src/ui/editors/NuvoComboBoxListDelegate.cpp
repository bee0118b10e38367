#include "ui/editors/NuvoComboBoxListDelegate.h"

#include "platform/krt/product.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteComboBoxItem.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoComboBoxListView.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QApplication>
#include <QPainter>

using namespace KDrawHelper;

namespace {

bool isSeparator(const QModelIndex& index)
{
    return index.data(NuvoComboBox::ItemTypeRole).toInt() == 1;
}

int radiusOf(const QString& themeClass)
{
    return scaledHint(themeClass, QStringLiteral("borderRadius"), 2);
}

} // namespace

NuvoComboBoxListDelegate::NuvoComboBoxListDelegate(QObject* parent)
    : QStyledItemDelegate(parent)
    , m_useQtStyle(krt::product::isClassicUI())
{}

NuvoComboBoxListDelegate::~NuvoComboBoxListDelegate() = default;

void NuvoComboBoxListDelegate::setDisplayCheckStateIcon(bool display)
{
    m_displayCheckState = display;
}

void NuvoComboBoxListDelegate::setUseQtStyle(bool use)
{
    m_useQtStyle = use;
}

// Settings of the box.

NuvoComboBox* NuvoComboBoxListDelegate::parentWidget() const
{
    for (QObject* object = parent(); !m_comboBox && object; object = object->parent())
        m_comboBox = qobject_cast<NuvoComboBox*>(object);
    return m_comboBox;
}

void NuvoComboBoxListDelegate::setThemeName(const QString& themeClass)
{
    setProperty("themeClassName", themeClass);
}

QString NuvoComboBoxListDelegate::themeClassName() const
{
    const QString own = property("themeClassName").toString();
    const NuvoComboBox* const box = parentWidget();
    if (!own.isEmpty() || !box)
        return own;
    return NuvoComboBox::resolvePartThemeClass(box, QStringLiteral("_Item"),
                                               box->getThemeSupports()->getCleanSurfaceFlag());
}

QFont NuvoComboBoxListDelegate::font() const
{
    const NuvoComboBox* const box = parentWidget();
    return box ? box->font() : QApplication::font();
}

bool NuvoComboBoxListDelegate::hasFocusBorder() const
{
    const NuvoComboBox* const box = parentWidget();
    return box && box->hasFocusBorder();
}

int NuvoComboBoxListDelegate::spacing() const
{
    const NuvoComboBox* const box = parentWidget();
    return box ? box->spacing() : scaled(8);
}

QMargins NuvoComboBoxListDelegate::contentsMargins() const
{
    return getMarginsFromTheme(themeClassName(), QMargins(8, 6, 8, 6));
}

QSize NuvoComboBoxListDelegate::actualIconSize() const
{
    const NuvoComboBox* const box = parentWidget();
    return box ? box->actualIconSize() : Scaling::dpiScaledSize(16, 16);
}

void NuvoComboBoxListDelegate::initStyleOption(KStyleOptionLiteComboBoxItem* option,
                                               const QStyleOptionViewItem& viewOption,
                                               const QModelIndex& index) const
{
    static_cast<QStyleOptionViewItem&>(*option) = viewOption;
    QStyledItemDelegate::initStyleOption(option, index);
    option->themeClass = themeClassName();
    option->displayCheckState = m_displayCheckState;
    option->hasIcons = parentWidget() && parentWidget()->hasIcons();
    option->focusBorder = hasFocusBorder() && option->state & QStyle::State_HasFocus;
    option->iconSize = actualIconSize();
    option->indent = spacing();
    option->contentsMargins = contentsMargins();
}

// Size.

QSize NuvoComboBoxListDelegate::sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    const bool isLine = isSeparator(index);
    // In the popup's own list, rows are as wide as the list. Measuring their texts would take long.
    const bool isOwnList = qobject_cast<const NuvoComboBoxListView*>(option.widget);
    const bool isMeasured = m_useQtStyle ? !isLine : !isOwnList;
    const QSize size = isMeasured ? QStyledItemDelegate::sizeHint(option, index) : QSize(1, 0);
    if (isLine)
        return QSize(size.width(), qMax(1, scaled(1)));
    if (m_useQtStyle)
        return size;
    QFont font = this->font();
    const QVariant own = index.data(Qt::FontRole);
    if (own.isValid() && !own.isNull())
        font = own.value<QFont>().resolve(font);
    const QMargins margins = contentsMargins();
    const int line = getDesignTextLineHeight(font) + margins.top() + margins.bottom();
    return QSize(size.width(), qMax(actualIconSize().height(), line));
}

// Painting.

void NuvoComboBoxListDelegate::paint(QPainter* painter, const QStyleOptionViewItem& viewOption,
                                     const QModelIndex& index) const
{
    const bool isLine = isSeparator(index);
    if (m_useQtStyle && !isLine) {
        QStyledItemDelegate::paint(painter, viewOption, index);
        return;
    }
    KStyleOptionLiteComboBoxItem option;
    initStyleOption(&option, viewOption, index);
    if (isLine) {
        drawSeparator(painter, option);
        return;
    }
    drawBackground(painter, option);
    drawItem(painter, option, index);
    if (option.focusBorder)
        drawFocusBorder(painter, option);
}

void NuvoComboBoxListDelegate::drawBackground(QPainter* painter,
                                              const KStyleOptionLiteComboBoxItem& option) const
{
    constexpr QStyle::State answering = QStyle::State_MouseOver | QStyle::State_Sunken;
    QColor color;
    if (option.themeClass.isEmpty()) {
        if (option.state & QStyle::State_Enabled && option.state & answering)
            color = QColor::fromRgba(0x0D0D0D0D);
    } else {
        color = getColorFromTheme(option.themeClass, attachPropState(QStringLiteral("background"), &option),
                                  QColor());
    }
    if (color.isValid())
        fillRoundedRect(painter, option.rect, radiusOf(option.themeClass), color);
}

void NuvoComboBoxListDelegate::drawFocusBorder(QPainter* painter,
                                               const KStyleOptionLiteComboBoxItem& option) const
{
    KDrawHelper::drawFocusBorder(painter, option.rect, option.themeClass, &option, AllCorners,
                                 radiusOf(option.themeClass));
}

QIcon NuvoComboBoxListDelegate::loadIcon(const QString& name) const
{
    return KDrawHelper::loadIcon(name, this, IconDimensionMedium);
}

void NuvoComboBoxListDelegate::drawItem(QPainter* painter, const KStyleOptionLiteComboBoxItem& option,
                                        const QModelIndex& index) const
{
    if (!painter || !index.isValid())
        return;
    const QIcon icon = index.data(Qt::DecorationRole).value<QIcon>();
    const bool hasArrow = index.data(NuvoComboBox::ItemPostArrowRole).toBool();
    const QSize arrowSize = hasArrow ? Scaling::dpiScaledSize(16, 16) : QSize(0, 0);
    const QMargins& margins = option.contentsMargins;
    // Positions are from left to right and mirrored here.
    const auto place = [&option](const QRect& rect) {
        return QStyle::visualRect(option.direction, option.rect, rect);
    };

    QRect textRect = option.rect.adjusted(margins.left(), 0, -margins.right(), 0);
    const QRect iconRect(
        QPoint(textRect.left(), option.rect.top() + (option.rect.height() - option.iconSize.height()) / 2),
        option.iconSize);
    if (option.displayCheckState || option.hasIcons || !icon.isNull())
        textRect.setLeft(textRect.left() + option.iconSize.width() + option.indent);
    if (hasArrow)
        textRect.setRight(textRect.right() - scaled(8) - arrowSize.width());

    painter->save();
    painter->setPen(getColorFromTheme(option.themeClass, attachPropState(QStringLiteral("text"), &option),
                                      QColor(0x36, 0x42, 0x5A)));
    painter->setFont(option.font);
    const QString text = index.data(Qt::DisplayRole).toString();
    painter->drawText(place(textRect),
                      int(QStyle::visualAlignment(option.direction, Qt::AlignLeft | Qt::AlignVCenter)) |
                          Qt::TextSingleLine,
                      QFontMetrics(option.font).elidedText(text, Qt::ElideRight, textRect.width()));
    painter->restore();

    if (!icon.isNull())
        drawIcon(painter, place(iconRect), icon, &option, true);
    else if (option.displayCheckState && index.data(Qt::CheckStateRole).toBool())
        drawCheckMark(painter, option, place(iconRect));
    if (hasArrow) {
        const QIcon arrow = loadIcon(QStringLiteral("menu_stroke_right_arrow"));
        QRect arrowRect = kuiopt::calcCenterRect(option.rect, arrowSize);
        arrowRect.moveRight(option.rect.right() - margins.right());
        const QRect rect = place(arrowRect);
        painter->save();
        if (option.direction == Qt::RightToLeft) {
            painter->translate(2 * rect.left() + rect.width(), 0);
            painter->scale(-1, 1);
        }
        if (!arrow.isNull())
            drawIcon(painter, rect, arrow, &option, true);
        painter->restore();
    }
}

void NuvoComboBoxListDelegate::drawCheckMark(QPainter* painter, const KStyleOptionLiteComboBoxItem& option,
                                             const QRect& rect) const
{
    const NuvoComboBox* const box = parentWidget();
    const bool isClean = box && box->getThemeSupports()->getCleanSurfaceFlag();
    const QIcon icon = loadIcon(isClean ? QStringLiteral("clean_combobox_stroke_check")
                                        : QStringLiteral("combobox_stroke_check"));
    if (hasPicture(icon)) {
        drawIcon(painter, rect, icon, &option, true);
    } else if (option.widget) {
        const QStyle* const style = option.widget->style();
        QStyleOption mark;
        mark.initFrom(option.widget);
        const QSize size =
            style->subElementRect(QStyle::SE_ItemViewItemCheckIndicator, &option, option.widget).size();
        mark.rect = kuiopt::calcCenterRect(rect, size);
        style->drawPrimitive(QStyle::PE_IndicatorMenuCheckMark, &mark, painter, option.widget);
    }
}

void NuvoComboBoxListDelegate::drawSeparator(QPainter* painter,
                                             const KStyleOptionLiteComboBoxItem& option) const
{
    const QColor color =
        getColorFromTheme(option.themeClass, QStringLiteral("separator"), QColor(0xCD, 0xCD, 0xCD));
    const int width = qMax(1, scaledHint(option.themeClass, QStringLiteral("separator"), 1));
    QRect line = option.rect;
    line.setHeight(width);
    line.moveTop(option.rect.top() + (option.rect.height() - width) / 2);
    painter->fillRect(line, color);
}

#include "moc_NuvoComboBoxListDelegate.cpp"
