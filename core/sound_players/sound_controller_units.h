#pragma once
#include <functional>

#include "core/sound_players/sound_controller_base.h"

// First what units say when they are chosen, then what they say when they are hit.
enum class SoundTypeUnits {
    // clang-format off
    wrekeckerSelect, bomberSelect, scoutSelect, crowSelect, breacherSelect, napalmerSelect, poisonerSelect,
    BarragerSelect, BurrowerSelect, InferctorSelect, AirStrikerSelect, SaxtonSelect, VulcanySelect, VampireSelect,
    ConfuserSelect, RobotSelect, SniperSelect, BardSelect, PulsarSelect, SunraySelect, GravitierSelect,
    IceBlasterSelect, SpikeSelect, JokerSelect, SantaSelect,
    PyroSelect = 51, PirateSelect, PoisonIvySelect, BishopSelect, InsectMasterSelect, LaserManSelect, FairySelect,
    unitHitBasicUgh = 201, unitHitFemaleUghDeep, unitHitFemaleAahHigh, unitHitRobot, unitHitShortUgh, unitHitFancyUgh,
    unitHitGrounchy, unitHitDeepUgh, unitHitGeekyUeeh, unitMysteriousEhh, unitOuchStatic, unitEehNasal, unitGoblinEhh,
    unitMuffledUhh, unitGruntCreature
    // clang-format on
};
constexpr SoundTypeUnits LastNamed(SoundTypeUnits) { return SoundTypeUnits::unitGruntCreature; }

// The voices of the units. In a battle they are silent until it has begun.
class SoundControllerUnits : public SoundControllerBase<SoundControllerUnits, SoundTypeUnits> {
public:
    using SoundTypeUnits = ::SoundTypeUnits;

    SoundControllerUnits() : SoundControllerBase(50) {}

    int PlaySoundEffect(SoundTypeUnits soundType, const SoundOptions& options = {}) {
        bool isTooEarly = !options.ignoreIfMatchStarted && isBattleWaiting && isBattleWaiting();
        return isTooEarly ? 0 : SoundControllerBase::PlaySoundEffect(soundType, options);
    }

    // Told by the battle: whether there is one that has not begun yet.
    static inline std::function<bool()> isBattleWaiting;

protected:
    void OnSingletonInit() override;
};
