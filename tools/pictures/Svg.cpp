/*
 * Builds SVG drawings by joining text. page makes a document of its own, place rewrites a
 * document's outermost tag so that it can nest in another, and fit does both; write and embed make
 * content for a page. Attributes are found by plain search, so drawings must write them as page
 * does, in double quotes and with numbers parted by single spaces.
 */
#include "Svg.h"

#include <fmt/format.h>
#include <glib.h>

#include <memory>

#include "engine/core/Guard.h"
#include "engine/core/Utf8.h"

namespace {

// place drops the tag that holds these, so the outermost page must declare them for all that it
// contains; embed needs xlink.
constexpr const char* kNamespaces =
    R"(xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink")";

/// The numbers of an attribute of the outermost element.
double numberOf(const std::string& drawing, std::string_view attribute, int place = 0) {
  // Starting at the tag skips what stands before it. The leading space in the attribute keeps a
  // search for the width from stopping at a stroke-width.
  std::size_t at = drawing.find(attribute, drawing.find("<svg"));
  if (at == std::string::npos) throw engine::Error(fmt::format("a drawing lacks its {}", attribute));
  at += attribute.size();
  while (place-- > 0) at = drawing.find(' ', at) + 1;
  return std::stod(drawing.substr(at));
}

std::string escape(const std::string& text) {
  const std::unique_ptr<char, void (*)(void*)> escaped(g_markup_escape_text(text.c_str(), -1), g_free);
  return escaped.get();
}

}  // namespace

std::string svg::page(engine::Size size, std::string_view content) {
  return fmt::format("<svg {0} width=\"{1:g}\" height=\"{2:g}\" viewBox=\"0 0 {1:g} {2:g}\">\n{3}</svg>\n",
                     kNamespaces, size.width, size.height, content);
}

// The drawing's point 0 0 lands on `origin`: with a box that starts at -10, an origin of 100 and a
// scale of 2, the left edge lies at 80. The drawing's own closing tag stays and ends the nested
// one.
std::string svg::place(const std::string& drawing, engine::Vec2 origin, double scale) {
  const std::string_view box = " viewBox=\"";
  const double left = numberOf(drawing, box, 0);
  const double top = numberOf(drawing, box, 1);
  const double width = numberOf(drawing, box, 2);
  const double height = numberOf(drawing, box, 3);
  return fmt::format(
             "<svg x=\"{:g}\" y=\"{:g}\" width=\"{:g}\" height=\"{:g}\" viewBox=\"{:g} {:g} {:g} {:g}\">",
             origin.x + left * scale, origin.y + top * scale, width * scale, height * scale, left, top, width,
             height) +
         drawing.substr(drawing.find('>', drawing.find("<svg")) + 1);
}

std::string svg::fit(const std::string& drawing, double side) {
  const double width = numberOf(drawing, " width=\"");
  const double height = numberOf(drawing, " height=\"");
  const double scale = side / std::max(width, height);
  // A drawing of 200 by 100 in a side of 64 is scaled by 0.32 and set at 0 32.
  const engine::Vec2 corner{static_cast<float>((side - width * scale) / 2),
                            static_cast<float>(side - height * scale)};
  const auto edge = static_cast<float>(side);
  return page({edge, edge}, place(drawing, corner, scale));
}

std::string svg::embed(const std::string& png, engine::Vec2 corner, double side) {
  const std::unique_ptr<char, void (*)(void*)> text(
      g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size()), g_free);
  return fmt::format(
      "<image x=\"{0:g}\" y=\"{1:g}\" width=\"{2:g}\" height=\"{2:g}\" "
      "xlink:href=\"data:image/png;base64,{3}\"/>\n",
      corner.x, corner.y, side, text.get());
}

std::string svg::glow(engine::Size size) {
  return page(size,
              "<radialGradient id=\"light\"><stop offset=\".2\" stop-color=\"#FFFDF6\"/>"
              "<stop offset=\"1\" stop-color=\"#FBF4E4\" stop-opacity=\"0\"/></radialGradient>\n"
              "<rect width=\"100%\" height=\"100%\" fill=\"url(#light)\"/>\n");
}

std::string svg::write(const std::string& text, engine::Vec2 middle, const Letters& letters) {
  constexpr double kBaseline = 0.36;  // below the middle of Chinese letters, as a share of their size
  const std::string line = fmt::format(
      "<text x=\"{:g}\" y=\"{:g}\" font-family=\"{}\" font-weight=\"bold\" font-size=\"{:g}\" "
      "text-anchor=\"middle\"",
      middle.x, middle.y + letters.size * kBaseline, letters.font, letters.size);
  // Unescaped, an ampersand or a less-than sign in a name would break the document.
  const std::string end = fmt::format(">{}</text>\n", escape(text));
  std::string result;
  // The rim is the same text with a stroke, painted first. At size 40 the stroke is 6.7 wide, and
  // its outer half shows round the letters.
  if (!letters.rim.empty()) {
    result =
        fmt::format("{0} fill=\"{1}\" stroke=\"{1}\" stroke-width=\"{2:g}\" stroke-linejoin=\"round\"{3}",
                    line, letters.rim, letters.size / 6, end);
  }
  return result + fmt::format("{} fill=\"{}\"{}", line, letters.color, end);
}

double svg::widthOf(const std::string& text, double size) {
  double width = 0;
  for (const std::string_view character : engine::Characters(text)) {
    // An estimate that asks no font: one byte counts 0.62 and a longer character a full letter, so
    // two Latin and two Chinese letters at size 20 take 64.8.
    width += character.size() > 1 ? 1 : 0.62;
  }
  return width * size;
}
