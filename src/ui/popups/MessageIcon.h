#pragma once

#include "ui/icons/KDrawHelperIcon.h"

class QWidget;

// What a message is about. Toasts and message bars number their icons alike.
enum class MessageIcon { None, Information, Warning, Error, Question, Success, Waiting };

// The skin's icon; without a theme class the style's.
QIcon messageIcon(MessageIcon kind, const QWidget* widget, const QString& themeClass,
                  KDrawHelper::IconDimension dimension);
