#pragma once

#include "data/Rows.h"

namespace DB {

// The one notice that the server sends to everyone in an emergency.
struct TNoticeInfoData {
    int64_t ID = 0;
    int NoticeNo = 0;
    int16_t LanguageID = 0, NoticeType = 0;
    std::string NoticeTitle, NoticeText, NoticeURL;
};

class NoticeInfoData : public UnitData {
public:
    NoticeInfoData();
    static NoticeInfoData* get() { return typed<NoticeInfoData>(Type::NoticeInfoData); }
    bool init(TSqliteConnection*) override;
    void clear() override {}
    void reset() override {}
    void load(std::function<void(const TNoticeInfoData&)> done);

private:
    TNoticeInfoData notice_;
};

}  // namespace DB
