#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

// An installed copy of a plug-in. Knows its folder, checks whether it may be loaded and can mark it as
// unusable. Owned by the plug-in; use from one thread at a time.
class CORVANE_EXPORT KPluginStorage
{
public:
    // `attribute` is the plug-in's record in the plug-in list.
    explicit KPluginStorage(const Attribute& attribute);
    virtual ~KPluginStorage();
    Q_DISABLE_COPY(KPluginStorage)

    // Returns the plug-in's record in the plug-in list.
    virtual const Attribute& attribute() const { return m_attr; }

    virtual const QString& localPath() = 0;
    virtual QString resourcePath() = 0;
    // Returns the folder that the listed version is unpacked to, or an empty string if the plug-in's name or
    // version isn't valid in a path.
    virtual const QString& workingPath() = 0;

    virtual bool isValid() = 0;
    virtual bool isAbandoned() = 0;
    // Returns whether the listed version is missing or modified, even if another copy is used instead.
    virtual bool isInvalid() = 0;

    // Marks the copy as unusable. It is never loaded again.
    virtual void abandon() = 0;
    // Deletes the content of the folder, except the record. Returns false if a file couldn't be deleted.
    virtual bool clear() = 0;
    // Discards the results of the last check, so that the next call checks the disk again.
    virtual void reset() = 0;
    // Returns the address that the copy was downloaded from, if it differs from the listed address.
    virtual QString lastUrl() = 0;

protected:
    Attribute m_attr;
};
