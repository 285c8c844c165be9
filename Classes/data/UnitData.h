#pragma once

#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "data/Handlers.h"
#include "data/JsonReader.h"

struct sqlite3;

namespace DB {

// The open connections that a table reads from: the game's content and the player's state, to which
// the content is attached as "game".
struct TSqliteConnection {
    sqlite3* game = nullptr;
    sqlite3* user = nullptr;
};

// The base of everything the game knows, one object for each kind of data. A table offers named
// operations in several forms (by pointer, by value map, from JSON, with a callback); a name
// belongs to the form it was registered in. Asking for one that is not there throws
// std::out_of_range.
//
// Only few callers need names: the server's replies, and parts that know no more than a name. All
// others call the typed functions of a table's own class, or those of "data/Tables.h". The typed
// function does the work, and the adapters below lend it to callers by name. Neither side casts.
class UnitData {
public:
    enum class Type {
        AdvertiseData = 0,
        ArtifactData = 1,
        BossModeData = 2,
        BuffData = 3,
        CalenderData = 4,
        DailyGiftData = 5,
        DailyDungeonData = 6,
        DropItemData = 7,
        DungeonData = 8,
        EventBuffData = 9,
        JourneyData = 11,
        GameContentData = 12,
        StageModeData = 13,
        ItemSkinData = 15,
        MonsterData = 16,
        HeroData = 17,
        PassiveItemData = 18,
        QuestData = 19,
        RankingData = 20,
        ResFactoryData = 21,
        ResourceItemData = 22,
        RewardItemData = 23,
        ScoreData = 24,
        SceneCartoonData = 25,
        SkillData = 26,
        StatData = 27,
        ShopData = 28,
        TutorialData = 30,
        FunctionItemData = 31,
        NormalItemData = 32,
        NoticeInfoData = 33,
        UserServiceData = 34,
        UserMessageData = 35,
        WeaponData = 36,
        ZoneData = 37,
    };

    virtual ~UnitData() = default;
    UnitData() = default;
    UnitData(const UnitData&) = delete;
    UnitData& operator=(const UnitData&) = delete;

    // Loads what the table keeps in memory; may run again on the same object. False stops the
    // start.
    virtual bool init(TSqliteConnection* connections) = 0;
    virtual void clear() = 0;
    virtual void reset() = 0;

    virtual void callbackData(std::string_view name, void* argument,
                              const VoidPointHandler& callback);
    virtual void callbackData(std::string_view name, const engine::ValueMap& argument,
                              const ValueMapHandler& callback);
    virtual void callbackList(std::string_view name, void* argument,
                              const VoidPointVectorHandler& callback);
    virtual void callbackList(std::string_view name, const engine::ValueMap& argument,
                              const ValueMapVectorHaldler& callback);
    virtual int preloadData(std::string_view name, void* argument);
    virtual bool isData(std::string_view name, const engine::ValueMap& argument);
    virtual const engine::ValueMap& getData(std::string_view name,
                                            const engine::ValueMap& argument);
    virtual void* getData(std::string_view name, void* argument);
    virtual const std::vector<engine::ValueMap>& getList(std::string_view name,
                                                         const engine::ValueMap& argument);
    virtual const std::vector<void*>& getList(std::string_view name, void* argument);
    virtual int setData(std::string_view name, void* argument);
    virtual int setData(std::string_view name, const engine::ValueMap& argument);
    virtual int setData(std::string_view name, const JsonValue& value);
    virtual void setList(std::string_view name, std::vector<void*> list);
    virtual int createData(std::string_view name, void* argument);
    virtual int syncData(std::string_view name, const JsonValue& value);

    // The forms that a name can be registered in. JSON serves `syncData` and `setData` alike.
    enum class Form {
        Callback,
        MapCallback,
        ListCallback,
        MapListCallback,
        Preload,
        Predicate,
        MapGetter,
        Getter,
        MapList,
        List,
        Setter,
        MapSetter,
        ListSetter,
        Json,
        Creator
    };
    bool offers(Form form, std::string_view name) const;

    virtual void* getUserData() const { return userData_; }
    virtual void setUserData(void* data) { userData_ = data; }

    // Whether a request of this name was made within the last 60 seconds; a new name is noted.
    bool isRecentlyRequest(const std::string& name);
    void setRequestCooltime(const std::string& name) noexcept;
    // Of a "%Y-%m-%dT%H:%M:%S" text of the server (UTC); now, when it is none.
    int64_t getTimeStamp(const char* text) const;
    // Grants goods of a category.
    void makeItems(int category, int itemId, int quantity);
    void makeItems(int category, int quantity);

protected:
    template <class Handler>
    using Named = std::map<std::string, Handler, std::less<>>;

    // --- registration: the first handler of a name stays ---
    // What travels as void* is converted here, and nowhere else. A null argument gives null, an
    // empty list, -1 or, for callbacks, the empty map.

