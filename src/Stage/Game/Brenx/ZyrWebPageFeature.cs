using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>Opens web pages that the server sends, and one for whoever leaves the game. Nothing but web addresses is opened.</summary>
public sealed class ZyrWebPageFeature : WorldFeature
{
    // A server can't fill the screen with pages by sending the player from world to world.
    static readonly SendThrottle spawnGap = new(WebPageProtocol.GapSeconds), logoutGap = new(WebPageProtocol.GapSeconds);

    protected override void Attached()
    {
        On(WebPageProtocol.Opcode, OnPage);
        var farewell = WebPageProtocol.Trim(World.ClientSettings?.GetString(WebPageProtocol.LogoutSetting, null));
        if (WebPageProtocol.IsWebLink(farewell))
            Observe(LogoutProtocol.Done, _ => Open(farewell, logoutGap));
        else if (farewell != "")
            Log.Warning($"[ZyrMobile] {WebPageProtocol.LogoutSetting} is not an http(s) link: not opened");
    }

    static void OnPage(Packet packet)
    {
        if (!WebPageProtocol.TryRead(packet, out var link))
            return;
        if (WebPageProtocol.IsWebLink(link))
            Open(link, spawnGap);
        else
            Log.Warning($"[ZyrMobile] the server's link (0x{WebPageProtocol.Opcode:X4}) is not http(s): not opened");
    }

    static void Open(string link, SendThrottle gap)
    {
        if (gap.May(Clock.Real))
            Device.OpenLink(link);
    }
}
