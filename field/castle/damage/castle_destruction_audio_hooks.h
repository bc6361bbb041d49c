#pragma once
#include <memory>
#include <string>

#include "engine/base/class_state.h"
#include "engine/codec/hash.h"
#include "engine/destructible/destructible_sprite.h"

// Hears how a castle comes apart. A hit cuts many times in a row, and each cut turns and frees many pixels: all that
// the pieces of one castle have lost is added up and told a few times a second.
class CastleDestructionAudioHooks : public Component {
public:
    int crumblePixelsPerUnit = 250, maxCrumbleCallsPerFlush = 3;
    float crumbleMinInterval = 0.05f;
    static inline ClassState<bool> enableDebugLogs;  // of all castles

    // How much has crumbled away, up to 1; into how many pieces it broke, and how many pixels these have; where a
    // piece hit something hard, and how fast. To each of a castle's pieces belong the events of the whole.
    Event<float>& Crumble() const { return book->crumble; }
    Event<int, int>& Split() const { return book->split; }
    Event<Vec2, float>& Impact() const { return book->impact; }
    // The same of any castle, which is told by its group.
    static inline Event<const std::string&, float> GlobalCrumble;
    static inline Event<const std::string&, int, int> GlobalSplit;
    const std::string& GroupId() const { return book->groupId; }

    void ReportImpact(Vec2 position, float speed) const;

    void OnWoken() override;
    void OnFrame() override;

private:
    // Every piece is a copy of the castle that it broke off, and so they all write into the same book.
    struct Book {
        const std::string groupId = NewGuid();
        int pixels = 0, pieces = 0, pixelsOfPieces = 0;
        double nextCrumbleTime = 0;
        Event<float> crumble;
        Event<int, int> split;
        Event<Vec2, float> impact;
    };

    void CountPixels(Ref<DestructibleSprite> sprite, const std::vector<int>& pixels);
    void CountPieces(const DestructibleSprite::Pieces& pieces);
    void TellCrumble();
    void TellSplit();

    std::shared_ptr<Book> book = std::make_shared<Book>();
};
