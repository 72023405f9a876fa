/*
 * Checks a typed name and reports the first fault found in a line of text, which the next deletion
 * clears.
 */
#include "ui/common/NameField.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "util/common_util/Text.h"

using engine::TextField;

void bindNameField(TextField& field, engine::Text& fault) {
  TextInput::of(field).onEvent({&fault, [&fault](TextField&, TextField::Event event) {
                                  if (event == TextField::Event::Deleted) fault.setString("");
                                }});
}

std::string takeName(const TextField& field, engine::Text& fault, const char* ifEmpty) {
  const std::string& name = field.getString();
  // Empty is asked first, so that it gets its own message. Like the other two, ifEmpty is a key of
  // stringCfgCom and not the words themselves; with null, an empty name would come back without a
  // message.
  const char* const key = name.empty()                        ? ifEmpty
                          : !common_util::isChineseOnly(name) ? "common_only_chinese"
                          : Game->checkIsHadBlock(name)       ? "common_illegal"
                                                              : nullptr;
  if (!key) return name;
  fault.setString(stringCfgCom.content(key));
  return "";
}
