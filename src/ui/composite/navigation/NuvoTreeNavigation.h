#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// A navigation whose items can have another navigation below them. Several items can be selected: each click
// selects one or deselects it.
class CORVANE_EXPORT NuvoTreeNavigation : public NuvoButtonGroup
{
    Q_OBJECT

public:
    // `level` is the level of the outermost items, usually 0.
    explicit NuvoTreeNavigation(QWidget* parent = nullptr, int level = 0);
    ~NuvoTreeNavigation() override;

    int level() const;
    QSize sizeHint() const override;

Q_SIGNALS:
    // Emitted when an item is expanded. `index` is the item's position in this navigation.
    void expanded(int level, int index);
    void collapsed(int level, int index);

protected:
    NuvoButtonGroupItem* createButton() override;

private:
    const int m_level;
};
