#include <set>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/data/paths.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"
#include "tests/engine/sound/sounds.h"

class SoundPlayers : public WorldTest {
protected:
    ~SoundPlayers() override {
        Frame::Reset();
        Preferences::CloseDevice();
    }
    template <class T>
    static Ref<T> Make() {
        return SceneObject::Create("Sounds")->Add<T>();
    }
    static void Pass(double seconds) { Frames(int(seconds * 100 + 0.5), 0.01); }

    PlayerFolder folder;
};

TEST_F(SoundPlayers, EveryKindHasItsSound) {
    for (const auto& [player, names, count] :
         {std::tuple("game", NamesOf<SoundType>(), 67u), std::tuple("units", NamesOf<SoundTypeUnits>(), 47u),
          std::tuple("secondary", NamesOf<SoundTypeSecondary>(), 20u)}) {
        std::set<int> types;
        for (const SoundEffect& effect : ReadSoundEffects(player, names)) {
            types.insert(effect.type);
            EXPECT_FALSE(effect.clips.empty()) << effect.name;
            for (const std::string& clip : effect.clips)
                EXPECT_TRUE(SoundClip::Load(Paths::Built() / "sound/effects" / (clip + ".wav"))) << effect.name;
        }
        EXPECT_EQ(types.size(), count) << player;
    }
}

TEST_F(SoundPlayers, ManyClicksAtOnceAreOne) {
    auto sounds = Make<SoundController>();
    Frames(1);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::Click), 0);
    Pass(0.05);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::Click), -1);
    Pass(0.07);
    EXPECT_GE(sounds->PlaySoundEffect(SoundType::Click), 0);

    EXPECT_GE(sounds->PlaySoundEffect(SoundType::PurchaseChimes), 0);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::PurchaseChimes), -1);
}

TEST_F(SoundPlayers, WhoFindsNoVoiceIsNotHeard) {
    auto sounds = Make<SoundController>();
    for (int i = 0; i < 30; ++i) EXPECT_EQ(sounds->PlaySoundEffect(SoundType::LaserShooting), i);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::Shoot), -1);

    sounds->StopPlayingSlowly(7);
    Pass(0.3);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::Shoot), 7);
    sounds->StopPlaying(SoundType::LaserShooting);
    Pass(0.1);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::Shoot), 0);

    sounds->ToggleSound(false);
    EXPECT_EQ(sounds->PlaySoundEffect(SoundType::Shoot), 0);
    EXPECT_FALSE(sounds->VoiceAt(0).IsPlaying());
}

TEST_F(SoundPlayers, Pitches) {
    SoundBoard board(50);
    board.SetEffects({{.name = "row",
                       .type = 1,
                       .clips = {"click"},
                       .pitch = 0.9f,
                       .spacing = 0,
                       .minPitch = 2,
                       .maxPitch = 3,
                       .possiblePitches = {4, 5},
                       .startPitch = 1,
                       .pitchDelta = 0.5f,
                       .pitchResetAfterSecond = 1}});
    auto Pitch = [&](SoundOptions options) { return board[board.Play(1, options)].Pitch(); };
    EXPECT_FLOAT_EQ(Pitch({}), 0.9f);
    EXPECT_FLOAT_EQ(Pitch({.randomPitchFixedValues = true, .pitch = 0.5f}), 0.5f);
    std::set<float> fixed;
    for (int i = 0; i < 20; ++i) {
        fixed.insert(Pitch({.randomPitchFixedValues = true}));
        float any = Pitch({.randomPitch = true});
        EXPECT_TRUE(any >= 2 && any <= 3) << any;
    }
    EXPECT_EQ(fixed, (std::set<float>{4, 5}));

    for (float expected : {1.f, 1.5f, 2.f}) EXPECT_FLOAT_EQ(Pitch({.progressivePitch = true}), expected);
    Pass(1.1);
    EXPECT_FLOAT_EQ(Pitch({.progressivePitch = true}), 1);
    board.BeginSeriesAt(1, 0.7f);
    EXPECT_FLOAT_EQ(Pitch({.progressivePitch = true}), 1.5f) << "a series goes on";
    Pass(1.1);
    EXPECT_FLOAT_EQ(Pitch({.progressivePitch = true}), 0.7f);
}

