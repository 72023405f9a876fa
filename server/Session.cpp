/*
 * Cuts what a client sends into frames and hands them on, and writes frames back in the order they
 * were sent. One write runs at a time: writing_ belongs to it, and output_ gathers what comes
 * meanwhile. Each handler holds a shared pointer, so the session lives until its last operation
 * ends.
 */
#include "server/Session.h"

#include <asio/buffer.hpp>
#include <asio/write.hpp>

#include "engine/core/Log.h"
#include "engine/system/Delivery.h"
#include "lib/protocol/Protocol.h"

namespace server {

Session::Session(asio::ip::tcp::socket socket, Receive receive)
    : socket_(std::move(socket)), receive_(std::move(receive)) {
  std::error_code ignored;
  socket_.set_option(asio::ip::tcp::no_delay(true), ignored);
}

void Session::read() {
  socket_.async_read_some(asio::buffer(input_),
                          [self = shared_from_this()](std::error_code error, std::size_t size) {
                            if (!error) self->frames_.add({self->input_.data(), size});
                            // Receiving a frame may close the session, so this is asked again
                            // before each one.
                            while (!error && self->isOpen_) {
                              const auto frame = self->frames_.next();
                              if (!frame) return self->read();
                              self->receive_(*self, *frame);
                            }
                            self->close();
                            self->ended();
                          });
}

void Session::send(int command, int sequence, const engine::Value& record) {
  const Frame frame{command, sequence, protocol.encode(protocol.messageOf(command), record)};
  if (frame.payload.size() > Frame::kMaxPayload) {
    engine::printError("cmd %d can't be sent: %d bytes are too many", command, frame.payload.size());
    return;
  }
  write(frame.toBytes());
}

void Session::write(std::string bytes) {
  constexpr std::size_t kMostWaiting = 4U << 20U;
  if (!isOpen_) return;
  output_ += bytes;
  // The limit, 4'194'304 bytes, leaves out what the running write holds.
  if (output_.size() > kMostWaiting) return drop();
  if (writing_.empty()) writeNext();
}

void Session::writeNext() {
  // asio reads from writing_ until the write ends, so it mustn't change before.
  writing_ = std::exchange(output_, {});
  if (writing_.empty()) {
    // close left the socket open for the last write.
    if (!isOpen_) close();
    return;
  }
  asio::async_write(socket_, asio::buffer(writing_),
                    [self = shared_from_this()](std::error_code error, std::size_t) {
                      // Nothing more can go out, so writeNext finds nothing and stops.
                      if (error) self->output_.clear();
                      self->writeNext();
                    });
}

void Session::drop() {
  engine::printRelease("A client is dropped: it doesn't read what it is sent");
  isOpen_ = false;
  output_.clear();
  std::error_code ignored;
  socket_.close(ignored);
}

void Session::close() {
  isOpen_ = false;
  std::error_code ignored;
  // Otherwise writeNext closes it once all is out.
  if (writing_.empty()) socket_.close(ignored);
}

bool Session::isDelivering() { return isOpen_ && engine::isDelivering(socket_); }

}  // namespace server
