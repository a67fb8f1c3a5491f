namespace ZyrMobile.Stage.Game;

/// <summary>Tells the server which actions the player does, and keeps stalls out of places where the server wants none.</summary>
/// <param name="worldNumber">Which of the server's worlds the player is in; the open land is 1, and 0 is not known.</param>
public sealed class ZyrActionWndCommandFeature(Func<int>? worldNumber = null) : WorldFeature
{
    const int OpenLand = 1;

    readonly SendThrottle throttle = new(ActionWndCommandProtocol.GapSeconds);
    RegionConfigRows? regions;

    protected override void Attached()
    {
        Listen(() => ActionPage.MayPerform = MayPerform, static () => ActionPage.MayPerform = null);
        Listen(() => ActionPage.CommandPerformed += OnPerformed, () => ActionPage.CommandPerformed -= OnPerformed);
    }

    bool MayPerform(uint action)
    {
        if (action != ActionWndCommandProtocol.StallCommand || World.Player is not { } me ||
            (regions ??= ReadRegions()).StallAllowed(worldNumber?.Invoke() is > 0 and var world ? world : OpenLand, World.RegionOf(me.Position, out _)))
            return true;
        World.SystemLine(World.Text(ActionWndCommandProtocol.StallRegionTextKey, ""), SystemMessageRules.ColorSystem);
        return false;
    }

    void OnPerformed(uint action)
    {
        if (World.Me != null && throttle.May(Clock.Real))
            World.Send(ActionWndCommandProtocol.Command(action));
    }

    static RegionConfigRows ReadRegions() => ClientFiles.Table("refregionconfig.txt", static () =>
    {
        var rows = RegionConfigRows.Read(ClientFiles.ReadMedia(RegionConfigRows.File));
        Log.Info($"[ZyrMobile] refregionconfig.txt: {rows.WhitelistCount} stall_whitelist, {rows.BlacklistCount} stall_blacklist row(s)");
        return rows;
    }, static () => RegionConfigRows.None);
}
