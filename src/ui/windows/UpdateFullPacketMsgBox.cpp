/*
 * Builds a frameless dialog with one wrapped text, a close button that rejects it and an Ok button
 * that accepts it. The constructor starts with the text about a running download, and the state
 * setters replace the text and fit the size again. As there is no system frame, the dialog paints
 * its own ground and hands drags to the window manager. The native window is tied to its owner
 * separately, so that the owner needn't be a widget of this program.
 */
#include "ui/windows/UpdateFullPacketMsgBox.h"

#include "platform/desktop/Compositing.h"
#include "ui/controls/CloseButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/VuviZiRes.h"
#include "ui/windows/KAppShadowBorder.h"

#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QVBoxLayout>
#include <QWindow>

namespace {

constexpr int CornerRadius = 4;

// Changes one role in a copy of the palette. The label keeps that colour, so this must run again
// after a change of skin.
void applyTextColor(QLabel* text)
{
    QPalette palette = text->palette();
    palette.setColor(QPalette::WindowText,
                     KDrawHelper::getColorFromTheme("common", "text-soft", QColor(0x66, 0x66, 0x66)));
    text->setPalette(palette);
}

QLabel* createText()
{
    auto* const text = new QLabel;
    text->setWordWrap(true);
    // With word wrap, the height depends on the width. Fixing the width lets adjustSize() work out
    // the height from the text.
    text->setFixedWidth(scaledForText(392));
    QFont font = text->font();
    font.setPixelSize(scaledForText(14));
    text->setFont(font);
    applyTextColor(text);
    return text;
}

} // namespace

UpdateFullPacketMsgBox::UpdateFullPacketMsgBox(QWidget* parent)
    : KFrameDialog(parent, Qt::FramelessWindowHint)
    , m_text(createText())
{
    VuviZiRes::ensureRes();
    setWindowTitle("VEK Divive");
    setAttribute(Qt::WA_TranslucentBackground);
    auto* const shadow = new KAppShadowBorder(this, this, false, 10);
    // The same radius as in paintEvent(), so that the shadow fits the painted corners.
    shadow->setRadius(scaled(CornerRadius));

    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(Scaling::dpiScaledMargins(0, 8, 0, 32));
    layout->setSpacing(0);

    auto* const close = new CloseButton;
    close->setFixedSize(Scaling::dpiScaledSize(24, 24));
    // Push buttons in a dialog are auto-default. With the focus here, Enter would otherwise press
    // this button instead of Ok.
    close->setAutoDefault(false);
    connect(close, &QPushButton::clicked, this, &QDialog::reject);
    auto* const top = new QHBoxLayout;
    top->setContentsMargins(Scaling::dpiScaledMargins(0, 0, 8, 0));
    top->addWidget(close, 0, Qt::AlignRight);
    layout->addLayout(top);

    auto* const message = new QVBoxLayout;
    message->setContentsMargins(Scaling::dpiScaledMargins(32, 16, 32, 24));
    message->addWidget(m_text);
    layout->addLayout(message);

    auto* const ok = new QPushButton(tr("Ok"));
    ok->setFixedSize(scaledForText(100), scaledForText(32));
    ok->setDefault(true);
    ok->setFocus();
    connect(ok, &QPushButton::clicked, this, &QDialog::accept);
    layout->addWidget(ok, 0, Qt::AlignHCenter);
    // Comes after the layout is filled, because it calls adjustSize(), which measures the
    // contents.
    setInstalledState(false);
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, [this] { applyTextColor(m_text); });
}

UpdateFullPacketMsgBox::~UpdateFullPacketMsgBox() = default;

void UpdateFullPacketMsgBox::setInstalledState(bool installed)
{
    m_text->setText(installed ? tr("This feature has been installed, but has not been enabled.\n"
                                   "Save the data and restart the VEK software to enable this feature.")
                              : tr("The feature you want to use is being downloaded and installed, please be "
                                   "patient and wait for the installation to complete."));
    adjustSize();
}

void UpdateFullPacketMsgBox::setMissing()
{
    m_text->setText(tr("This feature isn't part of your installation.\n"
                       "Install the full VEK package to use it."));
    adjustSize();
}

// The window manager keeps the dialog in front of its owner. If the owner belongs to another program, it gets
// no keys while exec() runs, but with some window managers it still gets clicks.
void UpdateFullPacketMsgBox::setOwnerWindow(WId owner)
{
    if (parentWidget())
        return;
    // find() knows only this program's widgets. For another program's window, fromWinId() makes a
    // wrapper, which m_foreignOwner must keep while it is the transient parent. An owner of 0
    // leaves both null and removes the transient parent.
    const QWidget* const own = QWidget::find(owner);
    m_foreignOwner.reset(own || !owner ? nullptr : QWindow::fromWinId(owner));
    // Creates the native window if there is none yet. Until then, windowHandle() is null.
    winId();
    windowHandle()->setTransientParent(own ? own->window()->windowHandle() : m_foreignOwner.get());
}

void UpdateFullPacketMsgBox::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        windowHandle()->startSystemMove();
}

void UpdateFullPacketMsgBox::paintEvent(QPaintEvent*)
{
    // Without shadows, a border separates the dialog from its surroundings.
    const QColor line =
        platform::Compositing::isActive()
            ? QColor()
            : KDrawHelper::getColorFromTheme("CommonThemePalette", "border", QColor(0xC4, 0xCA, 0xD4));
    const QColor ground = KDrawHelper::getColorFromTheme("common", "layertheme", Qt::white);
    QPainter painter(this);
    KDrawHelper::drawBackGroundPlus(&painter, rect(), ground, line, scaled(CornerRadius),
                                    KDrawHelper::AllCorners);
}

#include "moc_UpdateFullPacketMsgBox.cpp"
