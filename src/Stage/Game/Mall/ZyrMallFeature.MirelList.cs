using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Mall;

namespace ZyrMobile.Stage.Game;

// How the player's mirel came and went.
public sealed partial class ZyrMallFeature
{
    // From the first gift or question on: the server tells of gifts long before anybody asks.
    MallMirelList? mirelList;

    MallMirelList? MirelList => mirelList ??= World.Windows() is { } context ? new(context) : null;

    /// <param name="isBought">What he bought with it; otherwise what he was given.</param>
    internal void ShowMirelList(bool isBought) => MirelList?.Open(isBought);

    void OnMirelList(Packet packet)
    {
        if (MallProtocol.TryReadMirelList(packet, out var kind, out var rows))
            MirelList?.Show(kind, rows);
        else
            mirelList?.Refused();
    }
}
