using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Mall;

namespace ZyrMobile.Stage.Game;

// How the player's mirel came and went.
public sealed partial class ZyrMallFeature
{
    MallMirelList? mirelList;

    /// <param name="isBought">What he bought with it; otherwise what he was given.</param>
    internal void ShowMirelList(bool isBought)
    {
        if (World.Windows() is { } context)
            (mirelList ??= new(context)).Open(isBought);
    }

    void OnMirelList(Packet packet)
    {
        if (MallProtocol.TryReadMirelList(packet, out var kind, out var rows))
            mirelList?.Show(kind, rows);
        else
            mirelList?.Refused();
    }

    void CloseMirelList()
    {
        mirelList?.CloseForMall();
        mirelList = null;
    }
}
