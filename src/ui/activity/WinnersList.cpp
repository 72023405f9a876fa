/*
 * Fills the panel's list with one line of rich text per log entry: the configured sentence is the
 * same for the whole list, and the entry supplies the parameters that go into it.
 */
#include "ui/activity/WinnersList.h"

#include "GameClass.h"
#include "config/LanguageConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "util/RichTextUtil.h"
#include "util/component/RecordList.h"

using engine::Widget;

void showWinners(Widget& panel, Widget& model, const ActivityLog& log, int sentence) {
  const auto fill = [sentence](Widget& cell, const std::vector<RichParam>& news) {
    // The cell's text is made wholly from the entry and the sentence, so a cell can be filled
    // again for another entry.
    Game->richTextUtil->createByParams(engine::get<Widget>(cell, "txt"),
                                       {.content = LanguageConfig.content(sentence),
                                        .richtext_type = E_CONTENT_TYPE::FORUM,
                                        .param = news,
                                        .content_seq = {E_CONTENT_TYPE::FORUM}},
                                       {.is_one_line = true, .bIsC2 = true});
  };
  showList<std::vector<RichParam>>(engine::get<engine::ScrollView>(panel, "lv"), model, log, {&panel, fill},
                                   {.hint = &engine::get<Widget>(panel, "txtEmpty")});
}
