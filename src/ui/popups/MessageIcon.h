#pragma once

#include "ui/icons/KDrawHelperIcon.h"

class QWidget;

// The icon of a message. Toasts and message bars use the same numbers.
enum class MessageIcon { None, Information, Warning, Error, Question, Success, Waiting };

// Returns the skin's icon, or the style's if themeClass is empty.
QIcon messageIcon(MessageIcon kind, const QWidget* widget, const QString& themeClass,
                  KDrawHelper::IconDimension dimension);
