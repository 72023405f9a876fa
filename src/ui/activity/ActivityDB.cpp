#include "ui/activity/ActivityDB.h"

#include <algorithm>
#include <tuple>

#include "config/ActivityConfig.h"
#include "config/ActivityContentConfig.h"

using engine::Value;

void ActivityDB::setActLst(const Value& records) {
  contents_.clear();
  updateActLst(records);
}

void ActivityDB::updateActLst(const Value& records) {
  for (const Value& record : records.items()) {
    const ActContent now{.content_id = record["content_id"].toInt<int>(),
                         .state = static_cast<ActState::Type>(record["state"].toInt<int>()),
                         .progress = record["progress"].toInt()};
    const auto known = std::ranges::find(contents_, now.content_id, &ActContent::content_id);
    if (known == contents_.end()) {
      contents_.push_back(now);
    } else {
      *known = now;
    }
  }
}

std::vector<ActContent> ActivityDB::getActData(int activity) const {
  std::vector<ActContent> contents;
  const auto* row = ActivityConfig.find(activity);
  if (!row) return contents;
  std::ranges::copy_if(contents_, std::back_inserter(contents), [row](const ActContent& content) {
    return std::ranges::count(row->content, content.content_id) > 0;
  });
  const auto place = [](const ActContent& content) {
    const int rank = content.state == ActState::CanSubmit ? 1
                     : content.state == ActState::Got     ? 2
                     : content.state == ActState::Finish  ? 3
                                                          : 4;
    return std::tuple(rank, ActivityContentConfig.order(content.content_id), content.content_id);
  };
  std::ranges::sort(contents, {}, place);
  return contents;
}

bool ActivityDB::checkActiveContenCanSubmit(int activity) const {
  const auto* row = ActivityConfig.find(activity);
  return row && std::ranges::any_of(contents_, [row](const ActContent& content) {
           return content.state == ActState::CanSubmit &&
                  std::ranges::count(row->content, content.content_id) > 0;
         });
}
