/*
 * Takes connections on the loopback interface, reads one HTTP request from each and passes it to
 * the handler, together with a function that sends the reply. The server's accept loop starts an
 * exchange for each connection and then waits for the next. An exchange goes from head to body to
 * handler to answer, and nothing but its pending operations and that function keeps it alive. Once
 * the last of them is gone, its socket closes, so a step that fails simply returns.
 */
#include "server/WebServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <asio/buffer.hpp>
#include <asio/read.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <charconv>
#include <chrono>
#include <memory>
#include <sstream>

namespace server {
namespace {

// In bytes: 16U << 10U is 16384, and 4U << 20U is 4194304.
constexpr std::size_t kMaxHead = 16U << 10U;
constexpr std::size_t kMaxBody = 4U << 20U;

std::string unescape(const std::string& text) {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char byte = 0;
    const char* end = text.data() + std::min(i + 3, text.size());
    // Two hexadecimal digits must follow, so the parser has to stop exactly at i + 3. "%20"
    // becomes a space, while "%2G" and a "%4" at the end stay as they stand.
    if (text[i] == '%' && std::from_chars(text.data() + i + 1, end, byte, 16).ptr == text.data() + i + 3) {
      plain += static_cast<char>(byte);
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

std::map<std::string, std::string> readQuery(const std::string& text) {
  std::map<std::string, std::string> query;
  std::istringstream pairs(text);
  for (std::string pair; std::getline(pairs, pair, '&');) {
    const std::size_t equals = std::min(pair.find('='), pair.size() - 1);
    // Split first and unescaped afterwards, so that an escaped & or = stays part of its name or
    // value. A name that comes twice keeps its last value.
    query[unescape(pair.substr(0, equals))] = unescape(pair.substr(equals + 1));
  }
  return query;
}

WebRequest readHead(const std::string& head) {
  WebRequest request;
  std::istringstream lines(head);
  std::string address;
  lines >> request.method >> address;
  const std::size_t end = std::min(address.find('?'), address.size());
  request.path = address.substr(0, end);
  if (end < address.size()) request.query = readQuery(address.substr(end + 1));
  // The first turn gets the rest of the request line, which has no ": " and is skipped.
  for (std::string line; std::getline(lines, line);) {
    const std::size_t colon = line.find(": ");
    if (colon == std::string::npos) continue;
    std::transform(line.begin(), line.begin() + static_cast<std::ptrdiff_t>(colon), line.begin(), ::tolower);
    // The value ends before the carriage return: in "Expect: 100-continue" the colon is at 6 and
    // the return at 20, which leaves 12 characters.
    request.headers[line.substr(0, colon)] = line.substr(colon + 2, line.find('\r') - colon - 2);
  }
  return request;
}

/// One connection, which carries one request. It lives as long as somebody may still answer.
class Exchange : public std::enable_shared_from_this<Exchange> {
 public:
  Exchange(asio::ip::tcp::socket socket, WebServer::Handle handle)
      : socket_(std::move(socket)), patience_(socket_.get_executor()), handle_(std::move(handle)) {}

  void start() {
    patience_.expires_after(std::chrono::seconds(30));
    // The timer holds the exchange weakly, or it would keep a finished one for the rest of the 30
    // seconds. Closing the socket makes the pending read fail, which lets go of the exchange.
    patience_.async_wait([exchange = weak_from_this()](std::error_code end) {
      std::error_code ignored;
      if (const auto self = exchange.lock(); self && !end) self->socket_.close(ignored);
    });
    // The read may go past the blank line, so input_ can already hold the beginning of the body. A
    // head that outgrows kMaxHead ends in an error.
    asio::async_read_until(socket_, asio::dynamic_buffer(input_, kMaxHead), "\r\n\r\n",
                           [self = shared_from_this()](std::error_code error, std::size_t length) {
                             if (!error) self->readBody(length);
                           });
  }

 private:
  void readBody(std::size_t headLength) {
    request_ = readHead(input_.substr(0, headLength));
    input_.erase(0, headLength);
    // Without this header the text is empty and the length stays 0.
    const std::string& announced = request_.headers["content-length"];
    std::size_t length = 0;
    std::from_chars(announced.data(), announced.data() + announced.size(), length);
    // Nothing holds the exchange after this, so the connection closes without a reply.
    if (length > kMaxBody) return;
    std::error_code ignored;
    if (request_.headers.contains("expect")) {
      asio::write(socket_, asio::buffer(std::string("HTTP/1.1 100 Continue\r\n\r\n")), ignored);
    }
    // Of 1000 bytes announced, 300 may have come with the head; then 700 are still to be read.
    const std::size_t missing = length - std::min(length, input_.size());
    asio::async_read(socket_, asio::dynamic_buffer(input_), asio::transfer_exactly(missing),
                     [self = shared_from_this()](std::error_code error, std::size_t) {
                       if (!error) self->handle();
                     });
  }

  void handle() {
    // The limit is for the request only; the handler may take longer to answer.
    patience_.cancel();
    request_.body = std::move(input_);
    handle_(request_, [self = shared_from_this()](const WebReply& reply) { self->answer(reply); });
  }

  void answer(const WebReply& reply) {
    // The length is that of the whole body even when less is sent, so a client can tell a cut
    // reply from a complete one.
    std::string head = fmt::format("HTTP/1.1 {} {}\r\nContent-Length: {}\r\nConnection: close\r\n",
                                   reply.status, reply.status < 300 ? "OK" : "Refused", reply.body.size());
    for (const auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
    // The write only refers to these bytes, so its completion handler shares them until it is
    // done.
    const auto text = std::make_shared<std::string>(
        head + "\r\n" + (request_.method == "HEAD" ? "" : reply.body.substr(0, reply.cut)));
    asio::async_write(socket_, asio::buffer(*text),
                      [self = shared_from_this(), text](std::error_code, std::size_t) {});
  }

  asio::ip::tcp::socket socket_;
  asio::steady_timer patience_;  // with a request that doesn't come
  WebServer::Handle handle_;
  std::string input_;
  WebRequest request_;
};

}  // namespace

std::string WebRequest::value(const std::string& name) const {
  const auto found = query.find(name);
  return found == query.end() ? std::string() : found->second;
}

WebServer::WebServer(asio::io_context& context, unsigned short port, Handle handle)
    : acceptor_(context, {asio::ip::address_v4::loopback(), port}),
      pause_(context),
      handle_(std::move(handle)) {
  accept();
}

void WebServer::accept() {
  acceptor_.async_accept([this](std::error_code error, asio::ip::tcp::socket socket) {
    // The server may be gone by now, so nothing of it is touched.
    if (error == asio::error::operation_aborted) return;
    if (!error) {
      std::make_shared<Exchange>(std::move(socket), handle_)->start();
      return accept();
    }
    pause_.expires_after(std::chrono::seconds(1));  // until others may have left room
    pause_.async_wait([this](std::error_code end) {
      if (!end) accept();
    });
  });
}

}  // namespace server
