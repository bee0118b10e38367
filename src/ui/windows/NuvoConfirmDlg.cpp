/*
 * Asks a question in a dialog that grows with its text and ends with the role of the pressed
 * button. setText() wraps the text into lines for a fixed width, and addButton() files each button
 * under its role and connects it to done(). beforeInitUi() then fits the height to the lines, and
 * afterInitUi() lets the client widget build the contents from the lines and buttons. The font has
 * to be settled before the text is set, since both wrapping and height depend on it.
 */
#include "ui/windows/NuvoConfirmDlg.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/style/StandardFaces.h"
#include "ui/theme/VuviZiRes.h"
#include "ui/windows/KFrameTitleBar.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/NuvoConfirmClientWidget.h"

#include <QPainter>
#include <QPushButton>
#include <QRegularExpression>
#include <QScreen>
#include <QStyleOptionButton>
#include <QTextLayout>

#include <array>

namespace {

// This is also the size of the array that is indexed by role, so a role has to be checked against
// it before use.
constexpr int RoleCount = 8;
// Widths are multiples of this, because nearly equal ones would look like a mistake.
constexpr int ButtonWidthStep = 6;
// The height for the text in a dialog of the default size.
constexpr int BaseTextHeight = 44;

// Wraps the text at spaces, or within a word that is too long.
QStringList wrappedLines(const QString& text, const QFont& font, int width)
{
    QStringList lines;
    const QStringList paragraphs = text.split(QRegularExpression("[\r\n]"));
    for (const QString& paragraph : paragraphs) {
        const QString trimmed = paragraph.trimmed();
        // An empty paragraph is laid out as a single space and so remains a blank line in the
        // result.
        QTextLayout layout(trimmed.isEmpty() ? QString(' ') : trimmed, font);
        QTextOption option;
        option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        layout.setTextOption(option);
        layout.beginLayout();
        for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
            // The line's length is known only after it has a width, and the next createLine()
            // continues from its end. The minimum of 1 keeps the width positive.
            line.setLineWidth(qMax(1, width));
            lines.append(layout.text().mid(line.textStart(), line.textLength()));
        }
        layout.endLayout();
    }
    return lines;
}

// A button whose look a skin can define in the dialog's theme class plus "-Normal" or "-Major". Major buttons
// have no border.
class ConfirmButton : public QPushButton
{
public:
    ConfirmButton(const QString& text, const QString& themeClass, bool hasOutline, QWidget* parent)
        : QPushButton(text, parent)
        , m_themeClass(themeClass)
        , m_hasOutline(hasOutline)
    {}

protected:
    void paintEvent(QPaintEvent* event) override
    {
        // A disabled button, or one whose theme class isn't defined, keeps the look of the widget
        // style.
        if (!isEnabled() || !KDrawHelper::hasThemeClass(m_themeClass)) {
            QPushButton::paintEvent(event);
            return;
        }
        QStyleOptionButton option;
        initStyleOption(&option);
        const QColor background = color("background", "-major-down", Qt::white);
        const QColor border = m_hasOutline ? color("border", "-down", QColor(0xCC, 0xCC, 0xCC)) : QColor();
        option.palette.setColor(QPalette::ButtonText, color("text", "-down", QColor(0x36, 0x42, 0x5A)));
        const int radius = scaledHint(m_themeClass, "borderRadius", 4);

        QPainter painter(this);
        painter.setFont(KDrawHelper::getFontFromTheme(m_themeClass, "text", font()));
        KDrawHelper::drawBackGroundPlus(&painter, rect(), background, border, radius,
                                        KDrawHelper::AllCorners);
        style()->drawItemText(&painter, rect(), Qt::AlignCenter | Qt::TextShowMnemonic, option.palette, true,
                              text(), QPalette::ButtonText);
        StandardFaces::drawButtonFocus(&painter, rect(), &option);
    }

private:
    QColor color(const QString& property, const char* whenDown, const QColor& fallback) const
    {
        // The state's value wins over the usual one, and that over the fallback. For a pressed
        // button, the text's colour is looked up as "text-down", then as "text", and then taken
        // from the fallback.
        const QColor usual = KDrawHelper::getColorFromTheme(m_themeClass, property, fallback);
        const QString state = isDown() ? whenDown : underMouse() ? "-hover" : "";
        return KDrawHelper::getColorFromTheme(m_themeClass, property + state, usual);
    }

