// Draws the game's pictures from their descriptions and packs them into sheets.
//
//   pack_pictures DESCRIPTION.xml KIT_DIRECTORY OUTPUT_DIRECTORY STAMP [NAME=VALUE...]
//
// A description holds SVG, wrapped in a few elements of its own (README.md in this folder). A sheet
// becomes a ".plist" with the frames' places and a ".png"; pictures outside a sheet become a ".png"
// each. STAMP is the file that the build touches afterwards; STAMP.d tells it which files of the
// kit were drawn from.
#include <cairo.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "Kit.h"

namespace {

// It is added on every side, so neighbouring frames lie at least 4 pixels apart. widen fills the
// nearest pixel on each side, which leaves two between them untouched.
constexpr int kGap = 2;  // free pixels around a frame; its edge is repeated into them

// collect fills in all but x and y, which place sets later. For a picture outside a sheet they
// stay 0, so that draw puts it in the corner of its own surface.
struct Picture {
    std::string path;
    int width = 0, height = 0;
    std::string content;  // SVG
    int x = 0, y = 0;     // in the sheet
};

// main sets this and own before anything is drawn. Both refer to objects that live in main, which
// must stay there as long as drawing() is called.
Kit* kit = nullptr;  // colours, shapes and definitions that all pictures share
pugi::xml_node own;  // the description, which may hold shapes of its own

// The parser has resolved the entities of the description, and librsvg parses the text again, so
// these letters must be written as entities once more. Attributes are put in double quotes, so a
// single quote can stay.
std::string quoted(const std::string& text) {
    std::string result;
    for (const char letter : text)
        result += letter == '&'   ? "&amp;"
                  : letter == '<' ? "&lt;"
                  : letter == '"' ? "&quot;"
                                  : std::string(1, letter);
    return result;
}

// Runs `each` once for every turn of a <for>: each attribute is a name with its values in a row.
template <class Each>
void repeat(const pugi::xml_node& node, const Names& names, const Each& each) {
    std::map<std::string, std::vector<std::string>> lists;
    size_t turns = 0;
    for (const pugi::xml_attribute& attribute : node.attributes()) {
        // Names are filled in before the text is split, so one name can supply a whole list of
        // values.
        lists[attribute.name()] = words(filled(attribute.value(), names));
        turns = std::max(turns, lists[attribute.name()].size());
    }
    for (size_t turn = 0; turn < turns; ++turn) {
        // Each turn starts from a fresh copy, so nothing that one turn sets reaches the next or
        // the caller.
        Names now = names;
        for (const auto& [name, values] : lists) {
            // turns is the length of the longest list, so a shorter one is caught here before
            // values[turn] could reach past its end. Lists of 3 and 2 values fail; without
            // attributes there are no turns at all.
            if (values.size() != turns) fail("<for " + name + "=...> has another number of values");
            now[name] = values[turn];
            // Within a value, a space is written as a hard one.
            for (size_t at; (at = now[name].find("\xc2\xa0")) != std::string::npos;)
                now[name].replace(at, 2, " ");
        }
        each(now);
    }
}

// The SVG of what stands in a node, with shapes of the kit and repetitions written out.
std::string drawing(const pugi::xml_node& parent, const Names& names) {
    std::string svg;
    for (const pugi::xml_node& node : parent.children()) {
        const std::string kind = node.name();
        // Text has no element name. It is filled first and quoted afterwards, so that marks within
        // a value are escaped too.
        if (kind.empty()) {
            svg += quoted(filled(node.value(), names));
        } else if (kind == "for") {
            repeat(node, names, [&](const Names& now) { svg += drawing(node, now); });
        } else if (kind == "draw") {
            const std::string name = filled(node.attribute("shape").value(), names);
            // The description's own shape hides one of the same name in the kit. The kit is asked
            // only when there is none, because asking records its file as used.
            pugi::xml_node shape = own.find_child_by_attribute("shape", "name", name.c_str());
            if (!shape) shape = kit->shape(name);
            // The shape sees the caller's names, then its own attributes as defaults, then those
            // of the <draw>, each overwriting the one before. With size="10" on the shape and
            // size="{w/2}" on the <draw>, a w of 64 makes size 32. Both are filled with the
            // caller's names, so they can't refer to each other. Only "place" is no name: it
            // becomes the transform.
            Names now = names;
            for (const pugi::xml_attribute& attribute : shape.attributes())
                now[attribute.name()] = filled(attribute.value(), names);
            std::string place;
            for (const pugi::xml_attribute& attribute : node.attributes()) {
                const std::string value = filled(attribute.value(), names);
                if (std::string(attribute.name()) == "place")
                    place = value;
                else
                    now[attribute.name()] = value;
            }
            svg += "<g transform='" + place + "'>" + drawing(shape, now) + "</g>";
        } else {
            svg += "<" + kind;
            for (const pugi::xml_attribute& attribute : node.attributes())
                svg += std::string(" ") + attribute.name() + "=\"" +
                       quoted(filled(attribute.value(), names)) + "\"";
            svg += ">" + drawing(node, names) + "</" + kind + ">";
        }
    }
    return svg;
}

void collect(const pugi::xml_node& parent, const std::string& folder, const Names& names,
             std::vector<Picture>& pictures) {
    for (const pugi::xml_node& node : parent.children()) {
        const std::string kind = node.name();
        if (kind == "folder") {
            collect(node, filled(node.attribute("name").value(), names) + "/", names, pictures);
        } else if (kind == "for") {
            // The turns append to the same vector, so pictures keep the order of the description,
            // with repetitions written out in their place.
            repeat(node, names, [&](const Names& now) { collect(node, folder, now, pictures); });
        } else if (kind == "picture") {
            Picture picture;
            picture.path = folder + filled(node.attribute("name").value(), names);
            // A frame's name is the game's; a few end as pictures of another kind do.
            if (!picture.path.ends_with(".jpg")) picture.path += ".png";
            const std::vector<std::string> size =
                words(filled(node.attribute("size").value(), names));
            // Anything but two words leaves both sizes at 0, which the check below refuses. The
            // sums are worked out before the split, so blanks within braces do no harm.
            if (size.size() == 2) {
                picture.width = std::atoi(size[0].c_str());
                picture.height = std::atoi(size[1].c_str());
            }
            if (picture.width < 1 || picture.height < 1) fail(picture.path + " has no size");
            // The content can measure itself by its frame: with a size of "64 32", {w/2} is 32 and
            // {h/2} is 16. These replace names w and h from outside.
            Names now = names;
            now["w"] = std::to_string(picture.width);
            now["h"] = std::to_string(picture.height);
            picture.content = drawing(node, now);
            pictures.push_back(std::move(picture));
        } else if (!kind.empty()) {
            fail("<" + kind + "> is unknown here");
        }
    }
}

// Puts each picture, the tallest first, as low as it fits on what lies there already. Gives the
// height used.
int place(const std::vector<Picture*>& pictures, int width) {
    // For each column of pixels, the first row that is still free below all pictures placed so
    // far.
    std::vector<int> heights(static_cast<size_t>(width), 0);
    int used = 0;
    for (Picture* picture : pictures) {
        const int w = picture->width + 2 * kGap, h = picture->height + 2 * kGap;
        int bestX = 0, bestY = INT_MAX;
        for (int x = 0; x + w <= width; x += kGap) {
            int y = 0;
            // A picture rests on the highest column under it. The search stops once y reaches
            // bestY, since this x can't win any more; equal places go to the leftmost.
            for (int i = x; i < x + w && y < bestY; ++i) y = std::max(y, heights[size_t(i)]);
            if (y < bestY) bestX = x, bestY = y;
        }
        // Gaps left beneath the picture are lost, as its columns now count as full down to its
        // end. In a width of 20, a picture of 6 by 10 fills columns 0 to 9 up to 14; one of 6 by 4
        // then finds row 0 free at x = 10 and gets x = 12, y = 2.
        std::fill_n(heights.begin() + bestX, w, bestY + h);
        picture->x = bestX + kGap, picture->y = bestY + kGap;
        used = std::max(used, bestY + h);
    }
    return used;
}

// The caller owns the surface that is returned; write() releases it.
cairo_surface_t* draw(const std::vector<const Picture*>& pictures, const std::string& definitions,
                      int width, int height, const std::string& name) {
    std::ostringstream svg;
    svg << "<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' "
        << "width='" << width << "' height='" << height << "'>" << definitions;
    // Each picture is an <svg> of its own, which moves its origin to the frame and by default
    // clips what reaches beyond it. The definitions stand once, before all pictures that refer to
    // them.
    for (const Picture* picture : pictures)
        svg << "<svg x='" << picture->x << "' y='" << picture->y << "' width='" << picture->width
            << "' height='" << picture->height << "'>" << picture->content << "</svg>\n";
    svg << "</svg>";
    const std::string text = svg.str();

    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()),
                                                   text.size(), &error);
    if (!handle) fail(name + ": " + error->message);
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* context = cairo_create(surface);
    // The same size as the document, so one unit of the SVG is one pixel.
    const RsvgRectangle all{0, 0, static_cast<double>(width), static_cast<double>(height)};
    if (!rsvg_handle_render_document(handle, context, &all, &error))
        fail(name + ": " + error->message);
    cairo_destroy(context);
    g_object_unref(handle);
    // cairo must finish its drawing before widen() touches the pixels directly.
    cairo_surface_flush(surface);
    return surface;
}

