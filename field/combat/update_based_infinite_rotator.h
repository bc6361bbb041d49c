#pragma once
#include "engine/object/component.h"

// Turns an ornament for ever, also while the game stands still.
class UpdateBasedInfiniteRotator : public Component {
public:
    enum class Axis { X, Y, Z };
    Axis axis = Axis::Z;
    float secondsPerRotation = 2;
    bool playOnEnable = true;
    bool useLocalRotation = true;

    void SetPlaying(bool playing) { _isPlaying = playing; }
    void ResetRotation();

    void OnWoken() override;
    void OnEnabled() override { _isPlaying = playOnEnable; }
    void OnDisabled() override { _isPlaying = false; }
    void OnFrame() override;

private:
    void Show(Quaternion rotation);

    float _angle = 0;
    Quaternion _initialRotation;
    bool _isPlaying = false;
};
