#include "pages/face/pictureimport.h"

#include "page/form.h"
#include "page/texts.h"

pictureimport::pictureimport(QWidget* parent)
    : FrameLessDialog(parent)
{
    ui_.setupUi(GetMainWidget());
    setWindowTitle("K0604_Import");
    finishForm(this);
    SetDefaultButton(3);
    setMinimumWidth(400);
    connect(ui_.pushButton_browse, &QPushButton::clicked, this, &pictureimport::browse);
}

void pictureimport::browse()
{
    const QStringList chosen = chooseOpenFiles(this, {}, {}, "image files(*.jpg *.png *.bmp)");
    if (chosen.isEmpty())
        return;
    files_ = chosen;
    setTextKey(ui_.label_information, QString("{K7016_FileSelectedNumber}(%1)").arg(files_.size()));
}
