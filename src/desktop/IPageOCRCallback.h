#pragma once

#include <QtGlobal>

// Lets an add-on check whether the user has cancelled text recognition.
class ICheckAbort
{
public:
    virtual bool checkAbort(bool& isAborted) = 0;

protected:
    ~ICheckAbort() = default;
};

// Receives the text that an add-on has recognised in an image.
class IPageOCRCallback : public ICheckAbort
{
public:
    // Called with the recognised text in UTF-16. `length` is the number of code units. If it is called more
    // than once, the last text is used.
    virtual void onPageText(int length, const ushort* text) = 0;

protected:
    ~IPageOCRCallback() = default;
};

// A function of the add-on "ktoast". Recognises the text of an image with 4 bytes per pixel.
extern "C" Q_DECL_EXPORT void runPageOcr(const uchar* pixels, int width, int height, int bytesPerPixel,
                                         IPageOCRCallback* callback);
