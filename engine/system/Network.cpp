#include "engine/system/Network.h"

#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>

#include <array>
#include <asio/buffer.hpp>
#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/steady_timer.hpp>
#include <asio/write.hpp>
#include <chrono>
#include <cmath>
#include <deque>
#include <thread>
#include <vector>

#include "engine/core/Guard.h"
#include "engine/system/Delivery.h"

namespace engine {

using asio::ip::tcp;

bool isDelivering(tcp::socket& socket) {
  const int handle = socket.native_handle();
  const int atOnce = 1;
  int unconfirmed = 0;
  setsockopt(handle, IPPROTO_TCP, TCP_QUICKACK, &atOnce, sizeof(atOnce));
  return ioctl(handle, SIOCOUTQ, &unconfirmed) == 0 && unconfirmed > 0;
}

namespace {

using Addresses = tcp::resolver::results_type;

void apply(const SocketOptions& options, tcp::socket& socket) {
  const auto set = [handle = socket.native_handle()](int level, int name, int value) {
    setsockopt(handle, level, name, &value, sizeof(value));
  };
  set(SOL_SOCKET, SO_KEEPALIVE, options.keepAlive ? 1 : 0);
  set(IPPROTO_TCP, TCP_KEEPIDLE, options.keepAliveIdle);
  set(IPPROTO_TCP, TCP_KEEPINTVL, options.keepAliveInterval);
  set(IPPROTO_TCP, TCP_KEEPCNT, options.keepAliveCount);
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, static_cast<int>(std::lround(options.deliveryTimeout * 1000)));
  set(IPPROTO_TCP, TCP_NODELAY, 1);
}

/// One connection. What is under way in it keeps it alive; its events end with its `Socket`.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(asio::io_context& context, const SocketOptions& options, SocketEvents events)
      : socket_(context), patience_(context), options_(options), events_(std::move(events)) {}

  /// With what the lookup of the host has found.
  void connect(std::error_code error, const Addresses& found) {
    if (state_ != State::Connecting) return;
    if (error) return fail(error);
    patience_.expires_after(std::chrono::milliseconds(std::lround(options_.connectTimeout * 1000)));
    patience_.async_wait([self = shared_from_this()](std::error_code) {
      if (self->state_ == State::Connecting) self->fail(asio::error::timed_out);
    });
    asio::async_connect(socket_, found, [self = shared_from_this()](std::error_code failure, const auto&) {
      if (self->state_ != State::Connecting) return;
      if (failure) return self->fail(failure);
      apply(self->options_, self->socket_);
      self->state_ = State::Connected;
      self->patience_.cancel();
      self->read();
      self->report(self->events_.connected);
    });
  }

  bool write(std::string bytes) {
    if (state_ != State::Connected) return false;
    output_.push_back(std::move(bytes));
    if (output_.size() == 1) writeNext();
    return true;
  }

  /// Returns whether there was a connection.
  bool end() {
    const bool wasConnected = std::exchange(state_, State::Ended) == State::Connected;
    std::error_code ignored;
    socket_.close(ignored);
    patience_.cancel();
    return wasConnected;
  }

  void close() {
    if (end()) report(events_.closed);
  }

  bool isBusy() {
    return state_ == State::Connecting || (state_ == State::Connected && isDelivering(socket_));
  }

 private:
  enum class State { Connecting, Connected, Ended };

  template <class Event, class... Args>
  void report(const Event& event, const Args&... args) {
    guarded([&] { event(args...); });
  }

  void fail(std::error_code error) {
    end();
    report(events_.failed, error.message());
  }

  void read() {
    socket_.async_read_some(asio::buffer(input_),
                            [self = shared_from_this()](std::error_code error, std::size_t size) {
                              if (self->state_ != State::Connected) return;
                              if (error == asio::error::eof) return self->close();
                              if (error) return self->fail(error);
                              self->report(self->events_.data, std::string_view(self->input_.data(), size));
                              if (self->state_ == State::Connected) self->read();
                            });
  }

  void writeNext() {
    asio::async_write(socket_, asio::buffer(output_.front()),
                      [self = shared_from_this()](std::error_code error, std::size_t) {
                        if (self->state_ != State::Connected) return;
                        if (error) return self->fail(error);
                        self->output_.pop_front();
                        if (!self->output_.empty()) self->writeNext();
                      });
  }

  tcp::socket socket_;
  asio::steady_timer patience_;  // while it connects
  SocketOptions options_;
  SocketEvents events_;
  State state_ = State::Connecting;
  std::array<char, 1U << 16U> input_{};
  std::deque<std::string> output_;
};

class TcpSocket : public Socket {
 public:
  explicit TcpSocket(std::shared_ptr<Connection> connection) : connection_(std::move(connection)) {}
  ~TcpSocket() override { connection_->end(); }
  bool write(std::string bytes) override { return connection_->write(std::move(bytes)); }
  void close() override { connection_->close(); }

 private:
  std::shared_ptr<Connection> connection_;
};

class AsioNetwork : public Network {
 public:
  ~AsioNetwork() override {
    // A lookup can take seconds to end, and its thread is waited for: not by whoever quits.
    if (lookups_ > 0) std::thread([context = std::move(context_)] {}).detach();
  }

  std::unique_ptr<Socket> connect(const std::string& host, int port, const SocketOptions& options,
                                  SocketEvents events) override {
    const auto connection = std::make_shared<Connection>(*context_, options, std::move(events));
    lookUp(host, std::to_string(port), [connection](std::error_code error, const Addresses& found) {
      connection->connect(error, found);
    });
    connections_.push_back(connection);
    return std::make_unique<TcpSocket>(connection);
  }

  void resolve(const std::string& host, Handler<void(const std::string&)> done) override {
    lookUp(host, "", [done](std::error_code error, const Addresses& found) {
      guarded([&] { done(error ? std::string() : found->endpoint().address().to_string()); });
    });
  }

  bool poll() override {
    // A peer that never stops sending must not hold up the frame.
    constexpr int kMostSteps = 256;
    int steps = 0;
    context_->restart();
    while (steps < kMostSteps && context_->poll_one() > 0) ++steps;

    bool isBusy = steps > 0 || lookups_ > 0;
    std::erase_if(connections_, [&isBusy](const auto& weak) {
      const auto connection = weak.lock();
      if (connection) isBusy |= connection->isBusy();
      return !connection;
    });
    return isBusy;
  }

 private:
  template <class Done>
  void lookUp(const std::string& host, const std::string& port, Done done) {
    const auto resolver = std::make_shared<tcp::resolver>(*context_);
    ++lookups_;
    resolver->async_resolve(host, port,
                            [this, resolver, done](std::error_code error, const Addresses& found) {
                              --lookups_;
                              done(error, found);
                            });
  }

  std::shared_ptr<asio::io_context> context_ = std::make_shared<asio::io_context>();
  std::vector<std::weak_ptr<Connection>> connections_;
  int lookups_ = 0;
};

}  // namespace

std::unique_ptr<Network> makeNetwork() { return std::make_unique<AsioNetwork>(); }

}  // namespace engine
