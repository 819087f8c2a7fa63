#pragma once

#include "scripts/mini_games/departure.h"

namespace scripts {

// The player loads objects onto a truck. It leaves when the game gets its default signal.
class TransportObjects : public MiniGameBase {
public:
    using MiniGameBase::MiniGameBase;
    void init(const MiniGameParts& parts) override;

protected:
    void onRemove() override { departure.stop(); }

private:
    Departure departure{*this};
};

}  // namespace scripts
