#pragma once

#include <QLayout>

#include <memory>
#include <vector>

// Lays its items side by side and goes on below where the width ends.
class WrappingRow : public QLayout {
public:
    using QLayout::QLayout;

    void addItem(QLayoutItem* item) override { m_items.emplace_back(item); }
    int count() const override { return static_cast<int>(m_items.size()); }
    QLayoutItem* itemAt(int index) const override;
    QLayoutItem* takeAt(int index) override;

    QSize sizeHint() const override;
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return place({0, 0, width, 0}, false); }
    void setGeometry(const QRect& rectangle) override;

private:
    // The height that the items take in that width; `moves` puts them there.
    int place(const QRect& rectangle, bool moves) const;

    std::vector<std::unique_ptr<QLayoutItem>> m_items;
};