    const QString m_themeClass;
    const bool m_hasOutline;
};

} // namespace

struct NuvoConfirmDlg::Private
{
    QString text;
    QStringList contents;
    // The pointers are guarded, because a button can be deleted while the dialog still lists it.
    std::array<QList<QPointer<QAbstractButton>>, RoleCount> buttons;
    // setText() wraps for this width, and adjustDlgSize() starts from this height.
    const QSize baseClientSize{scaledForText(420), scaledForText(180)};
};

NuvoConfirmDlg::NuvoConfirmDlg(QWidget* parent)
    : KFrameWindow(parent, KFrame::Close)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    setHasBorder(true);
    setShadow(new NuvoBoxShadow(this, 0, scaled(8), scaled(25), QColor(0, 0, 0, 51), 0), true);
    setClientSize(d->baseClientSize);
    // setText() wraps with the dialog's font, so the theme's size is applied here, before there
    // can be any text. A font that is defined in points has a pixel size of -1, which leaves the
    // size unchanged.
    QFont font = this->font();
    const int pixelSize = KDrawHelper::getFontFromTheme(getThemeClass(), "text", font).pixelSize();
    if (pixelSize > 0)
        font.setPixelSize(pixelSize);
    setFont(font);
}

NuvoConfirmDlg::~NuvoConfirmDlg() = default;

NuvoConfirmDlg::ButtonRole NuvoConfirmDlg::information(QWidget* parent, const QString& title,
                                                       const QString& text, const StandardButtons& buttons,
                                                       const QIcon& icon)
{
    NuvoConfirmDlg dialog(parent);
    dialog.information(title, text, buttons, icon);
    return ButtonRole(dialog.exec());
}

void NuvoConfirmDlg::information(const QString& title, const QString& text, const StandardButtons& buttons,
                                 const QIcon& icon)
{
    setIcon(icon);
    setWindowTitle(title);
    setText(text);
    // Yes and Confirm both ask for the focus. If both flags are set, Confirm asks later and gets
    // it.
    if (buttons & Yes)
        addButton(tr("Yes"), YesRole, MajorStyle, true);
    if (buttons & Confirm)
        addButton(tr("Confirm"), ConfirmRole, MajorStyle, true);
    if (buttons & Cancel)
        addButton(tr("Cancel"), CancelRole, NormalStyle, false);
    if (buttons & No)
        addButton(tr("No"), NoRole, NormalStyle, false);
}

QString NuvoConfirmDlg::text() const
{
    return d->text;
}

void NuvoConfirmDlg::setText(const QString& text)
{
    d->text = text;
    setAccessibleDescription(text);
    // The subtracted 24 on each side must match the margins in NuvoConfirmClientWidget::build(),
    // or the lines would be cut off or break too early. Unscaled, 420 leaves 372 for the text.
    d->contents = wrappedLines(text, font(), d->baseClientSize.width() - 2 * scaled(24));
}

QStringList NuvoConfirmDlg::contents() const
{
    return d->contents;
}

void NuvoConfirmDlg::setIcon(const QIcon& icon)
{
    setWindowIcon(icon);
}

int NuvoConfirmDlg::textRoom()
{
    // This is the height of everything but the text, with the shadow included. Unscaled, and with
    // shadow margins of 17 above and 33 below, it is 180 + 50 - 44 = 186. If the screen has 1040
    // available, the text gets at most 854, and build() makes anything longer scroll.
    const int others = shadow()->caculateSize(d->baseClientSize).height() - scaledForText(BaseTextHeight);
    return qMin(fontMetrics().lineSpacing() * d->contents.size(),
                screen()->availableGeometry().height() - others);
}

