#pragma once

// Whole screens, and what is lifted above them, from back to front. This is the only place that orders them.
enum class Sheet {
    Markers,  // on what happens in a battle
    Aim,
    Menu,
    Tools,  // of developers
    HalfDark,
    Lists,  // that unfold over whatever stands below them
    // What a lesson points at is lifted out of the dimmed screen.
    Dimmer,
    PointedOut,
    Pointer,
    Lesson,
    Waiting,
    Announcement,
    Connection,
    Cover,  // between two scenes
    Start,
    Toasts,
    Payment,  // and videos
};
