#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

// An installed copy of a plug-in: where it is, whether it may be loaded, and how to give it up. The plug-in
// owns it and asks it from one thread at a time. It is made from the record of the plug-in list.
class CORVANE_EXPORT KPluginStorage
{
public:
    explicit KPluginStorage(const Attribute& attribute);
    virtual ~KPluginStorage();
    Q_DISABLE_COPY(KPluginStorage)

    // The record of the list.
    virtual const Attribute& attribute() const { return m_attr; }

    virtual const QString& localPath() = 0;
    virtual QString resourcePath() = 0;
    // Where the version of the list belongs, and is unpacked to; empty when its name or version can't name a
    // folder.
    virtual const QString& workingPath() = 0;

    virtual bool isValid() = 0;
    virtual bool isAbandoned() = 0;
    // Whether the version of the list isn't there or was touched, whatever copy is used instead.
    virtual bool isInvalid() = 0;

    // Marks the copy for good: it isn't loaded again.
    virtual void abandon() = 0;
    // Deletes what is in the folder, except the record beside it. False when something stayed.
    virtual bool clear() = 0;
    // Looks at the disk again with the next question.
    virtual void reset() = 0;
    // Where the copy came from, if not from the address in the list.
    virtual QString lastUrl() = 0;

protected:
    Attribute m_attr;
};
