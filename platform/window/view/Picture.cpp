/*
 * Keeps a painted canvas between calls and repairs it instead of painting everything. `show` takes
 * the changes from the display list, scrolls what is still good, clears and repaints the outdated
 * places with the older items, and then adds the new items on top. `paint` does each of these
 * steps, with several threads when the items need much work.
 */
#include "platform/window/view/Picture.h"

#include "platform/window/view/Colours.h"

#include <QRegion>

#include <algorithm>
#include <cmath>
#include <thread>

QImage Picture::show(const ViewState& view) {
    const DisplayList::Changes changes = m_drawing.update();
    const QSize size(view.pixelWidth, view.pixelHeight);
    const QRect whole(QPoint(), size);
    const double scale = view.pixelHeight / view.height;
    // Chosen so that the centre of the view falls on the middle of the picture.
    const Placement placement{scale, view.pixelWidth / 2.0 - view.center.x * scale,
                              view.pixelHeight / 2.0 + view.center.y * scale};

    // A view that was moved by whole pixels keeps what it shows.
    const double right = std::round(placement.left - m_placement.left);
    const double down = std::round(placement.top - m_placement.top);
    // The canvas starts with no size and the placement with scale 0, so the first call for a real
    // view paints everything.
    const bool isMove = scale == m_placement.scale &&
                        std::abs(placement.left - m_placement.left - right) < 0.01 &&
                        std::abs(placement.top - m_placement.top - down) < 0.01 &&
                        std::abs(right) < size.width() && std::abs(down) < size.height();
    QRegion outdated = whole;
    if (isMove && size == m_canvas.size() && !changes.everything) {
        // Moves by the rounded way and doesn't take over the new placement, so that new strokes
        // fit the pixels already there. Small remainders can't add up, since each view is compared
        // with this placement.
        m_placement.left += right;
        m_placement.top += down;
        m_canvas.scroll(int(right), int(down));
        // Moved 10 pixels to the right, the old picture leaves a strip 10 pixels wide at the left.
        outdated -= whole.translated(int(right), int(down));
        outdated += m_placement.toPixels(changes.area) & whole;
    } else {
        if (size != m_canvas.size()) m_canvas = Canvas(size);
        m_placement = placement;
    }

    for (const QRect& area : outdated) paint(area, 0, changes.firstNew, true);
    paint(whole, changes.firstNew, m_drawing.items().size(), false);
    return m_canvas.image();
}

void Picture::paint(const QRect& area, std::size_t from, std::size_t to, bool clears) {
    const std::vector<std::uint32_t> items = m_drawing.find(m_placement.toDrawing(area), from, to);
    // Must be done before the threads start: they share the drawing and only read it. The limit is
    // the readable height turned into drawing units.
    m_drawing.addLetters(items, EntityPainter::ReadableText / m_placement.scale);

    // Bands below one another, each painted by a thread of its own when there is much to do.
    constexpr std::size_t WorkForThread = 20'000;
    std::size_t work = 0;
    for (const std::uint32_t number : items) work += m_drawing.items()[number].work;
    // The number of processors may be reported as 0, which becomes 1.
    const int mostBands = std::clamp<int>(std::thread::hardware_concurrency(), 1, 8);
    const int bands = std::clamp<int>(work / WorkForThread, 1, mostBands);
    const auto paintBand = [&](int band) {
        // Each band ends where the next begins, also when the height can't be divided evenly: 100
        // rows in three bands are split at 33 and 66.
        const int top = area.top() + area.height() * band / bands;
        const int end = area.top() + area.height() * (band + 1) / bands;
        Brush brush = m_canvas.brush({area.left(), top, area.width(), end - top});
        if (clears) brush.clear(BackgroundColour);
        EntityPainter(m_drawing, m_placement, brush).paint(items);
    };
    // Declared last, so that it is destroyed first: its threads are joined while the items and the
    // lambda they refer to still exist.
    std::vector<std::jthread> threads;
    for (int band = 1; band < bands; ++band) threads.emplace_back(paintBand, band);
    paintBand(0);
}
