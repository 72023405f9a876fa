#pragma once

#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "ui/slgMapEdite/SlgMapTemplte.h"

/// The templates of the world map while somebody works on them. Places are in a template's own pixels.
class TemplateBook {
 public:
  using Element = SlgMapTemplte::Element;

  /// Throws when the file can't be read.
  TemplateBook();
  /// Where they came from, if something has changed. The old file stays when the new one can't be written.
  bool save();

  const SlgMapTempltes& getTemplates() const { return templates_; }
  /// Null when there is none of this id.
  SlgMapTemplte* find(int id);
  /// Each answers with the id of the new one.
  int add();
  int copy(int id);
  void remove(int id) { templates_.erase(id); }

 private:
  int addAs(SlgMapTemplte made);

  std::string path_;
  std::string saved_;
  SlgMapTempltes templates_;
};

/// The keys of the tiles that it stands on and covers, as far as the template reaches.
std::vector<int> footprintOf(const SlgMapTemplte::Element& element);
void setBlocked(SlgMapTemplte& in, const std::vector<int>& tiles, bool isBlocked);

/// Puts a new one there, which blocks nothing before it has been moved. Null beyond the template's edge.
SlgMapTemplte::Element* addElement(SlgMapTemplte& to, int kind, engine::Vec2 place);
SlgMapTemplte::Element* findElement(SlgMapTemplte& in, int guid);
/// It goes to the anchor of the nearest tile and blocks what it covers there.
void dropElement(SlgMapTemplte& in, SlgMapTemplte::Element& element, engine::Vec2 place);
void removeElement(SlgMapTemplte& from, int guid);
