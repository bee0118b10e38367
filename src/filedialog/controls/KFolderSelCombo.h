#pragma once

#include "filedialog/DialogPlace.h"
#include "ui/editors/NuvoComboBox.h"

// Shows the file dialog's place, and offers the folders above it.
class CORVANE_EXPORT KFolderSelCombo : public NuvoComboBox
{
    Q_OBJECT

public:
    explicit KFolderSelCombo(int id, QWidget* parent = nullptr);

    void setPlace(const DialogPlace& place);
    // Shows a text instead of a place.
    void setAlternateText(const QString& text);

Q_SIGNALS:
    // Emitted when the user chooses a place.
    void placeChosen(const DialogPlace& place);

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    void add(const DialogPlace& place, const QString& icon, const QString& text);

    QVector<DialogPlace> m_places;
};
