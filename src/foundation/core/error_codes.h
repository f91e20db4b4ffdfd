#pragma once

namespace grindle {

// What went wrong, as the player may tell it to others: dialogs and error reports show the number.
// Stored reports hold them, so they never change. An error without one gets a number made of its
// text, from 900000000 on (Logger::CreateErrorHash).
struct ErrorCodes {
    static constexpr int NotError = 0;
    static constexpr int ScenoError = -1;  // of the engine
    static constexpr int Config = 2;       // data that cannot be played with
    static constexpr int EGL_Error = 3;    // of the graphics; ends the program
    static constexpr int Audio = 4;
    static constexpr int HardCrash = 5;  // the last run did not end well
    static constexpr int Engine = 6;     // a running match
    static constexpr int MultiplayerComms = 7;
    static constexpr int Asset = 8;
    static constexpr int Pooling = 9;
    static constexpr int HeroLeveling = 10;
    static constexpr int DeviceLocaleFail = 11;
    static constexpr int PlayerHeroes = 12;
    static constexpr int Network = 13;            // the gateway answers with an error
    static constexpr int CommsDisconnected = 14;  // the gateway is gone
    static constexpr int GachaBox = 15;
    static constexpr int VexaSyncTimeout = 16;  // the relay of a match
    static constexpr int VexaSyncAuthFail = 17;
    static constexpr int VexaSyncDisconnected = 18;
    static constexpr int CallbackLeaks = 19;
    static constexpr int Tween = 20;
    static constexpr int Tournaments = 21;
    static constexpr int Macros = 22;
    static constexpr int CouldNotJoinMatch = 23;
    static constexpr int SoftRejoinFailure = 24;
    static constexpr int PhotonDisconnected = 26;
    static constexpr int UpgradeRequired = 27;
    static constexpr int Maintenance = 28;

    // A plain message to the player, shown without any number.
    static constexpr int UserMessage = 21001;
};

}  // namespace grindle
