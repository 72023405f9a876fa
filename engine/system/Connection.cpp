/*
 * Leads one TCP connection from its list of addresses to its end, with Asio's callbacks. After
 * connecting, one read is always waiting, and writes go out one at a time from a queue. Handlers
 * hold a shared pointer to the connection, so it must be owned by one, and they look at state_
 * first, because they still run after the socket was closed. Ended is final, and at most one of
 * closed and failed is reported.
 */
#include "engine/system/Connection.h"

#include <netinet/tcp.h>

#include <asio/buffer.hpp>
#include <asio/write.hpp>
#include <cmath>

#include "engine/core/Guard.h"
#include "engine/system/Delivery.h"

namespace engine {

using asio::ip::tcp;

namespace {

void apply(const SocketOptions& options, tcp::socket& socket) {
  const auto set = [handle = socket.native_handle()](int level, int name, int value) {
    // The result is ignored: an option that the system refuses keeps its default.
    setsockopt(handle, level, name, &value, sizeof(value));
  };
  set(SOL_SOCKET, SO_KEEPALIVE, options.keepAlive ? 1 : 0);
  set(IPPROTO_TCP, TCP_KEEPIDLE, options.keepAliveIdle);
  set(IPPROTO_TCP, TCP_KEEPINTVL, options.keepAliveInterval);
  set(IPPROTO_TCP, TCP_KEEPCNT, options.keepAliveCount);
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, static_cast<int>(std::lround(options.deliveryTimeout * 1000)));
  set(IPPROTO_TCP, TCP_NODELAY, 1);
}

template <class Event, class... Args>
void report(const Event& event, const Args&... args) {
  guarded([&] { event(args...); });
}

}  // namespace

Connection::Connection(asio::io_context& context, const SocketOptions& options, SocketEvents events)
    : socket_(context), patience_(context), options_(options), events_(std::move(events)) {}

void Connection::connect(std::error_code error, std::vector<tcp::endpoint> addresses) {
  // The connection may have been ended while the lookup was under way. Without an error at least
  // one address must come, as the time is shared out among them.
  if (state_ != State::Connecting) return;
  if (error) return fail(error);
  addresses_ = std::move(addresses);
  deadline_ = Clock::now() + std::chrono::milliseconds(std::lround(options_.connectTimeout * 1000));
  tryAddress();
}

/// A dead address, such as that of a broken IPv6, must not use up the time of the others.
void Connection::tryAddress() {
  std::error_code ignored;
  socket_.close(ignored);
  // The time left is split evenly among the addresses left. With 10 s and three addresses the
  // first gets about 3.3 s; if it fails after 1 s, the second gets 4.5 s.
  const auto left = static_cast<Clock::rep>(addresses_.size() - tried_);
  patience_.expires_after((deadline_ - Clock::now()) / left);
  // Timer and socket both end here, and the first one decides: a success changes the state, and a
  // failure starts the next attempt or ends the connection. The later one then finds another state
  // or number and does nothing.
  const auto done = [self = shared_from_this(), attempt = ++tried_](std::error_code error) {
    if (self->state_ == State::Connecting && self->tried_ == attempt) self->onTried(error);
  };
  patience_.async_wait([done](std::error_code) { done(asio::error::timed_out); });
  socket_.async_connect(addresses_[tried_ - 1], done);
}

void Connection::onTried(std::error_code error) {
  if (error) return tried_ < addresses_.size() ? tryAddress() : fail(error);
  apply(options_, socket_);
  // Set before the report, so that the listener can write at once.
  state_ = State::Connected;
  patience_.cancel();
  read();
  report(events_.connected);
}

bool Connection::write(std::string bytes) {
  if (state_ != State::Connected) return false;
  output_.push_back(std::move(bytes));
  // One element means that no write is under way; otherwise writeNext() goes on by itself. True
  // means queued, not delivered.
  if (output_.size() == 1) writeNext();
  return true;
}

bool Connection::end() {
  const bool wasConnected = std::exchange(state_, State::Ended) == State::Connected;
  std::error_code ignored;
  socket_.close(ignored);
  patience_.cancel();
  return wasConnected;
}

void Connection::close() {
  // Silent when nothing was connected yet or the end has come already.
  if (end()) report(events_.closed);
}

bool Connection::isBusy() {
  return state_ == State::Connecting || (state_ == State::Connected && isDelivering(socket_));
}

void Connection::fail(std::error_code error) {
  end();
  report(events_.failed, error.message());
}

void Connection::read() {
  socket_.async_read_some(asio::buffer(input_),
                          [self = shared_from_this()](std::error_code error, std::size_t size) {
                            if (self->state_ != State::Connected) return;
                            if (error == asio::error::eof) return self->close();
                            if (error) return self->fail(error);
                            // The view points into input_, which the next read overwrites, so the
                            // listener must copy what it keeps.
                            report(self->events_.data, std::string_view(self->input_.data(), size));
                            if (self->state_ == State::Connected) self->read();
                          });
}

void Connection::writeNext() {
  asio::async_write(socket_, asio::buffer(output_.front()),
                    [self = shared_from_this()](std::error_code error, std::size_t) {
                      if (self->state_ != State::Connected) return;
                      if (error) return self->fail(error);
                      // The string stays in the queue until all of it is written, since the buffer
                      // only points to it.
                      self->output_.pop_front();
                      if (!self->output_.empty()) self->writeNext();
                    });
}

}  // namespace engine
