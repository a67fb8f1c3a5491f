using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What is used in the war for a fortress: structures for fixed spots, guards and tablets for the ground, bombs for a target.
public sealed partial class ZyrBagItemsFeature
{
    /// <summary>The parameter with the posts that may use an item.</summary>
    const int PostsParam = 5;

    readonly Func<FortressFacts> fortress;
    readonly Func<bool> rides;
    readonly FortressStructureGhosts ghosts = new();
    Placing placing;
    byte placingSlot;
    uint placingItem;
    Vector3 placingAt;
    double? builtAt;
    bool hasCastBar;

    /// <summary>The player's health while he builds, to notice a blow.</summary>
    uint myHp;

    /// <summary>All spots for structures, once they are read.</summary>
    internal Task<FortressStructureSpots>? Spots { get; set; }

    /// <summary>What the player's next tap on the world is for.</summary>
    enum Placing { None, Ground, Answer, Spot, Building }

    FortressFacts Facts()
    {
        var guild = World.Models.Guild;
        return fortress() with { HasGuild = guild.Exists, MyGuild = guild.Name, Post = guild.Find(World.Me?.Name)?.SiegePosition };
    }

    /// <summary>Chooses the spot whose model lies below a tap; false when the tap is for the world.</summary>
    public bool StructureTap(in Ray ray)
    {
        if (placing != Placing.Spot)
            return false;
        if (ghosts.HitTest(ray) is not { } spot)
        {
            EndPlacing();
            return false;
        }
        ghosts.KeepOnly(spot);
        BeginBuilding();
        return true;
    }

    /// <summary>Places the item that waits for a point of the ground; false when none does.</summary>
    public bool PlacementTap(Vector3? ground)
    {
        if (placing != Placing.Ground)
            return placing == Placing.Building;
        if (World.Player is not { Gone: false } me)
            return true;
        if (StillHolds(placingSlot, placingItem)?.Ref is not { } item)
        {
            EndPlacing();
            return true;
        }
        var isPicked = ground is { } point && me.TryNavHere(out var standing) && (ZyrNavigation.Step(ref standing, point, player: true) & NavStep.Failed) == 0;
        var at = ground ?? default;
        switch (FortressItemPlacement.Place(isPicked, Vector3.DistanceSquared(me.Position, at), item.Item?.Range ?? 0))
        {
            case FortressItemPlacement.PlaceResult.NoGround:
                EndPlacing();
                Refuse(FortressFacts.NoPlace);
                break;
            case FortressItemPlacement.PlaceResult.TooClose:
                HideDecal?.Invoke();
                Refuse(FortressFacts.NoPlace);
                break;
            case FortressItemPlacement.PlaceResult.TooFar:
                ShowDecal?.Invoke(at, FortressItemPlacement.FrameTooFar);
                Refuse(FortressFacts.TooFar);
                break;
            default:
                ShowDecal?.Invoke(at, FortressItemPlacement.FrameInReach);
                // Until he answers, the ring may have moved to a new target.
                placingAt = DecalPoint?.Invoke() ?? at;
                AskPlace(FortressItemPlacement.Of(item.Type));
                break;
        }
        return true;
    }

    void AttachFortress()
    {
        Spots ??= LoadSpots();
        Observe(CombatProtocol.Vitals, OnVitals);
        Listen(() => World.Teleported += EndPlacing, () => World.Teleported -= EndPlacing);
        Keep(World.OnEscape(EscapeOrder.FortressItem, EscEndChoice));
    }

    /// <summary>The next tap is the player's own again; false when it was.</summary>
    bool EscEndChoice()
    {
        if (placing is not (Placing.Ground or Placing.Spot))
            return false;
        EndPlacing();
        return true;
    }

    void DetachFortress()
    {
        EndPlacing();
        ghosts.Dispose();
        Spots = null;
    }

    void TickFortress()
    {
        // The dead build nothing, and a question may be closed without an answer.
        if (placing != Placing.None && World.Player is not { Gone: false, Dead: false } || placing == Placing.Answer && !IsAsking())
            EndPlacing();
        if (builtAt is { } end && Clock.Real >= end)
            FinishBuilding();
    }