// Repeats a frame's edge around it, so that a stretched frame has no seam.
void widen(cairo_surface_t* surface, const Picture& picture) {
    unsigned char* data = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    // The stride counts bytes and may be more than the width needs, so the row is added before the
    // cast to pixels of 4 bytes.
    auto pixel = [&](int x, int y) { return reinterpret_cast<uint32_t*>(data + y * stride) + x; };
    for (int y = picture.y - 1; y <= picture.y + picture.height; ++y)
        for (int x = picture.x - 1; x <= picture.x + picture.width; ++x) {
            // The nearest pixel within the frame: for x = 2 and a width of 6, column 1 takes from
            // 2 and column 8 from 7. Corners take the frame's corner pixel.
            const int nearX = std::clamp(x, picture.x, picture.x + picture.width - 1);
            const int nearY = std::clamp(y, picture.y, picture.y + picture.height - 1);
            if (nearX != x || nearY != y) *pixel(x, y) = *pixel(nearX, nearY);
        }
    cairo_surface_mark_dirty(surface);
}

// A path as the build reads it in the list of used files.
std::string escaped(const std::string& path) {
    std::string result;
    for (const char letter : path) result += letter == ' ' ? "\\ " : std::string(1, letter);
    return result;
}

// Takes over the surface and destroys it, so it must not be used afterwards.
void write(cairo_surface_t* surface, const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
    const cairo_status_t status = cairo_surface_write_to_png(surface, path.c_str());
    if (status != CAIRO_STATUS_SUCCESS) fail(path.string() + ": " + cairo_status_to_string(status));
    cairo_surface_destroy(surface);
}

