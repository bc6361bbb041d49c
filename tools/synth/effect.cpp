/*
 * Plays the strokes of an effect into a mix; a loop is played a quarter of a second too long, and
 * that surplus is faded into its beginning, in each dry and room channel alike.
 */
#include "tools/synth/effect.h"

#include "tools/synth/note.h"

namespace {

constexpr float Overlap = 0.25f;  // seconds

Mix PlayOnce(const Effect& effect, float seconds) {
    Mix mix(seconds, false);
    Random random(1);
    for (float at : effect.strokes) {
        // No two strokes are quite the same.
        float pitch = at > 0 ? random.Between(0.96f, 1.04f) : 1;
        Play(effect.timbre, {.at = at, .hertz = pitch, .room = effect.room}, random, mix);
    }
    return mix;
}

void Close(const std::vector<float>& open, std::vector<float>& loop) {
    size_t overlap = open.size() - loop.size();
    for (size_t i = 0; i < loop.size(); i++) {
        // At i = 0 the share is 0, so the loop starts with the very sample that follows its last
        // one. Once the share is 1, open[i + loop.size()] would lie past the end and is not read.
        float share = i < overlap ? float(i) / float(overlap) : 1;
        loop[i] = share * open[i] + (share < 1 ? (1 - share) * open[i + loop.size()] : 0);
    }
}

}  // namespace

Mix Perform(const Effect& effect) {
    if (!effect.isLoop) return PlayOnce(effect, effect.length);
    Mix open = PlayOnce(effect, effect.length + Overlap), loop(effect.length, true);
    Close(open.dry.left, loop.dry.left);
    Close(open.dry.right, loop.dry.right);
    Close(open.room.left, loop.room.left);
    Close(open.room.right, loop.room.right);
    return loop;
}
