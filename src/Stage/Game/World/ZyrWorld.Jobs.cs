using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

// Job suits, titles and what a game master does.
public sealed partial class ZyrWorld
{
    void ApplyMyJob(MyCharacter me)
    {
    }

    void OnJobStateUpdate(Packet packet)
    {
    }

    string? VuveTitle(byte level, RefObject? body, byte jobState) => null;

    void OnVuveLevel(Packet packet)
    {
    }

    void DoGmAction(GmAction action)
    {
    }
}
