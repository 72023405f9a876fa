#pragma once

#include "ui/common/UIer.h"

namespace engine {
class Button;
class ScrollView;
class Text;
}  // namespace engine

class RadioDecorator;
template <class Record>
class RecordList;
struct MailRecord;

/// The mailbox. It shows the mails of one type at a time.
class MailBox : public UIer {
 public:
  MailBox();

 private:
  void showPage();
  void showMail(engine::Widget& cell, const MailRecord& mail);
  void changeLock(const MailRecord& mail);
  void deletePage();

  std::shared_ptr<engine::Text> _txtCount;
  std::shared_ptr<engine::ScrollView> _scvMails;
  std::shared_ptr<engine::Widget> _mail;
  std::shared_ptr<engine::Text> _txtEmpty;
  std::shared_ptr<engine::Button> _btnDelete;
  std::shared_ptr<engine::Button> _btnTake;
  RadioDecorator* tabs_ = nullptr;
  RecordList<MailRecord>* mails_ = nullptr;  // of the view
};
