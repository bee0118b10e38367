#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// A navigation whose items can have a navigation of their own below them. Items aren't exclusive: each click
// chooses one, or gives it up.
class CORVANE_EXPORT NuvoTreeNavigation : public NuvoButtonGroup
{
    Q_OBJECT

public:
    // The outermost level is the owner's choice, usually 0.
    explicit NuvoTreeNavigation(QWidget* parent = nullptr, int level = 0);
    ~NuvoTreeNavigation() override;

    int level() const;
    QSize sizeHint() const override;

Q_SIGNALS:
    // The index of an item in this navigation.
    void expanded(int level, int index);
    void collapsed(int level, int index);

protected:
    NuvoButtonGroupItem* createButton() override;

private:
    const int m_level;
};