TEST_F(SoundPlayers, TheSameIsNeverHeardTwiceRunning) {
    SoundBoard board(50);
    board.SetEffects({{.name = "row", .type = 1, .clips = {"blast_1", "blast_2", "blast_3"}, .spacing = 0}});
    std::set<const SoundClip*> heard;
    const SoundClip* last = nullptr;
    for (int i = 0; i < 30; ++i) {
        auto clip = board[board.Play(1, {})].Clip().get();
        EXPECT_NE(clip, last);
        heard.insert(last = clip);
    }
    EXPECT_EQ(heard.size(), 3u);
    board.StopAllOf(1);
    EXPECT_EQ(board.Play(1, {}), 0);
}

TEST_F(SoundPlayers, SoundsCanBeLoadedBeforeAndLetGoOf) {
    auto sounds = Make<SoundController>();
    EXPECT_FALSE(sounds->IsSoundEffectLoaded(SoundType::Fireworks));
    sounds->PreloadSoundEffectAsync(SoundType::Fireworks);
    EXPECT_TRUE(sounds->IsSoundEffectLoaded(SoundType::Fireworks));
    auto all = sounds->PreloadAllSoundEffectsAsync();
    Frames(100);
    EXPECT_TRUE(all.IsDone());
    std::weak_ptr clip = sounds->GetSoundEffectClip(SoundType::Heal);
    EXPECT_FALSE(clip.expired());
    sounds->ReleaseAllSoundEffects();
    EXPECT_TRUE(clip.expired());
    EXPECT_GE(sounds->PlaySoundEffect(SoundType::Heal), 0);
}

TEST_F(SoundPlayers, UnitsWaitForTheBattle) {
    auto units = Make<SoundControllerUnits>();
    bool isWaiting = true;
    SoundControllerUnits::isBattleWaiting = [&] { return isWaiting; };
    EXPECT_EQ(units->PlaySoundEffect(SoundTypeUnits::SantaSelect), 0);
    EXPECT_FALSE(units->VoiceAt(0).IsPlaying());
    EXPECT_EQ(units->PlaySoundEffect(SoundTypeUnits::SantaSelect, {.ignoreIfMatchStarted = true}), 0);
    EXPECT_TRUE(units->VoiceAt(0).IsPlaying());
    isWaiting = false;
    EXPECT_EQ(units->PlaySoundEffect(SoundTypeUnits::RobotSelect), 1);
    EXPECT_EQ(units->PlaySoundEffect(SoundTypeUnits::RobotSelect), -1);
    SoundControllerUnits::isBattleWaiting = nullptr;
}

TEST_F(SoundPlayers, MusicChangesSoftlyAndCanBeSwitchedOff) {
    auto sounds = Make<SoundController>();
    auto menu = sounds->MusicVoice().Clip();
    EXPECT_EQ(menu, sounds->Music(0));
    float full = sounds->MusicVoice().Volume();
    EXPECT_GT(full, 0);

    sounds->GradualMusicTransition(sounds->magicLoop, 0.5f, 0.25f);
    EXPECT_EQ(sounds->MusicVoice().Clip(), sounds->magicLoop);
    Pass(0.6);
    EXPECT_NEAR(sounds->MusicVoice().Volume(), full / 4, 1e-4f);

    sounds->ToggleMusic(false);
    EXPECT_EQ(sounds->MusicVoice().Volume(), 0);
    sounds->PlayMusic(1);
    EXPECT_EQ(sounds->MusicVoice().Volume(), 0);
    sounds->ToggleMusic(true);
    EXPECT_EQ(sounds->MusicVoice().Volume(), full);
    EXPECT_EQ(sounds->MusicVoice().Clip(), sounds->Music(1));
}

