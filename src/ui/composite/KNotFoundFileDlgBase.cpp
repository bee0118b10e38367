/*
 * Lays out a frameless, application-modal dialog with a title row, a warning with the message, an
 * optional link to the file's folder and two buttons. The constructor stores the extra values and
 * lets initUi() build everything. Clicks arrive at the on...() slots, which forward them to
 * virtual methods, so what happens is decided in the derived class. Product switches from
 * krt::kcmc choose whether the link exists, how the second button is captioned and what it calls.
 */
#include "ui/composite/KNotFoundFileDlgBase.h"

#include "platform/krt/kcmc.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/VuviZiRes.h"

#include <QVBoxLayout>

namespace {

constexpr int MessageWidth = 330;

// The theme class is derived from the parent's, so createLabel() may be called only after the
// dialog has its own theme class. The constructor therefore applies that before initUi().
NuvoLabel* createLabel(const QString& text, QWidget* parent, const char* component)
{
    auto* const label = new NuvoLabel(text, parent);
    label->setTextFormat(Qt::PlainText);
    label->applyThemeClass(componentThemeClassOfObject(parent, component));
    return label;
}

NuvoIconWidget* createIcon(int side, QWidget* parent)
{
    auto* const icon = new NuvoIconWidget(parent);
    icon->setIconSize(QSize(scaled(side), scaled(side)));
    // The picture follows the display scale, while the widget around it follows the text scale
    // like the label beside it.
    icon->setFixedSize(scaledForText(side), scaledForText(side));
    return icon;
}

NuvoButton* createButton(const QString& text, QWidget* parent, const char* themeClass)
{
    auto* const button = new NuvoButton(text, parent, NuvoThemeSupports::ST_Custom);
    button->applyThemeClass(themeClass);
    button->setCursor(Qt::PointingHandCursor);
    button->setFixedHeight(scaledForText(25));
    // The hint is read after the theme class is applied, since a theme can change the font.
    // Unscaled, a hint of 70 gives the minimum width of 92, and a hint of 100 gives 110.
    button->setFixedWidth(qMax(scaled(92), scaled(10) + button->sizeHint().width()));
    return button;
}

// Elides each line of the message, which may be wrapped into two lines.
QString shortened(const QString& message, const QFontMetrics& metrics)
{
    // Unscaled, this is 2 * 330 - 48 = 612. The 48 are a reserve, because wrapping at word ends
    // leaves part of the first line blank.
    const int width = 2 * scaledForText(MessageWidth) - scaledForText(48);
    QStringList lines = message.split('\n');
    for (QString& line : lines)
        line = metrics.elidedText(line, Qt::ElideRight, width);
    return lines.join('\n');
}

} // namespace

class KNotFoundFileDlgBase::Private
{
public:
    QString extraText;
    int extraNumber;
    NuvoIconWidget* titleIcon = nullptr;
    NuvoButton* backup = nullptr;
    NuvoButton* recover = nullptr;
};

KNotFoundFileDlgBase::KNotFoundFileDlgBase(const QString& title, const QString& message,
                                           const QString& extraText, int extraNumber, QWidget* parent)
    : NuvoDialog(parent, Qt::Dialog | Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    // The translator must be there before initUi() calls tr() for the link and the buttons.
    VuviZiRes::ensureTranslator();
    d->extraText = extraText;
    d->extraNumber = extraNumber;
    applyThemeClass(QStringLiteral("KNotFoundFileDlgBase"));
    setWindowTitle(title);
    setAccessibleDescription(message);
    setWindowModality(Qt::ApplicationModal);
    initUi(title, message);
    setFrameSize(QSize(scaledForText(418), scaledForText(206)), true);
}

KNotFoundFileDlgBase::~KNotFoundFileDlgBase() = default;

