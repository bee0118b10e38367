#pragma once

#include "plugins/instance/KPluginStorage.h"

// The downloaded copy of exactly the listed version of a plug-in. With isSetup, it is the copy that was
// installed with the suite. With isOnline, the plug-in has no files. Nothing is checked or changed in either
// case.
class CORVANE_EXPORT KPluginPoolStorage : public KPluginStorage
{
public:
    KPluginPoolStorage(const Attribute& attribute, bool isSetup, bool isOnline);

    const QString& localPath() override;
    QString resourcePath() override;
    const QString& workingPath() override;
    bool isValid() override;
    bool isAbandoned() override;
    bool isInvalid() override;
    void abandon() override;
    bool clear() override;
    void reset() override;
    QString lastUrl() override;

    // Returns whether the copy had been modified when the disk was last checked.
    virtual bool isModified() const;
    // Returns the modified files that the last check found.
    virtual QStringList modifiedFiles() const;
    // Returns the record beside the copy, as the last check found it.
    virtual Attribute localAttribute() const;
    // Returns whether the record beside the copy names another plug-in.
    bool nameMismatch() const { return m_nameMismatch; }

protected:
    void ensureChecked();

private:
    void check();

    const bool m_setupMode;
    const bool m_online;
    QString m_path;
    QString m_resourcePath;
    Attribute m_localAttr;
    QStringList m_modifiedFiles;
    bool m_checkDone = false;
    bool m_valid = false;
    bool m_modified = false;
    bool m_nameMismatch = false;
};

// Returns whether another version of the plug-in has ever been downloaded.
CORVANE_EXPORT bool findOtherLocalVersion(const QString& name, const QString& version);
