#pragma once

#include <array>

#include "data/BigInteger.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"

// The player's four purses along the top: coins, rubies, keys, stones. What comes or goes floats
// down beside its count and adds up for two seconds.
class ContainerUserStatus : public engine::Node {
public:
    static ContainerUserStatus* create() { return engine::create<ContainerUserStatus>(); }
    void onEnter() override;

    // One purse.
    class ContainerProperty : public engine::Node {
    public:
        static ContainerProperty* create(int property) {
            return engine::create<ContainerProperty>(property);
        }
        using Node::init;
        bool init(int property);
        void updateProperty();

    private:
        BigInteger value() const;
        std::string textOf(const BigInteger& amount) const;
        void incomeAction();

        int property_ = 0;
        BigInteger shown_, gain_;
        engine::Sprite* icon_ = nullptr;  // children
        engine::Label* count_ = nullptr;
        engine::Label* gainLabel_ = nullptr;
    };

private:
    std::array<ContainerProperty*, 4> purses_{};  // children
};
