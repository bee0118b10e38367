#pragma once

#include <QtGlobal>

// What the add-on that reads texts in pictures asks and tells while it does.
class ICheckAbort
{
public:
    virtual bool checkAbort(bool& isAborted) = 0;

protected:
    ~ICheckAbort() = default;
};

class IPageOCRCallback : public ICheckAbort
{
public:
    // UTF-16, and how many units of it. The last text counts.
    virtual void onPageText(int length, const ushort* text) = 0;

protected:
    ~IPageOCRCallback() = default;
};
