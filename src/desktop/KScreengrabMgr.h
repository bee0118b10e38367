#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QSharedPointer>
#include <QVariant>

class QLibrary;
class QWidget;

namespace KscrnGrabHelper {

// The add-on's dialogs, as numbered by the add-on.
enum DlgType : qint32 { DlgType_Plain = 0 };

// The arguments for the add-on. The order of the members may not change.
struct ScrnGrabArgs_tag
{
    DlgType type = DlgType_Plain;
    QWidget* parent = nullptr;
    QMap<QString, QVariant> parameters;
    QObject* receiver = nullptr;
};

} // namespace KscrnGrabHelper

// Lets the user take a screenshot with an add-on. GUI thread only.
class CORVANE_EXPORT KScreengrabMgr
{
public:
    static KScreengrabMgr& instance();

    // Starts a screenshot. Returns 1 if the image is on the clipboard, or -1 if the add-on isn't available.
    int trigger(KscrnGrabHelper::DlgType type, QWidget* parent, QMap<QString, QVariant> parameters,
                QObject* receiver);
    // Returns whether the add-on is available and supports the ability, whose numbers the add-on defines.
    bool queryAbility(int ability);

private:
    KScreengrabMgr() = default;
    bool loadLibrary();

    QSharedPointer<QLibrary> m_library;
};
