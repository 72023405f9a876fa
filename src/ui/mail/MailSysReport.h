/*
 * Declares a mail screen that is built from a type and an id and keeps shared handles to its text,
 * list and panel widgets.
 */
#pragma once

#include <cstdint>

#include "ui/common/UIer.h"

namespace engine {
class ListView;
class Text;
}  // namespace engine

// A forward declaration is enough, because the class handles the record only by pointer and by
// reference; code that reads its fields needs the full definition.
struct MailRecord;

/// Shows one mail with its words and what came with it.
class MailSysReport : public UIer {
 public:
  MailSysReport(int type, std::int64_t id);

 private:
  const MailRecord* getMail() const;
  void showMail();
  void showButtons(const MailRecord& mail);
  void openSender();
  void answer();
  void askToDelete();
  void deleteMail();

  int type_;
  std::int64_t id_;
  std::shared_ptr<engine::Text> _txtSubject;
  std::shared_ptr<engine::Text> _txtContent;
  std::shared_ptr<engine::Text> _txtSender;
  std::shared_ptr<engine::ListView> _lvLetter;
  std::shared_ptr<engine::Widget> _panAttach;
  std::shared_ptr<engine::ListView> _lvAttach;
  std::shared_ptr<engine::Widget> _item;
  std::shared_ptr<engine::Widget> _panSystem;
  std::shared_ptr<engine::Widget> _panPlayer;
};
