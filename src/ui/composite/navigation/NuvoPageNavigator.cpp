#include "ui/composite/navigation/NuvoPageNavigator.h"

#include "ui/composite/navigation/DirectedButton.h"
#include "ui/controls/FocusOrder.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QIntValidator>
#include <QLocale>
#include <QStackedWidget>
#include <QVBoxLayout>

namespace {

enum Direction { First, Previous, Next, Last };

constexpr struct
{
    const char* icon;
    QStyle::StandardPixmap standardIcon; // used without a theme
    const char* name;                    // for screen readers
} Directions[] = {
    {"dialogbox_stroke_firstpage", QStyle::SP_MediaSkipBackward,
     QT_TRANSLATE_NOOP("NuvoPageNavigator", "First page")},
    {"dialogbox_stroke_previous", QStyle::SP_MediaSeekBackward,
     QT_TRANSLATE_NOOP("NuvoPageNavigator", "Previous page")},
    {"dialogbox_stroke_nextpage", QStyle::SP_MediaSeekForward,
     QT_TRANSLATE_NOOP("NuvoPageNavigator", "Next page")},
    {"dialogbox_stroke_lastpage", QStyle::SP_MediaSkipForward,
     QT_TRANSLATE_NOOP("NuvoPageNavigator", "Last page")},
};

constexpr int UsualEditWidth = 68;
constexpr int UsualButtonSide = 24;

// A button whose background, not its icon, changes under the mouse.
class NuvoPageNavigatorButton : public DirectedButton
{
public:
    using DirectedButton::DirectedButton;

protected:
    void drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override
    {
        if (!option)
            return;
        KStyleOptionLiteButton look(*option);
        look.state &= ~(QStyle::State_MouseOver | QStyle::State_Sunken);
        NuvoButton::drawIcon(painter, &look, rect);
    }
};

// Accepts the pages of a range. If the user leaves the field with another number, puts back the present page.
class PageValidator : public QIntValidator
{
public:
    PageValidator(int minimum, int maximum, const int& page, QObject* parent)
        : QIntValidator(minimum, maximum, parent)
        , m_page(page)
    {}

    void fixup(QString& text) const override
    {
        QIntValidator::fixup(text);
        int cursor = 0;
        if (validate(text, cursor) != Acceptable)
            text = QString::number(m_page);
    }

private:
    const int& m_page;
};

// Returns a stack with the button and space for the ring that can replace it.
QStackedWidget* createPlace(QWidget* button)
{
    auto* const place = new QStackedWidget(button->parentWidget());
    place->setContentsMargins(0, 0, 0, 0);
    place->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    place->addWidget(button);
    auto* const waiting = new QWidget(place);
    auto* const layout = new QVBoxLayout(waiting);
    layout->setContentsMargins(0, 0, 0, 0);
    auto* const ring = new NuvoProgressRing(waiting, true);
    ring->setFixedSize(scaled(16), scaled(16));
    ring->setWaitingTailStyle(true);
    layout->addWidget(ring, 0, Qt::AlignCenter);
    place->addWidget(waiting);
    return place;
}

} // namespace

class NuvoPageNavigator::Private
{
public:
    NuvoLineEditor* editor = nullptr;
    NuvoButton* buttons[4] = {};
    QIcon icons[4];
    QStackedWidget* front = nullptr;
    QStackedWidget* end = nullptr;
    QSize buttonSize;
    bool disablesButtons = true;
    bool isEditorVisible = true;
    int minimum = 1;
    int maximum = 100;
    int editWidth = 0;
    int frontState = 1;
    int endState = 1;
    int askedPage = -1; // the last page that was reported to the owner
};

NuvoPageNavigator::NuvoPageNavigator(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    initUI();
}

// The field still loses the focus after this.
NuvoPageNavigator::~NuvoPageNavigator()
{
    d->editor->disconnect(this);
    d->editor->setValidator(nullptr);
}

