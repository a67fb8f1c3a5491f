using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

// What the server tells of those in sight, and teleports.
public sealed partial class ZyrWorld
{
    void OnMovement(MovementUpdate update)
    {
    }

    void OnStopped(MovementStop stop)
    {
    }

    void SetMyUid(uint uid)
    {
    }

    void OnSelected(Packet packet)
    {
    }

    void OnVitals(VitalUpdate update)
    {
    }

    void UpdateVitals()
    {
    }

    void BeginTeleport(ushort region)
    {
    }

    void FinishTeleport()
    {
    }

    void PlacePlayer(MyCharacter me)
    {
    }

    void AddOwnBuffs(MyCharacter me)
    {
    }

    void OnBuffAdded(BuffAdded added)
    {
    }
}
