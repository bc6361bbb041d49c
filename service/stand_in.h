#pragma once
#include <filesystem>
#include <memory>
#include <string>

// Answers in the place of the makers' online service, on this machine alone: it keeps the
// players' saves and says what the game asks. The game speaks to it as to the real one.
class StandIn {
public:
    // Keeps its files in this folder.
    explicit StandIn(std::filesystem::path folder);
    ~StandIn();

    // Has the pictures of this folder as its news, in the order of their names, until somebody
    // stores others.
    void ShowNews(std::filesystem::path pictures);
    // Turns away all other users of this computer. They could change the players' saves, or have their own news shown.
    void KeepToThisUser();
    // On the loopback address; port 0 takes any free one. Gives the port, or 0 if it is taken.
    int Start(int port = 0);
    void Stop();
    // Answers until the program is told to end.
    void Wait();

    // For tests: the next answers go wrong until Fault::None is set again. The last three befall payments and codes
    // alone: what was asked is done, but the answer is lost, or signed by a stranger, or is the one that was given to
    // the same question before.
    enum class Fault {
        None,
        NotFound,
        ServerError,
        Silence,
        Slowness,
        DamagedText,
        LostAnswer,
        WrongSignature,
        OldAnswer
    };
    void SetFault(Fault fault);
    // Loses all that was ever stored.
    void ForgetFiles();
    // How often something was asked for, by its path.
    int Count(const std::string& method, const std::string& partOfPath) const;

private:
    struct Insides;
    std::unique_ptr<Insides> insides;
};
