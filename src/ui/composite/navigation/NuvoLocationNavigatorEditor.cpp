#include "ui/composite/navigation/NuvoLocationNavigatorEditor.h"

#include "ui/composite/navigation/DirectedButton.h"
#include "ui/composite/navigation/NuvoLocNavigationEditor.h"
#include "ui/composite/navigation/NuvoLocationNavigator.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDir>
#include <QHBoxLayout>
#include <QPointer>
#include <QStackedWidget>

class NuvoLocationNavigatorEditor::Private
{
public:
    QStackedWidget* stack = nullptr;
    NuvoLocationNavigator* navigator = nullptr;
    NuvoLocNavigationEditor* editor = nullptr;
    QWidget* frontButtons = nullptr;
    bool areFrontButtonsVisible = true;
};

NuvoLocationNavigatorEditor::NuvoLocationNavigatorEditor(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    d->frontButtons = new QWidget(this);
    auto* const buttons = new QHBoxLayout(d->frontButtons);
    buttons->setContentsMargins(0, 0, 0, 0);
    buttons->setSpacing(0);
    using Self = NuvoLocationNavigatorEditor;
    const struct
    {
        const char* icon;
        double rotation;
        QString name;
        void (Self::*signal)();
    } ways[] = {
        {"dialogbox_stroke_previous", 0, tr("Back"), &Self::sigReturnToPrevLocation},
        {"dialogbox_stroke_nextpage", 0, tr("Forward"), &Self::sigForwardToNextLocation},
        {"dialogbox_stroke_nextpage", -90, tr("Up"), &Self::sigGoToParentLocation},
    };
    for (const auto& way : ways) {
        auto* const button = new DirectedButton(d->frontButtons, NuvoThemeSupports::ST_Large);
        button->applyThemeClass(QStringLiteral("NuvoButton_Status"));
        button->setIcon(KDrawHelper::loadIcon(way.icon, this));
        button->setIconRotation(way.rotation);
        button->setFixedSize(scaled(32), scaled(32));
        button->setAccessibleName(way.name);
        button->setToolTip(way.name);
        connect(button, &NuvoButton::clicked, this, way.signal);
        buttons->addWidget(button);
    }

    d->stack = new QStackedWidget(this);
    d->stack->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    d->navigator = new NuvoLocationNavigator(d->stack);
    d->editor = new NuvoLocNavigationEditor(d->stack);
    d->editor->setAccessibleName(tr("Path"));
    d->stack->addWidget(d->navigator);
    d->stack->addWidget(d->editor);
    connect(d->navigator, &NuvoLocationNavigator::sigNavigationRequested, this, &Self::sigGoToLocation);
    connect(d->navigator, &NuvoLocationNavigator::sigFullEditRequested, this,
            &Self::onLocNavigatorEditorRequested);
    connect(d->editor, &NuvoLineEditor::returnPressed, this, &Self::onLocNavigatorEditorJumpRequested);
    connect(d->editor, &NuvoLocNavigationEditor::closeRequested, this,
            &Self::onLocNavigatorEditorCloseRequested);

    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(6));
    layout->addWidget(d->frontButtons);
    layout->addWidget(d->stack, 1);
}

// The field still loses the focus after this.
NuvoLocationNavigatorEditor::~NuvoLocationNavigatorEditor()
{
    d->editor->disconnect(this);
}

NuvoLocationNavigator* NuvoLocationNavigatorEditor::navigator() const
{
    return d->navigator;
}

NuvoLocNavigationEditor* NuvoLocationNavigatorEditor::lineEditor() const
{
    return d->editor;
}

bool NuvoLocationNavigatorEditor::frontBtnWidgetVisible() const
{
    return d->areFrontButtonsVisible;
}

void NuvoLocationNavigatorEditor::setFrontBtnWidgetVisible(bool visible)
{
    d->areFrontButtonsVisible = visible;
    d->frontButtons->setVisible(visible);
}

void NuvoLocationNavigatorEditor::onLocNavigatorEditorRequested()
{
    d->editor->setPath(d->navigator->currentPath());
    d->stack->setCurrentWidget(d->editor);
    d->editor->setFocus(Qt::OtherFocusReason);
    d->editor->selectAll();
}

void NuvoLocationNavigatorEditor::onLocNavigatorEditorCloseRequested()
{
    d->stack->setCurrentWidget(d->navigator);
}

void NuvoLocationNavigatorEditor::onLocNavigatorEditorJumpRequested()
{
    const bool isChanged = d->editor->isPathChanged();
    const QString path = QDir::toNativeSeparators(d->editor->text());
    onLocNavigatorEditorCloseRequested();
    if (isChanged)
        Q_EMIT sigGoToLocation(path, QString());
}

#include "moc_NuvoLocationNavigatorEditor.cpp"
