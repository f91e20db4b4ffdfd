/*
 * Runs HTTP requests side by side on one worker thread, through curl's multi interface. Send puts
 * a Transfer into a queue under the mutex and wakes the thread, which starts it, drives it
 * together with the others and finishes its exchange once curl reports the result. The caller and
 * the Transfer share the exchange, so either may let go of it first. Only the worker touches the
 * running transfers, which is why that list needs no lock.
 */
#include <curl/curl.h>

#include <cstdlib>
#include <mutex>
#include <utility>

#include "foundation/http/http_client.h"
#include "foundation/logging/log_exception.h"
#include "foundation/threads/thread.h"

namespace grindle {

namespace {

constexpr long kConnectSeconds = 15;
constexpr long kSilentSeconds = 25;  // without a byte in either direction
constexpr long kMaxRedirects = 5;

// One request with everything that the library points into while it runs.
class Transfer {
  public:
    Transfer(HttpRequest request, std::shared_ptr<HttpExchange> exchange)
        : request_(std::move(request)), exchange_(std::move(exchange)) {}
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    ~Transfer() {
        if (!exchange_->Finished()) Fail("The request was given up.");  // a routine waits for it
        // The handle goes before the header list, because curl does not copy the list and the
        // handle still points to it.
        curl_easy_cleanup(easy_);
        curl_slist_free_all(headers_);
    }

    CURL* Start();
    CURL* Handle() const { return easy_; }
    void Finish(CURLcode result);
    void Fail(std::string error) { exchange_->Finish({.error = std::move(error)}); }

  private:
    template <class Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(easy_, option, value);
    }
    static size_t Receive(const char* bytes, size_t, size_t size, void* self);
    static int Progress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t);

    // Stays here until the transfer ends: curl reads the posted body straight from this memory.
    HttpRequest request_;
    std::shared_ptr<HttpExchange> exchange_;
    HttpReply reply_;
    CURL* easy_ = nullptr;
    curl_slist* headers_ = nullptr;
    char error_[CURL_ERROR_SIZE] = "";
    bool tooLarge_ = false;
};

CURL* Transfer::Start() {
    easy_ = curl_easy_init();
    // Lets FinishDone get from curl's handle back to this Transfer.
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_URL, request_.url.c_str());
    Set(CURLOPT_ERRORBUFFER, error_);
    // Without this, curl may use signals for its timeouts, which is not sound in a program with
    // several threads.
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    // An HTTPS request follows redirections to HTTPS only: a secret question gets no public answer.
    Set(CURLOPT_REDIR_PROTOCOLS_STR, request_.url.starts_with("https:") ? "https" : "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, kMaxRedirects);
    Set(CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    // Curl wants whole milliseconds: 2.5 seconds become 2500. With 0 it sets no limit on the total
    // time, and only the limits for connecting and for silence remain.
    Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request_.secondsGiven * 1000));
    // A slow search for a host's name holds up neither other requests nor a program that ends.
    Set(CURLOPT_QUICK_EXIT, 1L);
    // These two work together: a transfer that stays below 1 byte per second for kSilentSeconds is
    // ended.
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    Set(CURLOPT_LOW_SPEED_TIME, kSilentSeconds);
    if (!request_.keepsEncoding) Set(CURLOPT_ACCEPT_ENCODING, "");
    // The certificates to trust come from the same variable that our own sockets read.
    if (const char* trusted = std::getenv("SSL_CERT_FILE")) Set(CURLOPT_CAINFO, trusted);
    Set(CURLOPT_WRITEFUNCTION, &Receive);
    Set(CURLOPT_WRITEDATA, this);
    // Curl calls the progress function only when this is switched off.
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFOFUNCTION, &Progress);
    Set(CURLOPT_XFERINFODATA, this);
    if (request_.body) {
        Set(CURLOPT_POST, 1L);
        // The size is given explicitly, as a body may contain zero bytes and curl would otherwise
        // measure it as a C string.
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body->size()));
        Set(CURLOPT_POSTFIELDS, request_.body->data());
        // "Expect" would make a post wait for a permission that few servers give.
        headers_ = curl_slist_append(headers_, "Expect:");
    }
    for (const std::string& header : request_.headers) {
        headers_ = curl_slist_append(headers_, header.c_str());
    }
    Set(CURLOPT_HTTPHEADER, headers_);
    return easy_;
}

// Curl calls this for each piece of the body, on the worker thread. With a limit of 100 and 90
// bytes already here, a piece of 10 still fits, while one of 11 is refused. Returning less than
// the given size makes curl end the transfer with a write error, which Finish then replaces by a
// clearer text.
size_t Transfer::Receive(const char* bytes, size_t, size_t size, void* self) {
    Transfer& transfer = *static_cast<Transfer*>(self);
    std::vector<uint8_t>& body = transfer.reply_.body;
    transfer.tooLarge_ = body.size() + size > transfer.request_.maxReplySize;
    if (transfer.tooLarge_) return 0;
    body.insert(body.end(), bytes, bytes + size);
    return size;
}

