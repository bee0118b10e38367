#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

class NuvoIconWidget;

// A path of crumbs with arrows between them; the current one is bold. Crumbs for which there is no room can
// be hidden and offered in the menu of an ellipsis item, which the owner fills.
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