    // Returns one of the table's records for the fields in a value map.
    template <class T>
    void getByMap(const char* name, std::function<T*(const engine::ValueMap&)> f) {
        getters_.emplace(name, [f = std::move(f)](void* argument) -> void* {
            return argument ? erase(f(*static_cast<engine::ValueMap*>(argument))) : nullptr;
        });
    }
    // ... without an argument.
    template <class T>
    void get(const char* name, std::function<T*()> f) {
        getters_.emplace(name, [f = std::move(f)](void*) -> void* { return erase(f()); });
    }
    // ... for one number, which callers pass as an engine value.
    template <class T>
    void getByValue(const char* name, std::function<T*(int)> f) {
        getters_.emplace(name, [f = std::move(f)](void* argument) -> void* {
            return argument ? erase(f(static_cast<engine::Value*>(argument)->asInt())) : nullptr;
        });
    }
    // ... for an id that callers pass in the pointer itself.
    template <class T>
    void getById(const char* name, std::function<T*(int)> f) {
        getters_.emplace(name, [f = std::move(f)](void* argument) -> void* {
            return erase(f(static_cast<int>(reinterpret_cast<intptr_t>(argument))));
        });
    }
    // Returns a number in the pointer itself.
    void getNumber(const char* name, std::function<int()> f) {
        getters_.emplace(name, [f = std::move(f)](void*) -> void* { return packed(f()); });
    }

    // Lists, which `f` gives as a vector of records or of pointers to them. Who asks by name may
    // use his until he asks again.
    template <class F>
    void list(const char* name, F f) {
        addList(name, [f = std::move(f)](void*) { return f(); });
    }
    template <class F>
    void listByMap(const char* name, F f) {
        addList(name, [f = std::move(f)](void* argument) {
            return argument ? f(*static_cast<engine::ValueMap*>(argument))
                            : Listed<F, const engine::ValueMap&>();
        });
    }
    template <class F>
    void listByValue(const char* name, F f) {
        addList(name, [f = std::move(f)](void* argument) {
            return argument ? f(static_cast<engine::Value*>(argument)->asInt()) : Listed<F, int>();
        });
    }
    template <class R, class F>
    void listByRecord(const char* name, F f) {
        addList(name, [f = std::move(f)](void* argument) {
            return argument ? f(*static_cast<R*>(argument)) : Listed<F, R&>();
        });
    }
    void mapList(const char* name,
                 std::function<const std::vector<engine::ValueMap>&(const engine::ValueMap&)> f) {
        mapLists_.emplace(name, std::move(f));
    }
    void mapGetter(const char* name,
                   std::function<const engine::ValueMap&(const engine::ValueMap&)> f) {
        mapGetters_.emplace(name, std::move(f));
    }

    void setByMap(const char* name, std::function<int(const engine::ValueMap&)> f) {
        setters_.emplace(name, [f = std::move(f)](void* argument) {
            return argument ? f(*static_cast<engine::ValueMap*>(argument)) : -1;
        });
    }
    void set(const char* name, std::function<int()> f) {
        setters_.emplace(name, [f = std::move(f)](void*) { return f(); });
    }
    template <class R>
    void setByRecord(const char* name, std::function<int(R&)> f) {
        setters_.emplace(name, [f = std::move(f)](void* argument) {
            return argument ? f(*static_cast<R*>(argument)) : -1;
        });
    }
    void createByMap(const char* name, std::function<int(const engine::ValueMap&)> f) {
        creators_.emplace(name, [f = std::move(f)](void* argument) {
            return argument ? f(*static_cast<engine::ValueMap*>(argument)) : -1;
        });
    }
    void predicate(const char* name, std::function<bool(const engine::ValueMap&)> f) {
        predicates_.emplace(name, std::move(f));
    }
    template <class R>
    void listSetter(const char* name, std::function<void(const std::vector<R*>&)> f) {
        listSetters_.emplace(name, [f = std::move(f)](const std::vector<void*>& records) {
            std::vector<R*> typed;
            for (void* record : records) typed.push_back(static_cast<R*>(record));
            f(typed);
        });
    }
    // Serves both `syncData` and the JSON form of `setData`.
    void sync(const char* name, std::function<int(const JsonValue&)> f) {
        syncs_.emplace(name, std::move(f));
    }

