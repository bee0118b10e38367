#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

class NuvoIconWidget;

// A path of items with arrows between them. The current one is bold. The owner can hide items that don't fit
// and offer them in the menu of an ellipsis item.
class CORVANE_EXPORT NuvoBreadCrumb : public NuvoButtonGroup
{
    Q_OBJECT

public:
    explicit NuvoBreadCrumb(QWidget* parent = nullptr);
    ~NuvoBreadCrumb() override;

    NuvoButtonGroupItem* addEllipsisButton();
    void removeButton(NuvoButtonGroupItem* item) override;

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    NuvoButtonGroupItem* createButton() override;
    NuvoButtonGroupItem* initButton() override;
    void changeEvent(QEvent* event) override;

private:
    NuvoIconWidget* createArrow();
    QIcon arrowIcon() const;
    void removeArrow(QObject* item);
    void updateArrows();

    class Private;
    const std::unique_ptr<Private> d;
};
