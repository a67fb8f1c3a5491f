using ZyrMobile.Engine.Drawing;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play;

/// <summary>The way into the village, and whom one meets there.</summary>
public static class VillageSteps
{
    const float Nearby = 200;
    const string OpenStall = "GDR_STALL_GREETING", Bag = "Main popup";

    public static ZyrEntity Me => Everybody().First(static one => one.IsMe);

    /// <summary>What he has left of his health, and all of it.</summary>
    public static (uint Now, uint Most) MyHealth
    {
        get
        {
            Scene.Current.First<ZyrWorld>()!.Services.MyVitals(out var now, out var most, out _, out _);
            return (now, most);
        }
    }

    /// <summary>From the title to the first look at the village.</summary>
    public static async Task ToVillage(this Player player)
    {
        await player.ToCharacters();
        await player.EnterVillage();
    }

    /// <summary>Enters with the first character.</summary>
    public static async Task EnterVillage(this Player player)
    {
        await player.EnterWorld();
        await player.SeeWorld("the village shows");
        player.Hurry();
        await player.Pause(1);
    }

    public static async Task SeeVillage(this Player player)
    {
        await player.SeeWorld("the village shows");
        await player.Pause(1);
    }

    /// <summary>Some ways lead far away.</summary>
    public static async Task BackToVillage(this Player player)
    {
        if (Nearest(Names.Objects.Smith) != null || WorldSteps.World?.Services.Me?.Name is not { } name)
            return;
        player.Practice.Servers.Summon(name, Names.Gates.Village);
        await player.Pause(1);
        await player.SeeWorld("the village shows again");
        await player.Pause(1);
    }

    /// <summary>Puts away what a server with extra features tells first.</summary>
    public static async Task CloseNews(this Player player)
    {
        await player.See("News from Hollowbrook");
        await player.Pause(0.5);
        await player.Press(Key.Escape);
        await player.Miss("News from Hollowbrook");
    }

    /// <summary>Slides the sleeping screen awake.</summary>
    public static async Task WakeScreen(this Player player)
    {
        var slide = (await player.See("Slide")).ScreenArea;
        await player.Drag(slide.Center with { X = slide.Left + slide.Size.Y / 2 }, slide.Center with { X = slide.Right });
        await player.Miss("Slide");
    }

    /// <summary>The nearest one of a kind, also behind the camera.</summary>
    public static ZyrEntity? Nearest(uint kind, float within = Nearby) => Everybody()
        .Where(one => one.RefObjId == kind && one is { Dead: false, Disappearing: false, Model: not null } && Away(one) < within)
        .MinBy(Away);

    /// <summary>Looks round for the nearest one of a kind.</summary>
    public static async Task<ZyrEntity> Spot(this Player player, uint kind, string what, float within = Nearby)
    {
        ZyrEntity? one = null;
        // Where one was slain, it takes its time until the next one comes.
        await player.Until(() => (one = Nearest(kind, within)) != null, $"{what} is near", 40);
        await player.LookAt(one!);
        return one!;
    }

    static async Task LookAt(this Player player, ZyrEntity one)
    {
        for (var tries = 0; tries < 10 && SeenAt(one) == null; tries++)
        {
            var view = Scene.Current.First<ZyrCameraRig>();
            view?.TurnToward(one.Position);
            // What is tapped while the view still turns is missed.
            await player.Pause(0.9);
            if (SeenAt(one) != null)
                return;
            // Up a slope he stands above the picture: one looks up to him.
            view?.Pitch = 0;
            await player.Frames(2);
        }
    }

    /// <summary>Taps somebody where he stands now.</summary>
    public static async Task Tap(this Player player, ZyrEntity one)
    {
        await player.LookAt(one);
        await player.Tap(SeenAt(one) ?? throw new InvalidOperationException($"{one.DisplayName} is out of view"));
    }

    /// <summary>Taps somebody until he is chosen: others may step into the way.</summary>
    public static async Task Choose(this Player player, ZyrEntity one)
    {
        await player.TryToChoose(one);
        await player.Until(() => ZyrNameplates.SelectedUid == one.UniqueId, $"{one.DisplayName} is chosen");
    }