    static Task<FortressStructureSpots> LoadSpots() => ZyrLoads.Run("structure spots", static () =>
    {
        return FortressStructureSpots.Load(Lines("eventzonedata.txt"), Read("Data", @"navmesh\objectstring.ifo") is { } names ? Encoding.ASCII.GetString(names) : null,
            Lines("gameworlddata.txt"), Lines("gameworldconfigdata.txt"), Lines("siegestructupgradedata.txt"));

        static IEnumerable<string> Lines(string file) => RefObjectTable.TextLines(Read("Media", RefObjectTable.TextDataDir + file));

        static byte[]? Read(string archive, string path)
        {
            try
            {
                return ClientFiles.Files.Read(archive, path);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] structure spots: {failure.Message}");
                return null;
            }
        }
    });

    /// <summary>Shows where a structure can be put up.</summary>
    async void ChooseSpot(byte slot, ZyrItem item)
    {
        if (!MayBegin())
            return;
        var loading = Spots ??= LoadSpots();
        try
        {
            // Only who uses one at once after entering has to wait.
            var all = await loading;
            if (Spots == loading && placing == Placing.None && StillHolds(slot, item.RefItemId) != null && MayBegin())
                ShowSpots(all, slot, item);
        }
        catch (Exception failure)
        {
            Spots = null;
            Log.Warning($"[ZyrMobile] structure spots: {failure.Message}");
            Refuse(FortressFacts.TooFar);
        }

        bool MayBegin()
        {
            var result = FortressStructureItems.StartCheck(FortressStructureItems.Of(item.Ref), Facts(), IsCooling(item), InventoryProtocol.ItemParam(item.Ref, PostsParam), out var code);
            if (result == FortressStructureItems.StartResult.Refused)
                Refuse(code);
            return result == FortressStructureItems.StartResult.FindSpots;
        }
    }

    void ShowSpots(FortressStructureSpots all, byte slot, ZyrItem item)
    {
        if (World is not { Player: { Gone: false } me, Me: { } character, Data: { } data })
            return;
        ghosts.Clear();
        var isCamp = FortressStructureItems.Of(item.Ref) == FortressStructureItems.Kind.BattleCamp;
        foreach (var spot in all.Of(all.WorldCode((ushort)character.WorldId), isCamp))
        {
            if (spot.Zone.Place is not { } place || World.ScenePosition(place.Region, place.X, place.Y, place.Z) is var at
                && (!FortressStructureItems.InReach(Vector3.DistanceSquared(at, me.Position), item.Ref!.Item?.Range ?? 0) || !isCamp && StandingBarricade?.Invoke(spot.Id) == true))
                continue;
            ghosts.Add(spot, data.ObjectByCodeName(spot.ModelObject)?.ModelPath is { Length: > 0 } path ? ZyrEquipment.PathOf(path) : null, at);
        }
        if (ghosts.Count == 0)
            Refuse(FortressFacts.TooFar);
        else
            (placing, placingSlot, placingItem) = (Placing.Spot, slot, item.RefItemId);
    }

    void BeginBuilding()
    {
        var name = World.Data?.DisplayName(StillHolds(placingSlot, placingItem)?.Ref) ?? "";
        (placing, builtAt) = (Placing.Building, null);
        World.MyVitals(out myHp, out _, out _, out _);
        hasCastBar = OpenCastBar?.Invoke(name, FortressStructureItems.CastMs, FinishBuilding, () =>
        {
            hasCastBar = false;
            EndPlacing();
        }) == true;
        if (!hasCastBar)
            builtAt = Clock.Real + FortressStructureItems.CastMs / 1000d;
    }

    void FinishBuilding()
    {
        hasCastBar = false;
        if (placing == Placing.Building && ghosts.First is { } spot && StillHolds(placingSlot, placingItem)?.Ref is { } item)
            UseSoon(placingSlot, FortressStructureItems.UseRequest(placingSlot, item.Type, Facts().FortressHere, spot.Id));
        EndPlacing();
    }

    /// <summary>Whoever is hit while he builds has to begin anew.</summary>
    void OnVitals(Packet packet)
    {
        if (placing != Placing.Building || CombatProtocol.ReadVitals(packet) is not { Hp: { } now } update || update.UniqueId != World.Me?.UniqueId)
            return;
        var before = myHp;
        myHp = now;
        if (now >= before || !Facts().WarHere)
            return;
        EndPlacing();
        World.SystemLine(World.Text(FortressStructureItems.InterruptKey, FortressStructureItems.InterruptFallback), type: (byte)0);
    }

    void BeginPlacing(byte slot, ZyrItem item)
    {
        var kind = FortressItemPlacement.Of(item.Ref!.Type);
        var result = FortressItemPlacement.StartCheck(kind, Facts(), IsCooling(item), InventoryProtocol.ItemParam(item.Ref, PostsParam), out var code);
        if (result == FortressItemPlacement.StartResult.Refused)
            Refuse(code);
        else if (result == FortressItemPlacement.StartResult.Box && placing != Placing.Building)
            (placing, placingSlot, placingItem) = (Placing.Ground, slot, item.RefItemId);
    }

    void AskPlace(FortressItemPlacement.Kind kind)
    {
        var number = FortressItemPlacement.BoxOf(kind);
        if (number == 0)
        {
            Place();
            return;
        }
        if (FreeBox(number) is not { } box)
            return;
        placing = Placing.Answer;
        var (key, fallback) = FortressItemPlacement.Question(kind);
        Ask(box, number, FortressItemPlacement.Width, FortressItemPlacement.Height, FortressItemPlacement.FromCentreX, FortressItemPlacement.FromCentreY,
            [Line(box.Text(key, fallback), FortressItemPlacement.TextX, FortressItemPlacement.TextY, FortressItemPlacement.TextWidth, FortressItemPlacement.TextHeight)],
            FortressItemPlacement.Buttons, answer =>
            {
                if (answer == 1 && placing == Placing.Answer)
                    Place();
                else
                    EndPlacing();
            });
    }

    void Place()
    {
        if (StillHolds(placingSlot, placingItem)?.Ref is { } item)
        {
            if (World.RegionOf(placingAt, out var local) is >= 0 and var region)
                UseSoon(placingSlot, FortressItemPlacement.UseRequest(placingSlot, item.Type, Facts().FortressHere, new((ushort)region, local.X, local.Y, local.Z)));
        }
        EndPlacing();
    }

    void UseOnTarget(byte slot, ZyrItem item)
    {
        var (type, target) = (item.Ref!.Type, World.Target?.UniqueId ?? 0);
        switch (FortressTargetItems.Check(FortressTargetItems.Of(type), Facts(), IsCooling(item), rides(), target, out var code))
        {
            case FortressTargetItems.Result.UseRefused:
                Refuse(code);
                break;
            case FortressTargetItems.Result.SkillRefused:
                World.ServerMessage(ServerMessages.Skill, code);
                break;
            case FortressTargetItems.Result.RideLine:
                World.SystemLine(World.Text(FortressTargetItems.RideKey, FortressTargetItems.RideFallback), type: (byte)0);
                break;
            case FortressTargetItems.Result.Use:
                World.TrySend(FortressTargetItems.UseRequest(slot, type, target));
                break;
        }
    }

    /// <summary>Ends whatever an item began on the ground, with its marks and its question.</summary>
    void EndPlacing()
    {
        var wasBegun = placing != Placing.None;
        (placing, builtAt) = (Placing.None, null);
        ghosts.Clear();
        if (hasCastBar)
        {
            hasCastBar = false;
            CloseCastBar?.Invoke();
        }
        if (!wasBegun)
            return;
        HideDecal?.Invoke();
        foreach (var number in (ReadOnlySpan<int>)[FortressItemPlacement.GuardBox, FortressItemPlacement.TabletBox])
            if (boxes.TryGetValue(number, out var box) && box.IsOpen)
                box.Vanish();
    }

    bool IsAsking() => boxes.TryGetValue(FortressItemPlacement.GuardBox, out var guard) && guard.IsOpen
        || boxes.TryGetValue(FortressItemPlacement.TabletBox, out var tablet) && tablet.IsOpen;

    /// <summary>Another item is being used: whatever waits for a tap is given up.</summary>
    void BeforeUse()
    {
        if (placing != Placing.Building)
            EndPlacing();
    }

    bool IsCooling(ZyrItem item) => World.ReuseDelays.LeftMs(ItemReuseDelays.KeyOf(item.Ref), Clock.Real) > 0;

    /// <summary>Shows a refusal as if it were the server's.</summary>
    void Refuse(ushort code) => popup?.FakeUseAnswer?.Invoke(code);
}
