#pragma once

#include "platform/Export.h"

#include <QDialogButtonBox>

#include <memory>

class NuvoButton;

// A button box with the toolkit's standard buttons. In a dialog without a default button, its first accepting
// button becomes the default one.
class CORVANE_EXPORT NuvoDialogButtonBox : public QDialogButtonBox
{
    Q_OBJECT
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(QSize buttonSize READ buttonSize WRITE setButtonSize)

public:
    explicit NuvoDialogButtonBox(QWidget* parent = nullptr);
    ~NuvoDialogButtonBox() override;

    // Adds the buttons to those that exist.
    void setStandardButtons(StandardButtons buttons);
    NuvoButton* button(StandardButton which) const;
    StandardButton standardButton(QAbstractButton* button) const;
    QList<QAbstractButton*> acceptButtons() const;
    void removeButton(NuvoButton* button);
    void clear();

    QSize buttonSize() const;
    void setButtonSize(const QSize& size);
    int spacing() const;
    void setSpacing(int spacing);

protected:
    virtual NuvoButton* createButton();
    bool event(QEvent* event) override;

protected Q_SLOTS:
    void onButtonDefaultStateChanged(bool isDefault);

private:
    void addNuvoButton(StandardButton which);
    void resolveDefaultButton();

    struct Private;
    const std::unique_ptr<Private> d;
};
