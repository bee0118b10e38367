#include "filedialog/panes/KSwitchButton.h"

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

KSwitchButton::KSwitchButton(QWidget* parent)
    : NuvoSegmentedController(parent)
{
    setSizeType(NuvoThemeSupports::ST_Small);
}

bool KSwitchButton::addItem(const QString& text)
{
    return addButton(text) != nullptr;
}

void KSwitchButton::onButtonItemClicked()
{
    const int earlier = currentIndex();
    NuvoSegmentedController::onButtonItemClicked();
    if (currentIndex() != earlier)
        Q_EMIT switched(currentIndex());
}

#include "moc_KSwitchButton.cpp"
