#include "scenes/sound_settings.h"

#include "engine/data/assets.h"
#include "engine/data/paths.h"
#include "engine/data/preferences.h"

namespace {

constexpr const char* musicKey = "_usingMusic";
constexpr const char* soundsKey = "_usingSound";

std::shared_ptr<const SoundClip> Clip(const char* name) {
    return SoundClip::Load((Paths::Built() / "sound" / name).replace_extension(".wav"));
}

}  // namespace

void SoundSettings::OnStarted() {
    const Preferences& device = Preferences::Device();
    sounds->SetQuietly(device.GetInt(soundsKey, 1) == 1);
    music->SetQuietly(device.GetInt(musicKey, sounds->IsOn()) == 1);
    player.SetClip(Clip("music/menu"));
    player.SetLooping(true);
    if (music->IsOn()) player.Play();
    for (int i = 0; i < clicks.Size(); ++i) clicks[i].SetClip(Clip("effects/click"));
}

void SoundSettings::Open() {
    Click();
    panel->SetActive(true);
}

void SoundSettings::Close() {
    Click();
    panel->SetActive(false);
}

void SoundSettings::SwitchMusic(bool isOn) {
    Preferences::Device().SetInt(musicKey, isOn);
    Click();
    if (isOn)
        player.Play();
    else
        player.Stop();
}

void SoundSettings::SwitchSounds(bool isOn) {
    Preferences::Device().SetInt(soundsKey, isOn);
    Click();
}

void SoundSettings::Click() {
    int idle = clicks.FindIdle();
    if (sounds->IsOn() && idle >= 0) clicks[idle].Play();
}