    // Operations that answer through a callback. The value map is the table's own copy, so it may
    // be kept; `done` may always be called.
    using Done = std::function<void(void*)>;
    void callbackByMap(const char* name, std::function<void(engine::ValueMap, Done)> f) {
        callbacks_.emplace(
            name, [f = std::move(f)](void* argument, const VoidPointHandler& callback) {
                f(argument ? *static_cast<engine::ValueMap*>(argument) : engine::ValueMap(),
                  orNothing(callback));
            });
    }
    template <class R>
    void callbackByRecord(const char* name, std::function<void(R*, Done)> f) {
        callbacks_.emplace(name,
                           [f = std::move(f)](void* argument, const VoidPointHandler& callback) {
                               f(static_cast<R*>(argument), orNothing(callback));
                           });
    }
    using ListDone = std::function<void(std::vector<void*>&)>;
    void callbackListByMap(const char* name, std::function<void(engine::ValueMap, ListDone)> f) {
        listCallbacks_.emplace(
            name, [f = std::move(f)](void* argument, const VoidPointVectorHandler& callback) {
                f(
                    argument ? *static_cast<engine::ValueMap*>(argument) : engine::ValueMap(),
                    callback ? callback : [](std::vector<void*>&) {});
            });
    }
    void mapCallback(const char* name, std::function<void(engine::ValueMap, ValueMapHandler)> f) {
        mapCallbacks_.emplace(name, [f = std::move(f)](const engine::ValueMap& argument,
                                                       const ValueMapHandler& callback) {
            f(
                argument, callback ? callback : [](const engine::ValueMap&) {});
        });
    }
    void mapListCallback(const char* name,
                         std::function<void(engine::ValueMap, ValueMapVectorHaldler)> f) {
        mapListCallbacks_.emplace(name, [f = std::move(f)](const engine::ValueMap& argument,
                                                           const ValueMapVectorHaldler& callback) {
            f(
                argument, callback ? callback : [](std::vector<engine::ValueMap>&) {});
        });
    }

    // The same lists as `listByMap` gives, handed to the callback within the call.
    template <class F>
    void callbackListed(const char* name, F f) {
        listCallbacks_.emplace(
            name, [f = std::move(f), lent = Lent<Listed<F, const engine::ValueMap&>>()](
                      void* argument, const VoidPointVectorHandler& done) mutable {
                engine::ValueMap none;
                std::vector<void*> records =
                    lent.take(f(argument ? *static_cast<engine::ValueMap*>(argument) : none));
                if (done) done(records);
            });
    }

    // What a typed function is to answer to, for a caller by name who waits with `done`: a code is
    // the only entry of a value map, a list comes without its type, and where a function has
    // nothing to say the pointer is null.
    static std::function<void(int code)> codeTo(Done done, const char* key = "ResultCode") {
        return [done = std::move(done), key](int code) {
            engine::ValueMap result{{key, code}};
            done(&result);
        };
    }
    static std::function<void()> wordTo(Done done) {
        return [done = std::move(done)] { done(nullptr); };
    }
    template <class R>
    static std::function<void(const std::vector<R*>&)> listTo(ListDone done) {
        return [done = std::move(done)](const std::vector<R*>& records) {
            std::vector<void*> untyped;
            for (R* record : records) untyped.push_back(erase(record));
            done(untyped);
        };
    }

    // A number in the pointer itself.
    static void* packed(intptr_t number) { return reinterpret_cast<void*>(number); }

private:
    template <class F, class Argument>
    using Listed = std::remove_cvref_t<std::invoke_result_t<F&, Argument>>;

    // A list that callers by name hold on to.
    template <class List>
    class Lent {
    public:
        const std::vector<void*>& take(List list) {
            list_ = std::move(list);
            pointers_.clear();
            for (auto& record : list_) {
                if constexpr (std::is_pointer_v<std::remove_reference_t<decltype(record)>>)
                    pointers_.push_back(erase(record));
                else
                    pointers_.push_back(erase(&record));
            }
            return pointers_;
        }

    private:
        List list_;
        std::vector<void*> pointers_;
    };
    template <class F>
    void addList(const char* name, F f) {
        lists_.emplace(name,
                       [f = std::move(f), lent = Lent<Listed<F, void*>>()](void* argument) mutable
                       -> const std::vector<void*>& { return lent.take(f(argument)); });
    }

    static Done orNothing(const VoidPointHandler& callback) {
        return callback ? Done(callback) : [](void*) {};
    }
    template <class T>
    static void* erase(T* record) {
        return const_cast<std::remove_const_t<T>*>(record);
    }
    template <class Handler>
    const Handler& find(const Named<Handler>& handlers, std::string_view name,
                        const char* form) const;

    Named<double> requestTimes_;  // monotonic seconds
    Named<std::function<void(void*, const VoidPointHandler&)>> callbacks_;
    Named<std::function<void(const engine::ValueMap&, const ValueMapHandler&)>> mapCallbacks_;
    Named<std::function<void(void*, const VoidPointVectorHandler&)>> listCallbacks_;
    Named<std::function<void(const engine::ValueMap&, const ValueMapVectorHaldler&)>>
        mapListCallbacks_;
    Named<std::function<int(void*)>> preloads_;
    Named<std::function<bool(const engine::ValueMap&)>> predicates_;
    Named<std::function<const engine::ValueMap&(const engine::ValueMap&)>> mapGetters_;
    Named<std::function<void*(void*)>> getters_;
    Named<std::function<const std::vector<engine::ValueMap>&(const engine::ValueMap&)>> mapLists_;
    Named<std::function<const std::vector<void*>&(void*)>> lists_;
    Named<std::function<int(void*)>> setters_;
    Named<std::function<int(const engine::ValueMap&)>> mapSetters_;
    Named<std::function<void(std::vector<void*>)>> listSetters_;
    Named<std::function<int(const JsonValue&)>> syncs_;
    Named<std::function<int(void*)>> creators_;
    void* userData_ = nullptr;
};

}  // namespace DB
