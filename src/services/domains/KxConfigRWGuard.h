#pragma once

#include <QString>

#include <memory>

class IKProcessLockInstance;

// Lets one program at a time write a file.
class KxConfigRWGuard
{
public:
    virtual ~KxConfigRWGuard();

    virtual bool lock() = 0;
    virtual bool tryLock(int milliseconds) = 0;
    virtual bool tryLock() = 0;
    virtual void unlock() = 0;
    // False when nobody can have it.
    virtual bool isValid() const = 0;
};

// By a name that all programs of the user share; given up with the object.
class KxConfigRWGuardWin : public KxConfigRWGuard
{
public:
    explicit KxConfigRWGuardWin(const QString& name);
    ~KxConfigRWGuardWin() override;

    bool lock() override;
    bool tryLock(int milliseconds) override;
    bool tryLock() override;
    void unlock() override;
    bool isValid() const override;

private:
    const std::unique_ptr<IKProcessLockInstance> m_lock;
};