    /// <summary>The same for somebody who may fall meanwhile.</summary>
    public static async Task TryToChoose(this Player player, ZyrEntity one)
    {
        for (var tries = 0; tries < 10 && ZyrNameplates.SelectedUid != one.UniqueId && one is { Gone: false, Dead: false }; tries++)
        {
            await player.Tap(one);
            await player.Pause(1);
            // Whoever stood in front of him has begun a talk, which now lies over both.
            if (Scene.Current.First<ZyrWorld>()?.Services.NpcWindow is { TalkShown: true })
                await player.Press(Key.Escape);
        }
    }

    /// <summary>Turns the picture so that somebody stands beside the player, not behind him.</summary>
    public static async Task LookFromTheSide(this Player player, ZyrEntity other)
    {
        var way = other.Position - Me.Position;
        Scene.Current.First<ZyrCameraRig>()?.TurnToward(Me.Position + new Vector3(way.Z, 0, -way.X));
        await player.Pause(0.7);
    }

    /// <summary>Looks at somebody of a kind, goes up to him and begins a talk.</summary>
    public static async Task TalkTo(this Player player, uint kind)
    {
        ZyrEntity? partner = null;
        await player.Until(() => (partner = Everybody().Where(one => one.RefObjId == kind && one.Model != null).MinBy(Away)) != null, "the partner is there");
        var talk = Scene.Current.First<ZyrWorld>()!.Services.NpcWindow!;
        var isBagOpen = Finder.Find(Bag) != null;
        for (var tries = 0; tries < 10 && !(talk.TalkShown && talk.Npc == partner); tries++)
        {
            Scene.Current.First<ZyrCameraRig>()?.TurnToward(partner!.Position);
            await player.Pause(0.7);
            // Others may sit before him; his head is seen above theirs. A talk that has opened by now would take the tap, and
            // so would a button over him.
            if (!talk.IsOpen && SeenAt(partner!, tries % 2 * partner!.Height552 * 0.4f) is { } place && UiInput.TopAt(place) == null)
                await player.Tap(place);
            await player.Pause(1.5);
            var isStall = Finder.Find(OpenStall) != null;
            if (talk.IsOpen ? talk.Npc == partner : !isStall && tries % 2 == 0)
                continue;
            // Somebody else stands between them, perhaps with a stall: he leaves her and goes nearer.
            if (talk.IsOpen || isStall)
            {
                await player.Press(Key.Escape);
                await player.Until(() => !talk.IsOpen && Finder.Find(OpenStall) == null, "it was somebody else");
                // It has opened beside the stall.
                if (!isBagOpen && Finder.Find(Bag) != null)
                    await player.Press(Key.Escape);
            }
            const float armsLength = 15;
            Scene.Current.First<ZyrWorld>()!.Services.WalkTo(partner!.Position + Vector3.Normalize(Me.Position - partner.Position) * armsLength);
            await player.Pause(3);
        }
        await player.Until(() => talk.TalkShown && talk.Npc == partner, $"{partner!.DisplayName} talks");
        await player.Pause(0.3);
    }

    /// <summary>Waits until a sign really shows over somebody's head.</summary>
    public static Task SeeMark(this Player player, ZyrEntity who) => player.Until(() =>
    {
        var effects = new List<ZyrEffect>();
        who.Owner.CollectBelow(effects, inactiveToo: false);
        return effects.Exists(static sign => sign is { Hidden: false, Owner.Parent.Name: "quest letter" or "head mark" });
    }, $"there is a sign over {who.DisplayName}");

    public static async Task SeeMark(this Player player, uint kind)
    {
        ZyrEntity? who = null;
        await player.Until(() => (who = Everybody().Find(one => one.RefObjId == kind && one.Model != null)) != null, "the bearer is there");
        await player.SeeMark(who!);
    }