void NuvoPageNavigator::initUI()
{
    for (int direction = First; direction <= Last; ++direction) {
        auto* const button = new NuvoPageNavigatorButton(this, NuvoThemeSupports::ST_Custom);
        button->applyThemeClass(QStringLiteral("NuvoButton_Status"));
        button->setSizeType(NuvoThemeSupports::ST_Small);
        button->setContentsMargins(Scaling::dpiScaledMargins(4, 4, 4, 4));
        button->setIconSize(QSize(scaled(16), scaled(16)));
        button->setSpacing(0);
        button->setFixedSize(getPageBtnSize());
        button->setAccessibleName(tr(Directions[direction].name));
        d->buttons[direction] = button;
    }
    d->buttons[First]->setIcon(getFrontPageBtnIcon());
    d->buttons[Previous]->setIcon(getPrePageBtnIcon());
    d->buttons[Next]->setIcon(getNextPageBtnIcon());
    d->buttons[Last]->setIcon(getEndPageBtnIcon());
    connect(d->buttons[First], &NuvoButton::clicked, this, &NuvoPageNavigator::onFrontPageBtnClicked);
    connect(d->buttons[Previous], &NuvoButton::clicked, this, &NuvoPageNavigator::onPrePageBtnClicked);
    connect(d->buttons[Next], &NuvoButton::clicked, this, &NuvoPageNavigator::onNextPageBtnClicked);
    connect(d->buttons[Last], &NuvoButton::clicked, this, &NuvoPageNavigator::onEndPageBtnClicked);

    d->editor = new NuvoLineEditor(this, true, NuvoThemeSupports::ST_Small);
    d->editor->setContentsMargins(Scaling::dpiScaledMargins(8, 0, 8, 0));
    d->editor->setFixedWidth(innerEditWidth());
    d->editor->setAlignment(Qt::AlignCenter);
    d->editor->setAccessibleName(tr("Page"));
    connect(d->editor, &NuvoLineEditor::returnPressed, this, &NuvoPageNavigator::onInnerEditReturnPressed);
    connect(d->editor, &NuvoLineEditor::editingFinished, this, &NuvoPageNavigator::onInnerEditFinished);
    setRange(d->minimum, d->maximum);

    d->front = createPlace(d->buttons[First]);
    d->end = createPlace(d->buttons[Last]);
    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(4));
    for (QWidget* const widget :
         std::initializer_list<QWidget*>{d->front, d->buttons[Previous], d->editor, d->buttons[Next], d->end})
        layout->addWidget(widget, 0, Qt::AlignCenter);
    orderFocusAsLaidOut(this);
}

// Pages.

int NuvoPageNavigator::innerEditNumber() const
{
    const QString text = d->editor->text();
    return text.isEmpty() ? -1 : QLocale().toInt(text);
}

int NuvoPageNavigator::getCurrentPageIndex() const
{
    return d->editor->isEnabled() ? innerEditNumber() : -1;
}

void NuvoPageNavigator::setCurrentPageIndex(const int& page)
{
    if (page < d->minimum || page > d->maximum)
        return;
    d->askedPage = page;
    d->editor->setText(QString::number(page));
    updatePageBtnStatus();
}

void NuvoPageNavigator::jumpToPageIndex(int page)
{
    if (page <= 0 || page < d->minimum || page > d->maximum)
        return;
    setCurrentPageIndex(page);
    Q_EMIT sigJumpToIndexPage(page);
}

void NuvoPageNavigator::onFrontPageBtnClicked()
{
    jumpToPageIndex(d->minimum);
}

void NuvoPageNavigator::onEndPageBtnClicked()
{
    jumpToPageIndex(d->maximum);
}

void NuvoPageNavigator::onPrePageBtnClicked()
{
    jumpToPageIndex(innerEditNumber() - 1);
}

void NuvoPageNavigator::onNextPageBtnClicked()
{
    jumpToPageIndex(innerEditNumber() + 1);
}

// The field also reports the end of editing after this, and again when it loses the focus.
void NuvoPageNavigator::onInnerEditReturnPressed()
{
    const QPointer<NuvoLineEditor> editor = d->editor;
    jumpToPageIndex(innerEditNumber());
    if (editor && editor->hasFocus())
        editor->clearFocus();
}

void NuvoPageNavigator::onInnerEditFinished()
{
    if (innerEditNumber() != d->askedPage)
        jumpToPageIndex(innerEditNumber());
}

void NuvoPageNavigator::updatePageBtnStatus()
{
    const int page = innerEditNumber();
    if (!d->disablesButtons || page < d->minimum || page > d->maximum)
        return;
    for (const Direction direction : {First, Previous})
        d->buttons[direction]->setEnabled(page != d->minimum);
    for (const Direction direction : {Next, Last})
        d->buttons[direction]->setEnabled(page != d->maximum);
}

void NuvoPageNavigator::setRange(int minimum, int maximum)
{
    d->minimum = minimum;
    d->maximum = maximum;
    const QValidator* const previous = d->editor->validator();
    d->editor->setValidator(new PageValidator(minimum, maximum, d->askedPage, this));
    delete previous;
    updatePageBtnStatus();
}

int NuvoPageNavigator::minPageIndex() const
{
    return d->minimum;
}

void NuvoPageNavigator::setMinPageIndex(const int& page)
{
    if (page >= 1 && page <= d->maximum)
        setRange(page, d->maximum);
}

int NuvoPageNavigator::maxPageIndex() const
{
    return d->maximum;
}

void NuvoPageNavigator::setMaxPageIndex(const int& page)
{
    if (page >= 1 && page >= d->minimum)
        setRange(d->minimum, page);
}

void NuvoPageNavigator::getPageIndexRanges(int& minimum, int& maximum) const
{
    minimum = d->minimum;
    maximum = d->maximum;
}

void NuvoPageNavigator::setPageIndexRanges(const int& maximum, const int& minimum)
{
    if (minimum >= 0 && maximum >= minimum)
        setRange(minimum, maximum);
}

