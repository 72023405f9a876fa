#pragma once

#include <array>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/steady_timer.hpp>
#include <chrono>
#include <deque>
#include <memory>
#include <string>
#include <system_error>
#include <vector>

#include "engine/system/Network.h"

namespace engine {

/// One connection of the device's network. What is under way in it keeps it alive.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(asio::io_context& context, const SocketOptions& options, SocketEvents events);

  /// With what the lookup of the host has found: one address after another, until one answers.
  void connect(std::error_code error, std::vector<asio::ip::tcp::endpoint> addresses);
  bool write(std::string bytes);
  /// Ends it without a report. Returns whether there was a connection.
  bool end();
  void close();
  bool isBusy();

 private:
  enum class State { Connecting, Connected, Ended };
  using Clock = std::chrono::steady_clock;

  void tryAddress();
  void onTried(std::error_code error);
  void fail(std::error_code error);
  void read();
  void writeNext();

  asio::ip::tcp::socket socket_;
  std::vector<asio::ip::tcp::endpoint> addresses_;
  std::size_t tried_ = 0;        // how many of them
  Clock::time_point deadline_;   // for all together
  asio::steady_timer patience_;  // for the present one
  SocketOptions options_;
  SocketEvents events_;
  State state_ = State::Connecting;
  std::array<char, 1U << 16U> input_{};
  std::deque<std::string> output_;
};

}  // namespace engine
