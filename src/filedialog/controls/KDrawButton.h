#pragma once

#include "ui/controls/NuvoButton.h"

// A button of the file dialog. Its object name is its ControlId.
class CORVANE_EXPORT KDrawButton : public NuvoButton
{
    Q_OBJECT

public:
    static KDrawButton* createImageButton(int id, const QString& icon, const QString& text);
    static KDrawButton* createFormButton(int id, const QString& text);
    static KDrawButton* createPlaceButton(int id, const QString& icon, const QString& text, int width);

    // Sets the icon and text for a second state, such as "Restore" for a maximised window.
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
