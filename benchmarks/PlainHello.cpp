// Shows the window of examples/hello with Qt alone.

#include <QApplication>
#include <QMessageBox>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    QMessageBox dialog(QMessageBox::Information, "Hello", "This is a program of the suite.",
                       QMessageBox::Ok | QMessageBox::Cancel);
    return dialog.exec() == QMessageBox::Ok ? 0 : 1;
}
