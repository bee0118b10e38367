#pragma once

#include "plugins/instance/KPluginStorage.h"

// The copy of exactly this version among the downloaded plug-ins. With isSetup it is the one that was
// installed with the suite, and with isOnline there are no files at all; neither is ever checked or changed.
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

    // What the last look at the disk has found: whether somebody changed the copy and which file, the record
    // beside it, and whether that names another plug-in.
    virtual bool isModified() const;
    virtual QStringList modifiedFiles() const;
    virtual Attribute localAttribute() const;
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

// Whether another version of the plug-in has ever been installed among the downloaded ones.
CORVANE_EXPORT bool findOtherLocalVersion(const QString& name, const QString& version);