int Transfer::Progress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    // The total is 0 while the length of the answer is unknown; progress then stays as it was
    // until the exchange finishes.
    if (total > 0) {
        const float part = static_cast<float>(now) / static_cast<float>(total);
        static_cast<Transfer*>(self)->exchange_->SetProgress(part);
    }
    // Any other value could make curl abort the transfer.
    return 0;
}

void Transfer::Finish(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    reply_.status = status;
    curl_header* date = nullptr;
    // The -1 asks for the headers of the last response, so after a redirection the date is that of
    // the final answer.
    if (curl_easy_header(easy_, "Date", 0, CURLH_HEADER, -1, &date) == CURLHE_OK) {
        // A date that curl cannot read gives -1, and the reply then has none.
        const time_t seconds = curl_getdate(date->value, nullptr);
        if (seconds >= 0) reply_.date = DateTime(std::chrono::seconds(seconds));
    }
    // The buffer holds the more precise text but may be empty; the general text for the code
    // stands in then.
    if (result != CURLE_OK) reply_.error = error_[0] ? error_ : curl_easy_strerror(result);
    if (tooLarge_) reply_.error = "The answer is too large.";
    exchange_->Finish(std::move(reply_));
}

class CurlHttpClient : public HttpClient {
  public:
    // The multi handle must exist before the thread starts, as Run uses it at once.
    CurlHttpClient() : multi_(curl_multi_init()) {
        thread_ = Thread([this](std::stop_token stop) { Run(stop); });
    }
    // The order matters: the stop is requested before the wakeup, so that the thread sees it on
    // leaving the poll, and the multi handle is freed only after the thread has let go of it.
    ~CurlHttpClient() override {
        thread_.RequestStop();
        curl_multi_wakeup(multi_);
        thread_.Join();
        curl_multi_cleanup(multi_);
    }

    std::shared_ptr<const HttpExchange> Send(HttpRequest request) override;

  private:
    void Run(std::stop_token stop);
    void Step();
    void StartNew();
    void FinishDone();
    void FailAll(const std::string& error);

    CURLM* multi_;
    std::mutex mutex_;
    std::vector<std::unique_ptr<Transfer>> new_;  // guarded by the mutex
    std::vector<std::unique_ptr<Transfer>> running_;
    Thread thread_;
};

std::shared_ptr<const HttpExchange> CurlHttpClient::Send(HttpRequest request) {
    const auto exchange = std::make_shared<HttpExchange>();
    // A line break in a header would begin another one.
    for (const std::string& header : request.headers) {
        if (header.find_first_of("\r\n") == std::string::npos) continue;
        exchange->Finish({.error = "A header has a line break."});
        return exchange;
    }
    {
        const std::lock_guard lock(mutex_);
        new_.push_back(std::make_unique<Transfer>(std::move(request), exchange));
    }
    // Also works when the thread is not polling yet: the next poll then returns at once, so a new
    // request does not wait out the full second.
    curl_multi_wakeup(multi_);
    return exchange;
}

void CurlHttpClient::Run(std::stop_token stop) {
    while (!stop.stop_requested()) {
        try {
            Step();
        } catch (...) {  // nobody shall wait for an answer that never comes
            LogException("HTTP", std::current_exception());
            FailAll("The request could not be made.");
        }
    }
    // Requests still in the queue are moved to the running ones first, so that FailAll reaches
    // them too.
    StartNew();
    FailAll("The program ends.");
}

void CurlHttpClient::Step() {
    StartNew();
    int running = 0;
    curl_multi_perform(multi_, &running);
    FinishDone();
    constexpr int kMilliseconds = 1000;  // the longest wait; anything that happens ends it
    curl_multi_poll(multi_, nullptr, 0, kMilliseconds, nullptr);
}

void CurlHttpClient::FailAll(const std::string& error) {
    for (const auto& transfer : running_) {
        // A handle leaves the multi handle before the Transfer that owns it is destroyed.
        curl_multi_remove_handle(multi_, transfer->Handle());
        transfer->Fail(error);
    }
    running_.clear();
}

void CurlHttpClient::StartNew() {
    std::vector<std::unique_ptr<Transfer>> started;
    {
        const std::lock_guard lock(mutex_);
        // Taking the whole queue at once keeps the lock short, so senders do not wait while
        // transfers are set up.
        started.swap(new_);
    }
    for (auto& transfer : started) {
        curl_multi_add_handle(multi_, transfer->Start());
        running_.push_back(std::move(transfer));
    }
}

void CurlHttpClient::FinishDone() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // Read before the handle is removed, since removing it makes the message invalid.
        const CURLcode result = message->data.result;
        curl_multi_remove_handle(multi_, message->easy_handle);
        transfer->Finish(result);
        std::erase_if(running_, [=](const auto& each) { return each.get() == transfer; });
    }
}

}  // namespace

std::unique_ptr<HttpClient> MakeHttpClient() {
    // A static local is initialised once, even with several callers, and before the first client
    // makes its handles.
    static const CURLcode initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)initialised;
    return std::make_unique<CurlHttpClient>();
}

}  // namespace grindle
