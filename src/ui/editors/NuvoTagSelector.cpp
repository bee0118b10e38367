#include "ui/editors/NuvoTagSelector.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoTagContainer.h"
#include "ui/editors/NuvoTagWidget.h"

#include <QAccessible>
#include <QApplication>
#include <QKeyEvent>
#include <QWheelEvent>

// An editor without a frame and text. The box draws the frame, and the chips draw themselves.
class NuvoTagSelectorEditor : public NuvoLineEditor
{
public:
    explicit NuvoTagSelectorEditor(QWidget* parent)
        : NuvoLineEditor(parent, true, NuvoThemeSupports::ST_Small)
    {
        auto* const container = new NuvoTagContainer(this);
        assignInnerEdit(container);
        container->setContentsMargins(0, 0, 0, 0);
        container->setMaximumHeight(QWIDGETSIZE_MAX);
        setReadOnly(true);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override {}
    void changeEvent(QEvent* /*event*/) override {}
};

class NuvoTagSelectorPopup : public NuvoComboBoxPopup
{
public:
    using NuvoComboBoxPopup::NuvoComboBoxPopup;

protected:
    // When currentIndexChanged() arrives, the item is already the current one.
    void init() override
    {
        NuvoComboBoxPopup::init();
        if (auto* const selector = qobject_cast<NuvoTagSelector*>(comboBox()))
            connect(this, &NuvoComboBoxPopup::itemSelected, selector, &NuvoTagSelector::addCurrentItem);
    }
};

class NuvoTagSelector::Private
{
public:
    static QSize usualHeight(NuvoThemeSupports::SizeType sizeType)
    {
        return QSize(0, scaled(sizeType == NuvoThemeSupports::ST_Small ? 24 : 32));
    }

    // Returns the part of the box that shows the chips, or null if the caller has replaced the editor.
    static NuvoTagContainer* containerOf(const NuvoTagSelector& box)
    {
        return qobject_cast<NuvoTagContainer*>(box.lineEdit());
    }

    TagGenerator generator = [](QWidget* parent) { return new NuvoTagWidget(parent); };
};

NuvoTagSelector::NuvoTagSelector(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoComboBox(parent, sizeType)
    , d(std::make_unique<Private>())
{
    setLineEditor(new NuvoTagSelectorEditor(this));
    connect(d->containerOf(*this), &NuvoTagContainer::clickedBeside, this, [this](const QPoint& releasedAt) {
        if (rect().contains(mapFromGlobal(releasedAt)))
            showPopup();
    });
    setDisplayButtonIcon(false);
    const auto setMargins = [this] {
        KStyleOptionLiteComboBox option;
        getThemeSupports()->assignStyleOptionState(option.state);
        setContentsMargins(sizingStyle(style())->marginsMetric(NuvoStyle::TagSelectorEditor, &option));
    };
    setMargins();
    connect(getThemeSupports(), &NuvoThemeSupports::sizeTypeChanged, this, setMargins);
}

NuvoTagSelector::~NuvoTagSelector() = default;

NuvoTagSelector::TagGenerator NuvoTagSelector::tagGenerator() const
{
    return d->generator;
}

void NuvoTagSelector::setTagGenerator(const TagGenerator& generator)
{
    if (generator)
        d->generator = generator;
}

QSize NuvoTagSelector::sizeHint() const
{
    return NuvoComboBox::sizeHint().expandedTo(d->usualHeight(sizeType()));
}

QSize NuvoTagSelector::minimumSizeHint() const
{
    return NuvoComboBox::minimumSizeHint().expandedTo(d->usualHeight(sizeType()));
}

void NuvoTagSelector::showEvent(QShowEvent* event)
{
    NuvoComboBox::showEvent(event);
    if (lineEditor())
        lineEditor()->setContentsMargins(0, 0, 0, 0);
}

// Opens the list with the keys that would change the current item, which the box doesn't show.
void NuvoTagSelector::keyPressEvent(QKeyEvent* event)
{
    const int key = event->key();
    if (key == Qt::Key_Up || key == Qt::Key_Down || key == Qt::Key_PageUp || key == Qt::Key_PageDown)
        showPopup();
    else
        NuvoComboBox::keyPressEvent(event);
}

// Leaves the wheel to the page.
void NuvoTagSelector::wheelEvent(QWheelEvent* event)
{
    event->ignore();
}

NuvoComboBoxPopup* NuvoTagSelector::newPopup()
{
    return new NuvoTagSelectorPopup(this);
}

void NuvoTagSelector::addCurrentItem()
{
    const int index = currentIndex();
    NuvoTagContainer* const container = d->containerOf(*this);
    if (index < 0 || !container)
        return;
    const QIcon icon = itemIcon(index);
    const QString text = itemText(index);
    if ((icon.isNull() && text.isEmpty()) || container->contains(text))
        return;
    const TagGenerator generator = d->generator;
    NuvoTagWidget* const tag = generator(this);
    if (!tag)
        return;

    tag->setPrefixIcon(icon);
    tag->setText(text);
    tag->setAttribute(Qt::WA_DeleteOnClose);
    tag->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
    const NuvoStyle* const toolkit = sizingStyle(tag->style());
    const KStyleOptionLiteWidget option;
    tag->setContentsMargins(toolkit->marginsMetric(NuvoStyle::TagSelectorTag, &option));
    connect(tag, &NuvoTagWidget::closeButtonClicked, tag, [this, tag] {
        const auto hasFocus = [](const QWidget* widget) {
            return widget == QApplication::focusWidget() || widget->isAncestorOf(QApplication::focusWidget());
        };
        const bool hadFocus = hasFocus(tag);
        tag->close();
        // The next key must not reach another field.
        if (hadFocus && !hasFocus(this))
            setFocus();
    });
    container->add(tag);
    const auto tell = [this] {
        QAccessibleValueChangeEvent event(this, spokenValue());
        QAccessible::updateAccessibility(&event);
    };
    connect(tag, &QObject::destroyed, this, tell, Qt::QueuedConnection);
    tell();
}

QString NuvoTagSelector::spokenValue() const
{
    const NuvoTagContainer* const container = d->containerOf(*this);
    return container ? container->texts().join(", ") : NuvoComboBox::spokenValue();
}

#include "moc_NuvoTagSelector.cpp"