TEST_F(SoundPlayers, EachMayHaveMusicOfItsOwn) {
    auto game = Make<SoundController>();
    auto secondary = Make<SoundControllerSecondary>();
    secondary->PlayMusic();
    EXPECT_FALSE(secondary->MusicVoice().IsPlaying()) << "it has none";
    secondary->GradualMusicTransition(game->magicLoop, 0.5f);
    Pass(0.6);
    EXPECT_GT(secondary->MusicVoice().Volume(), 0);
    EXPECT_EQ(game->MusicVoice().Clip(), game->Music(0));
    secondary->StopMusic();
    EXPECT_FALSE(secondary->MusicVoice().IsPlaying());
    EXPECT_TRUE(game->MusicVoice().IsPlaying());
}

TEST_F(SoundPlayers, OnePieceFollowsTheOtherOnlyIfThatIsWanted) {
    auto sounds = Make<SoundController>();
    sounds->StopMusic();
    Pass(0.1);
    EXPECT_FALSE(sounds->MusicVoice().IsPlaying());
    sounds->autoNext = true;
    for (int track : {0, 1, 2}) {
        sounds->StopMusic();
        Pass(0.1);
        EXPECT_TRUE(sounds->MusicVoice().IsPlaying());
        EXPECT_EQ(sounds->MusicVoice().Clip(), sounds->Music(track % sounds->MusicCount()));
    }

    sounds->randomMusic = true;
    std::set<std::shared_ptr<const SoundClip>> heard;
    for (int time = 0; time < 60; ++time) {
        sounds->PlayMusic(1);
        heard.insert(sounds->MusicVoice().Clip());
    }
    EXPECT_EQ(int(heard.size()), sounds->MusicCount());
}

TEST_F(SoundPlayers, EachBattleBeginsWithAnotherPieceAndSomewhereElse) {
    auto sounds = Make<SoundController>();
    std::set<std::pair<const SoundClip*, int>> beginnings;
    const SoundClip* last = nullptr;
    for (int battle = 0; battle < 60; ++battle) {
        sounds->PlayBattleMusic();
        Voice& music = sounds->MusicVoice();
        EXPECT_NE(music.Clip().get(), last);
        EXPECT_NE(music.Clip(), sounds->Music(0));
        last = music.Clip().get();
        beginnings.emplace(last, int(music.Position()));
        Pass(0.1);
        EXPECT_TRUE(music.IsPlaying());
    }
    EXPECT_GT(beginnings.size(), 12u);
}

TEST_F(SoundPlayers, FilterClosesOverWhateverPlaysAndOpensAgain) {
    auto sounds = Make<SoundController>();
    sounds->SwitchMusicFilter(false);
    EXPECT_FALSE(sounds->MusicVoice().LowPass().isEnabled);
    sounds->SwitchMusicFilter(true);
    EXPECT_TRUE(sounds->MusicVoice().LowPass().isEnabled);
    EXPECT_GT(sounds->MusicVoice().LowPass().cutoff, 9000);
    Pass(4);
    sounds->GradualMusicTransition(sounds->magicLoop);
    EXPECT_EQ(sounds->MusicVoice().LowPass(), (SoundFilter{true, 300}));

    // Opened before it has closed: it stays open.
    sounds->SwitchMusicFilter(true, MusicFilter::HighPass);
    Pass(0.2);
    EXPECT_GT(sounds->MusicVoice().HighPass().cutoff, 300);
    sounds->SwitchMusicFilter(false, MusicFilter::HighPass);
    sounds->SwitchMusicFilter(false);
    Pass(4);
    EXPECT_FALSE(sounds->MusicVoice().HighPass().isEnabled);
    EXPECT_FALSE(sounds->MusicVoice().LowPass().isEnabled);
}

TEST_F(SoundPlayers, TheFirstOneStaysAndRemembersTheSwitches) {
    Preferences::Device().SetInt(SoundSwitches::SoundKey, 0);
    auto first = Make<SoundControllerSecondary>(), second = Make<SoundControllerSecondary>();
    EXPECT_TRUE(first && !second);
    EXPECT_EQ(SoundControllerSecondary::Instance(), first);
    EXPECT_FALSE(first->soundEnabled);
    EXPECT_FALSE(SoundSwitches::IsMusicOn());
    Preferences::Device().SetInt(SoundSwitches::MusicKey, 1);
    EXPECT_TRUE(SoundSwitches::IsMusicOn());
}