void KNotFoundFileDlgBase::initUi(const QString& title, const QString& message)
{
    auto* const layout = new QVBoxLayout(this);
    // The shadow's margins are added to the design's own, which keeps the contents clear of the
    // shadow.
    layout->setContentsMargins(shadowMargins() + Scaling::dpiScaledMargins(10, 0, 10, 20));
    layout->setSpacing(0);

    auto* const titleRow = new QHBoxLayout;
    titleRow->setContentsMargins(0, scaled(8), 0, 0);
    titleRow->setSpacing(scaled(5));
    d->titleIcon = createIcon(16, this);
    // Hidden until setWindowIcon() supplies an icon. The layout skips hidden widgets, so the title
    // starts at the left edge meanwhile.
    d->titleIcon->hide();
    titleRow->addWidget(d->titleIcon);
    NuvoLabel* const titleLabel = createLabel(title, this, "Title");
    // A frameless window has no system title bar, so the title label serves as a handle for
    // dragging.
    addChildToDragArea(titleLabel);
    titleRow->addWidget(titleLabel, 1);
    titleRow->addSpacing(scaled(32)); // for the close button
    layout->addLayout(titleRow);
    layout->addSpacing(scaled(28));

    auto* const messageRow = new QHBoxLayout;
    messageRow->setSpacing(scaled(12));
    messageRow->addSpacing(scaled(22));
    NuvoIconWidget* const warning = createIcon(32, this);
    warning->setIcon(KDrawHelper::loadIcon("reminder_surface_warning", this));
    NuvoLabel* const text = createLabel(QString(), this, "Message");
    text->setWordWrap(true);
    text->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    text->setFixedWidth(scaledForText(MessageWidth));
    // The text is set last because shortened() measures with the label's font, which the theme
    // class may have changed.
    text->setText(shortened(message, text->fontMetrics()));
    messageRow->addWidget(warning, 0, Qt::AlignTop);
    messageRow->addWidget(text, 0, Qt::AlignTop);
    messageRow->addStretch();
    layout->addLayout(messageRow);

    if (krt::kcmc::support("CommonOpenFileLocation")) {
        auto* const link = new NuvoClickableLabel(this);
        link->setText(tr("open file path"));
        link->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("Link")));
        link->setUnderlineMode(NuvoClickableLabel::StyleOnAlways);
        // The link can be reached with the Tab key, but a click doesn't move the focus to it.
        link->setFocusPolicy(Qt::TabFocus);
        connect(link, &NuvoClickableLabel::labelClicked, this, &KNotFoundFileDlgBase::onOpenFilePath);
        auto* const linkRow = new QHBoxLayout;
        // 22 before the warning icon, 32 for the icon and 12 between icon and text make 66, so the
        // link starts below the message's left edge.
        linkRow->addSpacing(scaled(66));
        linkRow->addWidget(link);
        linkRow->addStretch();
        layout->addSpacing(scaled(12));
        layout->addLayout(linkRow);
    }
    layout->addStretch();

    auto* const buttons = new QHBoxLayout;
    buttons->setSpacing(scaled(20));
    d->backup = createButton(tr("View Backup"), this, "NuvoButton_Text_Major");
    // The caption depends on one switch, the action on another: onRecoverFile() checks its own
    // key.
    d->recover = createButton(krt::kcmc::support("FindDocBtn") ? tr("Recover File") : tr("OK"), this,
                              "NuvoButton_Text_Assist");
    d->backup->hide();
    connect(d->backup, &NuvoButton::clicked, this, &KNotFoundFileDlgBase::onViewBackup);
    connect(d->recover, &NuvoButton::clicked, this, &KNotFoundFileDlgBase::onRecoverFile);
    buttons->addStretch();
    buttons->addWidget(d->backup);
    buttons->addWidget(d->recover);
    buttons->addStretch();
    layout->addLayout(buttons);
}

QString KNotFoundFileDlgBase::extraText() const
{
    return d->extraText;
}

int KNotFoundFileDlgBase::extraNumber() const
{
    return d->extraNumber;
}

void KNotFoundFileDlgBase::setBackupEnable(bool enable)
{
    // Despite the method's name, the button is shown or hidden, not greyed out. The stretches on
    // both sides keep the remaining button centred.
    d->backup->setVisible(enable);
}

void KNotFoundFileDlgBase::setRecoverEnable(bool enable)
{
    d->recover->setVisible(enable);
}

void KNotFoundFileDlgBase::setWindowIcon(const QIcon& icon)
{
    NuvoDialog::setWindowIcon(icon);
    d->titleIcon->setIcon(icon);
    // A null icon hides the widget again, which gives its space back to the title.
    d->titleIcon->setVisible(!icon.isNull());
}

// This method and the next three are pure virtual in the header, so a derived class must implement
// them all. The empty bodies only make it possible to call the base version.
void KNotFoundFileDlgBase::doClose() {}

void KNotFoundFileDlgBase::openFilePath() {}

void KNotFoundFileDlgBase::viewBackup() {}

void KNotFoundFileDlgBase::recoverFile() {}

void KNotFoundFileDlgBase::onClose()
{
    doClose();
}

void KNotFoundFileDlgBase::onBtnClose()
{
    // Neither the base class's handler nor close() is called here. The close button leads to
    // doClose(), and the derived class has to close the dialog there.
    onClose();
}

void KNotFoundFileDlgBase::onOpenFilePath()
{
    openFilePath();
}

void KNotFoundFileDlgBase::onViewBackup()
{
    viewBackup();
}

void KNotFoundFileDlgBase::onRecoverFile()
{
    if (krt::kcmc::support("Salvora"))
        recoverFile();
    else
        doClose();
}

#include "moc_KNotFoundFileDlgBase.cpp"
