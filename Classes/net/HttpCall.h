#pragma once

#include "net/CallRow.h"
#include "net/HttpData.h"

namespace GameServer {

// A call as its row describes it. A report is written down (app/Ledger.h) before it leaves, until
// the server has taken or refused it.
class HttpCall : public HttpData {
public:
    static HttpCall* create(const CallRow& row) { return engine::create<HttpCall>(row); }
    bool init(const CallRow& row);
    ~HttpCall() override;

    using HttpData::requestData;
    void requestData(const engine::ValueMap& parameters) override;
    // A report of which nobody knows whether the server has heard it.
    void repeat(Ledger::Entry& entry);
    After after() const override;
    int onParseResponseObject(const JsonValue& value) override {
        return take(row_->object, value, value.isObject());
    }
    int onParseResponseList(const JsonValue& value) override {
        return take(row_->list, value, true);
    }

    template <class T>
    T* data() const {
        return static_cast<T*>(data_.get());
    }
    const CallRow& row() const { return *row_; }
    const engine::ValueMap& values() const { return values_; }
    // What is written down of this call, if it is a report.
    Ledger::Entry& entry() { return entry_; }

protected:
    engine::HttpRequest* makeRequest() override;
    void beforeLeaving(std::function<void()> go) override;
    void onFinished(const Answer& answer) override;

private:
    int take(const Reader& reader, const JsonValue& value, bool isRightKind);
    bool fill(std::string& out, const char* pattern, const engine::ValueMap& values) const;

    const CallRow* row_ = nullptr;
    engine::ValueMap values_;
    Ledger::Entry entry_;
};

}  // namespace GameServer
