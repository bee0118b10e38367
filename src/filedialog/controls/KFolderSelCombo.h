#pragma once

#include "filedialog/DialogPlace.h"
#include "ui/editors/NuvoComboBox.h"

// Where the file dialog is, with the folders that lead there.
class CORVANE_EXPORT KFolderSelCombo : public NuvoComboBox
{
    Q_OBJECT

public:
    explicit KFolderSelCombo(int id, QWidget* parent = nullptr);

    void setPlace(const DialogPlace& place);
    // Stands there while something else than a place is shown.
    void setAlternateText(const QString& text);

Q_SIGNALS:
    // The person goes there.
    void placeChosen(const DialogPlace& place);

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    void add(const DialogPlace& place, const QString& icon, const QString& text);

    QVector<DialogPlace> m_places;
};
