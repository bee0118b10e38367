#include "ui/composite/cards/NuvoFileCard.h"

#include "ui/controls/FocusOrder.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QVBoxLayout>

namespace {

constexpr int RoomBelow = 46; // the space below the size

// A label that ignores the mouse, so that the card gets the events.
class FileLabel : public NuvoLabel
{
public:
    FileLabel(QWidget* parent, const QString& component)
        : NuvoLabel(parent)
        , m_component(component)
    {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setTextFormat(Qt::PlainText);
        setTextAutoElide(true);
        setAlignment(Qt::AlignCenter);
        setSizePolicy(QSizePolicy::Expanding, sizePolicy().verticalPolicy());
    }

    void follow(const QObject* card) { applyThemeClass(componentThemeClassOfObject(card, m_component)); }
    Qt::TextElideMode elideMode = Qt::ElideRight;

protected:
    Qt::TextElideMode textElideMode() const override { return elideMode; }

private:
    const QString m_component;
};

QString sizeText(double size, NuvoFileCard::FileSizeUnit unit)
{
    static const char* const units[] = {"B", "KB", "MB", "GB", "TB", "PB"};
    int index = unit - NuvoFileCard::FSU_B;
    if (unit == NuvoFileCard::FSU_Auto) {
        for (index = 0; size >= 1024 && index < 5; ++index)
            size /= 1024;
    }
    return QString("%1 %2").arg(QString::number(size, 'f', 1), units[qBound(0, index, 5)]);
}

} // namespace

class NuvoFileCard::Private
{
public:
    explicit Private(NuvoFileCard* card)
        : layout(new QVBoxLayout(card))
        , head(new QWidget(card))
        , headLayout(new QHBoxLayout(head))
        , body(new QVBoxLayout)
        , icon(new NuvoIconWidget(card))
        , name(new FileLabel(card, QStringLiteral("FileNameLabel")))
        , sizeLabel(new FileLabel(card, QStringLiteral("FileSizeLabel")))
    {
        head->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        // Layouts let the check box's own margin reach over theirs, so that the box isn't too close to the
        // edge.
        headLayout->setContentsMargins(Scaling::dpiScaledMargins(6, 4, 4, 0));
        headLayout->setSpacing(0);
        headLayout->addStretch(1);

        auto* const texts = new QVBoxLayout;
        texts->setContentsMargins(0, 0, 0, 0);
        texts->setSpacing(scaled(4));
        texts->addWidget(name);
        texts->addWidget(sizeLabel);
        body->setContentsMargins(Scaling::dpiScaledMargins(16, 0, 16, RoomBelow));
        body->setSpacing(scaled(16));
        body->addWidget(icon, 0, Qt::AlignHCenter);
        body->addLayout(texts);
        icon->setAttribute(Qt::WA_TransparentForMouseEvents);
        icon->setIconSize(QSize(scaled(60), scaled(60)));

        layout->setContentsMargins(card->shadowMargins());
        layout->setSpacing(scaled(4));
        layout->addWidget(head);
        layout->addLayout(body);
        name->hide();
        sizeLabel->hide();
        icon->hide();
    }

    QVBoxLayout* const layout;
    QWidget* const head;
    QHBoxLayout* const headLayout;
    QVBoxLayout* const body;
    NuvoIconWidget* const icon;
    FileLabel* const name;
    FileLabel* const sizeLabel;
    NuvoCheckBox* checkBox = nullptr;
    NuvoButton* extButton = nullptr;
    double size = 0;
    FileSizeUnit unit = FSU_Auto;
    Qt::TextElideMode elideMode = Qt::ElideNone;
    bool hasCheckBox = true;
    bool hasExtButton = true;
};

NuvoFileCard::NuvoFileCard(QWidget* parent)
    : NuvoCard(CT_File, parent)
    , d(std::make_unique<Private>(this))
{
    NuvoFileCard::onThemeClassChanged();
    connect(d->name->getThemeSupports(), &NuvoThemeSupports::fontScalingFactorChanged, this,
            &NuvoFileCard::fitName);
}

NuvoFileCard::NuvoFileCard(const QString& fileName, QWidget* parent)
    : NuvoFileCard(parent)
{
    setFileName(fileName);
}

NuvoFileCard::~NuvoFileCard() = default;

QBoxLayout* NuvoFileCard::ensureMainLayout()
{
    return d->layout;
}

void NuvoFileCard::onThemeClassChanged()
{
    d->name->follow(this);
    d->sizeLabel->follow(this);
    d->layout->setContentsMargins(shadowMargins());
    fitName();
}

// File.

QString NuvoFileCard::fileName() const
{
    return d->name->text();
}

void NuvoFileCard::setFileName(const QString& name)
{
    d->name->setText(name);
    d->name->setVisible(!name.isEmpty());
    setAccessibleName(name);
    fitName();
}

// Shows the name in one or two lines. The second line takes its height from the space below, so that all
// cards have the same height.
void NuvoFileCard::fitName()
{
    const bool mayWrap = d->elideMode == Qt::ElideNone;
    d->name->setWordWrap(mayWrap);
    d->name->setMultiLinesTextAutoElide(mayWrap);
    const QMargins around = shadowMargins() + d->body->contentsMargins();
    const int room = width() - around.left() - around.right();
    const int line = d->name->fontMetrics().height() + 1; // some fonts need another pixel
    const bool isLong = mayWrap && d->name->fontMetrics().horizontalAdvance(fileName()) > room;
    const int secondLine = isLong ? d->name->actualLineHeight() : 0;
    d->name->setFixedHeight(line + secondLine);
    d->body->setContentsMargins(Scaling::dpiScaledMargins(16, 0, 16, 0) +
                                QMargins(0, 0, 0, qMax(0, scaled(RoomBelow) - secondLine)));
}