void NuvoConfirmDlg::adjustDlgSize()
{
    // The excess is added to the base size and not to the current one, so repeated calls don't add
    // up. Unscaled, a text height of 60 makes the dialog 16 higher, while 40 leaves it at its base
    // size.
    const int excess = textRoom() - scaledForText(BaseTextHeight);
    setClientSize(d->baseClientSize + QSize(0, qMax(0, excess)));
}

void NuvoConfirmDlg::beforeInitUi()
{
    adjustDlgSize();
}

void NuvoConfirmDlg::afterInitUi()
{
    // build() reads the buttons at this point, so one that is added later gets no place in the
    // row.
    if (auto* const client = qobject_cast<NuvoConfirmClientWidget*>(clientWidget()))
        client->build();
}

KFrameTitleBar* NuvoConfirmDlg::createTitleBar()
{
    auto* const bar = new KFrameTitleBar(this, this, windowTitleFlags());
    bar->setThemeClass("NuvoConfirmTitleBar");
    bar->setContentsMargins(Scaling::dpiScaledMargins(24, 18, 24, 6));
    return bar;
}

KFrameClientWidget* NuvoConfirmDlg::createClientWidget()
{
    return new NuvoConfirmClientWidget(this, this);
}

// Buttons.

QPushButton* NuvoConfirmDlg::addButton(const QString& text, ButtonRole role, ButtonStyle style, bool focus)
{
    if (role < 0 || role >= RoleCount)
        return nullptr;
    const bool isMajor = style == MajorStyle;
    const QString themeClass =
        KDrawHelper::findObjectThemeClassName(this, QString(), isMajor ? "-Major" : "-Normal");
    auto* const button = new ConfirmButton(text, themeClass, !isMajor, this);
    button->setCursor(Qt::PointingHandCursor);
    button->setFont(font());
    // The text is measured with the same font that the button has just received. The width is then
    // rounded up to a multiple of the step: 103 becomes 108, while 102 stays.
    const int width = qMax(scaled(52) + fontMetrics().horizontalAdvance(text), 60);
    button->setFixedSize((width + ButtonWidthStep - 1) / ButtonWidthStep * ButtonWidthStep,
                         scaledForText(30));
    button->setDefault(isMajor);
    if (isMajor || focus)
        button->setFocus();
    addButton(button, role);
    return button;
}

void NuvoConfirmDlg::addButton(QAbstractButton* button, ButtonRole role)
{
    // Null has to be sorted out before getButtonRole(), where it would match the entry of a
    // deleted button. A button that already has a role is ignored, since a second connection would
    // call done() twice for one click.
    if (!button || role < 0 || role >= RoleCount || getButtonRole(button) != InvalidRole)
        return;
    // The dialog becomes the button's parent and thereby its owner.
    button->setParent(this);
    d->buttons[role].append(button);
    connect(button, &QAbstractButton::clicked, this, [this, role] { done(role); });
}

QList<QAbstractButton*> NuvoConfirmDlg::buttons() const
{
    // Buttons of the same role keep the order in which they were added, and deleted ones are left
    // out.
    QList<QAbstractButton*> all;
    for (const auto& ofRole : d->buttons)
        std::copy_if(ofRole.begin(), ofRole.end(), std::back_inserter(all),
                     [](const QPointer<QAbstractButton>& button) { return !button.isNull(); });
    return all;
}

NuvoConfirmDlg::ButtonRole NuvoConfirmDlg::getButtonRole(const QAbstractButton* button) const
{
    for (int role = 0; role < RoleCount; ++role) {
        if (std::find(d->buttons[role].begin(), d->buttons[role].end(), button) != d->buttons[role].end())
            return ButtonRole(role);
    }
    return InvalidRole;
}

// The result is TitleBarRole, although the dialog is rejected.
void NuvoConfirmDlg::onClose()
{
    // Closing can delete the dialog, so it is guarded. reject() sets the result to 0, so
    // TitleBarRole has to follow it; exec() still returns the new value, because it reads the
    // result after its loop has ended.
    const QPointer<NuvoConfirmDlg> alive(this);
    reject();
    if (alive)
        setResult(TitleBarRole);
}

#include "moc_NuvoConfirmDlg.cpp"
