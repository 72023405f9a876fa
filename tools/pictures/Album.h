#pragma once

#include <map>
#include <string>

/// A picture that something names.
struct Order {
  std::string look;  // what it shows
  std::string name;  // of what it stands for, for those without a look
  int quality = 0;
};

/// All pictures that the data tables and art/album.csv name, by their paths. The album says what those show
/// whose table has no column for it.
class Album {
 public:
  Album(const std::string& list, const std::string& tableFolder);

  const std::map<std::string, Order>& getOrders() const { return orders_; }

 private:
  void readList(const std::string& path);
  void readTable(const std::string& path);

  std::map<std::string, Order> orders_;
};