void NuvoFileCard::resizeEvent(QResizeEvent* event)
{
    NuvoCard::resizeEvent(event);
    fitName();
}

QIcon NuvoFileCard::fileIcon() const
{
    return d->icon->icon();
}

void NuvoFileCard::setFileIcon(const QIcon& icon)
{
    d->icon->setIcon(icon);
    d->icon->setVisible(!icon.isNull());
    d->icon->update();
}

double NuvoFileCard::fileSize() const
{
    return d->size;
}

void NuvoFileCard::setFileSize(double size)
{
    if (qFuzzyCompare(size, d->size))
        return;
    d->size = size;
    updateSizeText();
}

NuvoFileCard::FileSizeUnit NuvoFileCard::fileSizeUnit() const
{
    return d->unit;
}

void NuvoFileCard::setFileSizeUnit(FileSizeUnit unit)
{
    if (unit == d->unit)
        return;
    d->unit = unit;
    updateSizeText();
}

void NuvoFileCard::updateSizeText()
{
    d->sizeLabel->setText(sizeText(d->size, d->unit));
    d->sizeLabel->show();
}

Qt::TextElideMode NuvoFileCard::fileNameElideMode() const
{
    return d->elideMode;
}

void NuvoFileCard::setFileNameElideMode(Qt::TextElideMode mode)
{
    d->elideMode = mode;
    d->name->elideMode = mode == Qt::ElideNone ? Qt::ElideRight : mode;
    fitName();
    d->name->update();
}

// Row above the icon. Its parts are created when the card is first shown or when they are first needed.

void NuvoFileCard::ensureCheckBox()
{
    if (d->checkBox || !d->hasCheckBox)
        return;
    d->checkBox = new NuvoCheckBox(d->head, NuvoThemeSupports::ST_Small);
    d->checkBox->setSizePolicy(QSizePolicy::Fixed, d->checkBox->sizePolicy().verticalPolicy());
    d->checkBox->setAccessibleName(tr("Select"));
    d->headLayout->insertWidget(0, d->checkBox, 0, Qt::AlignLeft | Qt::AlignVCenter);
    orderFocusAsLaidOut(d->head);
    connect(d->checkBox, &NuvoCheckBox::toggled, this, [this](bool checked) {
        update();
        Q_EMIT toggled(checked);
    });
}

void NuvoFileCard::ensureExtButton()
{
    if (d->extButton || !d->hasExtButton)
        return;
    d->extButton = new NuvoButton(d->head, NuvoThemeSupports::ST_Small);
    d->extButton->applyThemeClass(QStringLiteral("NuvoButton_Status"));
    d->extButton->setSizePolicy(QSizePolicy::Fixed, d->extButton->sizePolicy().verticalPolicy());
    d->extButton->setIcon(
        KDrawHelper::loadIcon("location_path_more", d->extButton, KDrawHelper::IconDimensionSmall));
    d->extButton->setAccessibleName(tr("More"));
    d->headLayout->addWidget(d->extButton, 0, Qt::AlignLeft | Qt::AlignVCenter);
    orderFocusAsLaidOut(d->head);
    connect(d->extButton, &NuvoButton::pressed, this, &NuvoFileCard::extButtonPressed);
    connect(d->extButton, &NuvoButton::released, this, &NuvoFileCard::extButtonReleased);
    connect(d->extButton, &NuvoButton::clicked, this, &NuvoFileCard::extButtonClicked);
}

void NuvoFileCard::showEvent(QShowEvent* event)
{
    ensureCheckBox();
    ensureExtButton();
    NuvoCard::showEvent(event);
}

bool NuvoFileCard::isChecked() const
{
    return d->checkBox && d->checkBox->isChecked();
}

void NuvoFileCard::setChecked(bool checked)
{
    ensureCheckBox();
    if (d->checkBox)
        d->checkBox->setChecked(checked);
}

void NuvoFileCard::toggle()
{
    setChecked(!isChecked());
}

bool NuvoFileCard::isCheckBoxVisible() const
{
    return d->hasCheckBox;
}

void NuvoFileCard::setCheckBoxVisible(bool visible)
{
    d->hasCheckBox = visible;
    ensureCheckBox();
    if (d->checkBox)
        d->checkBox->setVisible(visible);
}

bool NuvoFileCard::isExtButtonVisible() const
{
    return d->hasExtButton;
}

void NuvoFileCard::setExtButtonVisible(bool visible)
{
    d->hasExtButton = visible;
    ensureExtButton();
    if (d->extButton)
        d->extButton->setVisible(visible);
}

QIcon NuvoFileCard::extButtonIcon() const
{
    return d->extButton ? d->extButton->icon() : QIcon();
}

void NuvoFileCard::setExtButtonIcon(const QIcon& icon)
{
    if (!icon.isNull())
        ensureExtButton();
    if (d->extButton)
        d->extButton->setIcon(icon);
}

void NuvoFileCard::initStyleOption(KStyleOptionLiteWidget& option) const
{
    NuvoCard::initStyleOption(option);
    option.state.setFlag(QStyle::State_Selected, isChecked());
}

#include "moc_NuvoFileCard.cpp"