// Buttons.

bool NuvoPageNavigator::isFrontPageBtnVisible() const
{
    return d->front->currentIndex() == 0;
}

void NuvoPageNavigator::setFrontPageBtnVisible(bool visible)
{
    d->front->setCurrentIndex(visible ? 0 : 1);
}

bool NuvoPageNavigator::isEndPageBtnVisible() const
{
    return d->end->currentIndex() == 0;
}

void NuvoPageNavigator::setEndPageBtnVisible(bool visible)
{
    d->end->setCurrentIndex(visible ? 0 : 1);
}

int NuvoPageNavigator::frontPageSwicthStatus() const
{
    return d->frontState;
}

void NuvoPageNavigator::setFrontPageSwicthStatus(const int& status)
{
    if ((status != 0 && status != 1) || status == d->frontState)
        return;
    d->frontState = status;
    setFrontPageBtnVisible(status == 1);
}

int NuvoPageNavigator::endPageSwicthStatus() const
{
    return d->endState;
}

void NuvoPageNavigator::setEndPageSwicthStatus(const int& status)
{
    if ((status != 0 && status != 1) || status == d->endState)
        return;
    d->endState = status;
    setEndPageBtnVisible(status == 1);
}

bool NuvoPageNavigator::isCheckPageBtnEnabled() const
{
    return d->disablesButtons;
}

void NuvoPageNavigator::setCheckPageBtnEnabled(bool check)
{
    d->disablesButtons = check;
}

QIcon NuvoPageNavigator::iconOf(int direction) const
{
    if (!d->icons[direction].isNull())
        return d->icons[direction];
    return getThemeClassName().isEmpty() ? style()->standardIcon(Directions[direction].standardIcon)
                                         : KDrawHelper::loadIcon(Directions[direction].icon, this);
}

void NuvoPageNavigator::setIconOf(int direction, const QIcon& icon)
{
    if (icon.isNull())
        return;
    d->icons[direction] = icon;
    d->buttons[direction]->setIcon(icon);
}

QIcon NuvoPageNavigator::getFrontPageBtnIcon() const
{
    return iconOf(First);
}

void NuvoPageNavigator::setFrontPageBtnIcon(const QIcon& icon)
{
    setIconOf(First, icon);
}

QIcon NuvoPageNavigator::getPrePageBtnIcon() const
{
    return iconOf(Previous);
}

void NuvoPageNavigator::setPrePageBtnIcon(const QIcon& icon)
{
    setIconOf(Previous, icon);
}

QIcon NuvoPageNavigator::getNextPageBtnIcon() const
{
    return iconOf(Next);
}

void NuvoPageNavigator::setNextPageBtnIcon(const QIcon& icon)
{
    setIconOf(Next, icon);
}

QIcon NuvoPageNavigator::getEndPageBtnIcon() const
{
    return iconOf(Last);
}

void NuvoPageNavigator::setEndPageBtnIcon(const QIcon& icon)
{
    setIconOf(Last, icon);
}

QSize NuvoPageNavigator::getPageBtnSize() const
{
    return d->buttonSize.isValid() ? d->buttonSize
                                   : QSize(scaledForText(UsualButtonSide), scaledForText(UsualButtonSide));
}

void NuvoPageNavigator::setPageBtnSize(const QSize& size)
{
    if (!size.isValid())
        return;
    d->buttonSize = size;
    for (NuvoButton* const button : d->buttons)
        button->setFixedSize(size);
}

// Field.

bool NuvoPageNavigator::isInnerEditVisible() const
{
    return d->isEditorVisible;
}

void NuvoPageNavigator::setInnerEditVisible(bool visible)
{
    d->isEditorVisible = visible;
    d->editor->setVisible(visible);
    updateGeometry();
}

bool NuvoPageNavigator::isInnerEditEnabled() const
{
    return d->editor->isEnabled();
}

void NuvoPageNavigator::setInnerEditEnabled(bool enabled)
{
    d->editor->setEnabled(enabled);
}

bool NuvoPageNavigator::innerEditWarningStyle() const
{
    return d->editor->hasWarningStyle();
}

void NuvoPageNavigator::setInnerEditWarningStyle(bool warning)
{
    d->editor->setWarningStyle(warning);
}

int NuvoPageNavigator::innerEditWidth() const
{
    return d->editWidth > 0 ? d->editWidth : scaledForText(UsualEditWidth);
}

void NuvoPageNavigator::setInnerEditWidth(int width)
{
    if (width < 1)
        return;
    d->editWidth = width;
    d->editor->setFixedWidth(width);
}

void NuvoPageNavigator::setInnerEditDefaultText(const QString& text)
{
    if (text.isEmpty())
        return;
    d->editor->setText(text);
    d->askedPage = innerEditNumber();
    updatePageBtnStatus();
}

#include "moc_NuvoPageNavigator.cpp"
