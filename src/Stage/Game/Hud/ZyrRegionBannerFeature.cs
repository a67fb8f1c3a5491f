/*
 * Shows a banner with the area's name when RegionBannerState, asked on each tick, yields a code
 * for the region under the player. Teleports and fortress packets only set flags, which Tick reads
 * and clears. Show then records the code as shown and composes the text from the names, towns and
 * fortress owners.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows the name of an area when the player comes there.</summary>
/// <param name="fortressHere">The fortress in whose world the player is, 0 for none.</param>
public sealed class ZyrRegionBannerFeature(Func<uint> fortressHere) : WorldFeature
{
    const byte Reshow = 0;

    readonly RegionBannerState state = new();
    RegionCodeTable codes = new();
    FortressTownTable towns = new();
    RegionBannerView? view;
    bool isLoading, hasArrived = true, showsAgain;

    /// <summary>
    /// An early return leaves hasArrived and showsAgain set, so an arrival behind the loading
    /// screen is handled at the first tick after it.
    /// </summary>
    public override void Tick(float deltaTime)
    {
        // Where he can't see it, it waits.
        if (view == null || isLoading || ZyrLoadingScreen.Current != null || World.ScriptMode || !World.Player.Lives())
            return;
        var region = World.RegionOf(World.Player.Transform.Position, out _);
        var code = hasArrived ? state.Arrived(region, codes) : state.Moved(region, codes);
        hasArrived = false;
        // Nobody who fights for a fortress wants to read where he is.
        if (showsAgain && code == null && region != 0 && fortressHere() == 0)
            code = codes.CodeOf(region);
        // Dropped even when no name came of it: a request made inside a fortress isn't made up for
        // later.
        showsAgain = false;
        if (!string.IsNullOrEmpty(code))
            Show(code);
    }

    protected override void Attached()
    {
        // A failed load doesn't stop the banner. If the codes fail, both tables stay empty; if
        // only the towns fail, the codes are kept.
        try
        {
            codes = RegionCodeTable.Load(ClientFiles.Files);
            towns = FortressTownTable.Load(ClientFiles.Files);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] region banner: {failure.Message}");
        }
        if (World.HudRoot is { } root)
        {
            view = RegionBannerView.Build(root, World.Ui, World.HudScale);
            view.Owner.Index = 0;
        }
        Observe(FortressBook.Opcode, OnFortress);
        Listen(() => World.TeleportStarted += OnTeleportStarted, () => World.TeleportStarted -= OnTeleportStarted);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
    }

    protected override void Detached()
    {
        view?.Owner.Destroy();
        view = null;
        // The same values as at construction, so attaching again begins with an arrival.
        state.Clear();
        (isLoading, hasArrived, showsAgain) = (false, true, false);
    }

    void OnTeleportStarted() => isLoading = true;

    void OnTeleported() => (isLoading, hasArrived) = (false, true);

    /// <summary>
    /// The length is checked first, so an empty packet isn't read. Other values leave an earlier
    /// request standing.
    /// </summary>
    void OnFortress(Packet packet) => showsAgain |= packet.RemainingRead() > 0 && packet.ReadUInt8() == Reshow;

    void Show(string code)
    {
        state.Shown(code);
        var book = ZyrFortressFeature.Current?.Fortresses;
        // The view can't be null here, as Tick returns without one.
        view!.Show(RegionBanner.Compose(code, key => World.Data?.Names?.Get(key), towns, book == null ? null : book.OwnerOf, book == null ? null : book.MasterOf,
            World.Text(RegionBanner.TownLineKey, "")));
    }
}
