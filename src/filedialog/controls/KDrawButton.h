#pragma once

#include "ui/controls/NuvoButton.h"

// A button of the file dialog, named by its number. One kind stands in rows of tools and shows an icon, one
// in forms, one below the list of places.
class CORVANE_EXPORT KDrawButton : public NuvoButton
{
    Q_OBJECT

public:
    static KDrawButton* createImageButton(int id, const QString& icon, const QString& text);
    static KDrawButton* createFormButton(int id, const QString& text);
    static KDrawButton* createPlaceButton(int id, const QString& icon, const QString& text, int width);

    // Shown in place of the first while the second state is on, such as "Restore" for "Maximize".
    void setAlternateImage(const QString& icon, const QString& text);
    void useAlternateImage(bool isUsed);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    KDrawButton(int id, const QString& icon, const QString& text, NuvoThemeSupports::SizeType size);
    void describe(const QString& icon, const QString& text);

    QString m_icon;
    QString m_text;
    QString m_alternateIcon;
    QString m_alternateText;
};