    /// <summary>Begins a talk with somebody who is hard to tap: others like to stand before him, or it is dark.</summary>
    public static async Task SpeakTo(this Player player, uint kind)
    {
        var services = WorldSteps.World!.Services;
        await player.Until(() => Everybody().Exists(one => one.RefObjId == kind && one.Model != null), "the partner is there");
        services.Select(Everybody().Find(one => one.RefObjId == kind)!.UniqueId);
        await player.Until(() => services.NpcWindow is { TalkShown: true, Npc: { } npc } && npc.RefObjId == kind, "he talks");
        await player.Pause(0.5);
    }

    /// <summary>Has the neighbour take him into her party.</summary>
    public static async Task JoinNeighbour(this Player player)
    {
        WorldSteps.World!.Services.Send(ChatProtocol.Say(ChatType.Private, 0, "invite me", Names.People.Neighbour));
        await player.See("Accept party invitation?");
        await player.Pause(0.5);
        await player.Tap("Accept");
        await player.Until(static () => WorldSteps.World!.Services.IsPartyMember(Names.People.Neighbour), "they go together");
    }

    /// <summary>Uses something in the bag that calls a beast.</summary>
    public static async Task Call(this Player player, uint item, uint kind)
    {
        await player.Use(item);
        await player.Press(Key.I);
        await player.Until(() => Nearest(kind) != null, "the call is heard");
        await player.Pause(1);
    }

    /// <summary>Where something lies in the bag.</summary>
    public static byte PlaceOf(uint item)
    {
        var bag = WorldSteps.World!.Services.Inventory!;
        return bag.BagSlots.First(slot => bag.Get(slot)?.RefItemId == item);
    }

    /// <summary>Opens the bag and uses something in it.</summary>
    public static async Task Use(this Player player, uint item)
    {
        await player.Press(Key.I);
        await player.Pause(0.5);
        await player.Tap($"Slot {PlaceOf(item)}");
        await player.Tap("Use");
    }

    /// <summary>Gives a tame wolf its name.</summary>
    public static async Task NameWolf(this Player player, string name)
    {
        await player.Press(Key.Insert);
        await player.Tap("GDR_COS_INFO_NAME_BTN");
        await player.Pause(0.5);
        await player.Type(name);
        await player.Press(Key.Enter);
        await player.Picture("name");
        await player.Press(Key.Enter);
        await player.Until(() => IsWolfCalled(name), "all see its name");
        await player.Press(Key.Insert);
    }

    /// <summary>Whether it is so over its head and among the player's pets.</summary>
    public static bool IsWolfCalled(string name) => Nearest(Names.Objects.TameWolf) is { Plate.Name: { } shown } wolf && shown.Contains(name)
        && WorldSteps.World!.Feature<ZyrCosFeature>()!.Find(wolf.UniqueId)?.Name == name;

    /// <summary>Calls a horse and mounts it.</summary>
    public static async Task CallHorse(this Player player)
    {
        await player.Call(Names.Objects.Bridle, Names.Objects.Horse);
        await player.Press(Key.Home);
        await player.Until(static () => Me.RidingOn is { RefObjId: Names.Objects.Horse }, "he sits on his horse");
    }

    public static List<ZyrEntity> Everybody()
    {
        var all = new List<ZyrEntity>();
        Scene.Current.Collect(all);
        return all;
    }

    public static bool Wears(this ZyrEntity who, string model) => who.Model?.Pieces.Exists(piece => model.EndsWith(piece.Path, StringComparison.OrdinalIgnoreCase)) == true;

    public static float Away(ZyrEntity one) => Vector3.Distance(one.Position, Me.Position);

    /// <summary>His middle on the screen; null when it is not there.</summary>
    public static Vector2? SeenAt(ZyrEntity one, float above = 0)
    {
        var window = EngineHost.Current.Window;
        var at = Cameras.Main!.ToScreen(one.Position + new Vector3(0, Math.Clamp(one.Height552 / 2, 3, 7) + above, 0));
        // Bars and panels take the edges.
        return at.Z > 0 && at.X > window.Width * 0.2f && at.X < window.Width * 0.8f && at.Y > window.Height * 0.2f && at.Y < window.Height * 0.8f ? new(at.X, at.Y) : null;
    }
}
