#pragma once

class c_RuMnDesignObject;
class QWidget;

// Lets the user choose a design object of the workspace. Gives the dialog's result; the object is null unless
// that is QDialog::Accepted. The parent may be null.
int ShowDlgSelectObjekt(QWidget* parent, c_RuMnDesignObject*& object);
