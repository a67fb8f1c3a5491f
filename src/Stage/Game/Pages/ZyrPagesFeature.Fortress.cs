using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Wars for fortresses, as far as the world around the player asks about them.
public sealed partial class ZyrPagesFeature
{
    public FortressWorlds FortressWorlds => World.Models.FortressWorlds;
    public FortressBook Fortresses => World.Models.Fortresses;

    /// <summary>The fortress whose world the player is in, 0 for none.</summary>
    public uint FortressHere => World.FortressHere;

    /// <summary>The war for the fortress here is running.</summary>
    public bool FortressWarHere => World.FortressWarHere;
    public bool MyGuildFortressWarRunning => Fortresses.IsWarRunning(Fortresses.MyGuildWarFortress);

    /// <summary>The war's own music is to be heard.</summary>
    public bool FortressWarMusic => FortressWarHere;

    void HandleFortresses()
    {
        var book = Fortresses;
        Listen(() => ZyrMapObjects.ZoneState = zone => book.ZoneState(zone), static () => ZyrMapObjects.ZoneState = null);
        // The land around the player was begun before anybody could answer.
        ZyrMapObjects.ZonesChanged();
        Observe(FortressBook.Opcode, OnFortress);
    }

    void OnFortress(Packet packet)
    {
        if (Fortresses.Read(packet, out _))
            ZyrMapObjects.ZonesChanged();
    }
}