void packSheet(const std::string& name, std::vector<Picture>& pictures,
               const std::string& definitions, const std::filesystem::path& output) {
    // These point into pictures, which therefore must not grow from here on. place() sets the
    // positions through them, while the list keeps the order of the description.
    std::vector<Picture*> sorted;
    double area = 0;
    int widest = 0;
    for (Picture& picture : pictures) {
        sorted.push_back(&picture);
        area += (picture.width + 2.0 * kGap) * (picture.height + 2.0 * kGap);
        widest = std::max(widest, picture.width + 2 * kGap);
    }
    // Stable, so that pictures of equal height keep their order and the same description gives the
    // same sheet.
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const Picture* a, const Picture* b) { return a->height > b->height; });
    // Of some widths near the square, the one that wastes least.
    int width = 0, height = 0;
    for (int step = 0; step < 12; ++step) {
        // The widths run from the root of the area to 1.66 times that: an area of 10000 tries 100,
        // 106 and so on to 166. None is less than the widest picture needs, as place() demands.
        const int tried = std::max(widest, static_cast<int>(std::sqrt(area) * (1 + 0.06 * step)));
        const int tall = place(sorted, tried);
        if (width == 0 || int64_t{tried} * tall < int64_t{width} * height)
            width = tried, height = tall;
    }
    // Each trial has overwritten the positions, so the chosen width is laid out once more.
    place(sorted, width);
    if (width > 4096 || height > 4096) fail(name + " is larger than a device can hold");

    cairo_surface_t* surface =
        draw({sorted.begin(), sorted.end()}, definitions, width, height, name);
    for (const Picture& picture : pictures) widen(surface, picture);
    write(surface, output / (name + ".png"));

    // write() has just created the directory that this needs.
    std::ofstream plist(output / (name + ".plist"));
    plist << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\"><dict>\n"
          << "<key>frames</key><dict>\n";
    std::set<std::string> seen;
    for (const Picture& picture : pictures) {
        // The path is the key in the dictionary, so it must be unique within the sheet.
        if (!seen.insert(picture.path).second) fail(picture.path + " stands twice in " + name);
        plist << "<key>" << picture.path << "</key><dict>"
              << "<key>x</key><integer>" << picture.x << "</integer>"
              << "<key>y</key><integer>" << picture.y << "</integer>"
              << "<key>width</key><integer>" << picture.width << "</integer>"
              << "<key>height</key><integer>" << picture.height << "</integer></dict>\n";
    }
    plist << "</dict>\n</dict></plist>\n";
    if (!plist.flush()) fail("could not write " + name + ".plist");
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 5)
        fail(
            "usage: pack_pictures DESCRIPTION.xml KIT_DIRECTORY OUTPUT_DIRECTORY STAMP "
            "[NAME=VALUE...]");
    Kit shared(arguments[2]);
    kit = &shared;
    pugi::xml_document document;
    Kit::read(document, arguments[1]);
    own = document.document_element();
    // The kit's colours come first, so that arguments can use or replace them. All must be set
    // before the definitions are drawn.
    Names names = shared.colors();
    for (int i = 5; i < count; ++i) take(names, arguments[i]);
    std::string definitions;
    for (const pugi::xml_node& node : shared.definitions()) definitions += drawing(node, names);
    definitions = "<defs>" + definitions + "</defs>";

    const std::filesystem::path output = arguments[3];
    for (const pugi::xml_node& node : own.children()) {
        const std::string kind = node.name();
        // Shapes give no output themselves; drawing() looks them up when a <draw> names them.
        if (kind == "shape") continue;
        std::vector<Picture> pictures;
        if (kind == "sheet") {
            collect(node, "", names, pictures);
            packSheet(filled(node.attribute("name").value(), names), pictures, definitions, output);
        } else if (kind == "files") {
            collect(node, "", names, pictures);
            for (const Picture& picture : pictures)
                write(draw({&picture}, definitions, picture.width, picture.height, picture.path),
                      output / picture.path);
        } else {
            fail("<" + kind + "> is unknown: a description holds <sheet> and <files>");
        }
    }

    std::filesystem::create_directories(std::filesystem::path(arguments[4]).parent_path());
    // This has to follow all drawing, because used() grows with each shape taken from the kit. The
    // line is a make rule: the stamp, a colon, then the files it depends on.
    std::ofstream uses(std::string(arguments[4]) + ".d");
    uses << escaped(arguments[4]) << ":";
    for (const std::string& file : shared.used()) uses << ' ' << escaped(file);
    if (!uses.flush()) fail(std::string("could not write ") + arguments[4] + ".d");
}
