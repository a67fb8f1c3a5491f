using System.Text.RegularExpressions;
using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Knows whom or what the player sees somewhere. People have names; which of two alike things it is, the server knew when it
/// told the game.
/// </summary>
sealed partial class Meaning(Player player)
{
    // Rows of lists, by a part of their names, with the label that says who stands there. Letters go by their senders.
    static readonly (string Row, string Name, AimKind Kind)[] rows =
        [("GDR_PARTY_SLOT", "GDR_PTYSLOT_STATIC_NAME", AimKind.Person), ("CNIFGuildGrantPowSlot", "#68", AimKind.Person), ("CNIFFriendSlot", "#341", AimKind.Person), ("CNIFLetterSlot", "#341", AimKind.Letter)];

    public const string Bag = "ifinventory";
    const string Box = "Message box", OfMarked = "#41";

    static readonly string[] answers = ["Item menu", Box, "Bag item box", "Divide box", OfMarked, "#151"];

    /// <summary>The very things on his quick places.</summary>
    readonly Dictionary<int, Goods> laid = [];

    /// <summary>He is another one after each teleport.</summary>
    MyCharacter? known;

    static WorldServices? World => WorldSteps.World?.Services;

    ServerClient? Client => player.Practice.Servers.Agent.Clients.LastOrDefault(static client => client.Character is { } who && who.Name == World?.Me?.Name);

    /// <summary>A list's button or a question: it is about what was chosen before.</summary>
    public static bool IsAnswer(Vector2 point) => WayTo(point).Any(static node => answers.Contains(node.Name));

    public static int QuickPlaceAt(Vector2 point) => WayTo(point).Any(static node => node.Name == "Combat") ? WeaponSetLayout.PotionSlot(World!.Combat!.ItemSlotAt(point)) : -1;

    public IEnumerable<Aim> At(Vector2 point)
    {
        if (World is not { MainPopup: { } bag })
            return [];
        // Boxes and menus may lie over it.
        if (WayTo(point).Any(static node => node.Name == Bag) && bag.BagSlotAt(point) is >= 0 and var place)
            return Client?.Told?.TryGetValue((byte)place, out var goods) == true ? [goods.ToAim()] : [];
        if (QuickPlaceAt(point) is >= 0 and var quick)
            return Laid(quick) is { } own ? [own.ToAim()] : [];
        foreach (var node in WayTo(point))
        {
            if (node.Name == "COS command")
                return Pet();
            if (node.Name == Box)
                return Asked();
            // A button below letters is for the one that is marked: a press may not have reached its row.
            if (node.Name == OfMarked)
                return node.Parent!.Children.Where(static row => row.Find("Bar mid")?.Get<Picture>()?.Texture == ZyrUiTextures.Get($"{CommunityUi.BarSelected}_mid.ddj")).SelectMany(Known);
            if (Array.Exists(rows, each => node.Name.Contains(each.Row)))
                return Known(node);
        }
        return [];
    }

    /// <summary>Who stands in a row.</summary>
    static IEnumerable<Aim> Known(SceneObject node)
    {
        foreach (var (row, name, kind) in rows)
            if (node.Name.Contains(row))
                return (Find(node, name) ?? throw new InvalidOperationException($"{node.Name} has no {name}")).GetBelow<Label>() is { Text.Length: > 0 } label ? [new(kind, Plain(label))] : [];
        return [];
    }

    /// <summary>Orders are for the pet that he has chosen.</summary>
    public static IEnumerable<Aim> Pet() => Chosen is { } pet ? [PetOf(pet)] : [];

    /// <summary>By which numbers the game knows some people and pets now.</summary>
    public static IEnumerable<uint> NumbersOf(HashSet<Aim> them) =>
    [
        .. VillageSteps.Everybody().Where(one => them.Contains(Aims.Person(one.DisplayName ?? ""))).Select(static one => one.UniqueId),
        .. Chosen is { } pet && them.Contains(PetOf(pet)) ? [pet.UniqueId] : Array.Empty<uint>(),
    ];

    static CosInfo? Chosen => WorldSteps.World?.Feature<ZyrCosFeature>()?.Selected;

    static Aim PetOf(CosInfo pet) => Aims.PetOf(pet.RefObjId, $"the {pet.Kind}");

    /// <summary>How many letters he has.</summary>
    public static int Letters => WorldSteps.World?.Feature<ZyrCommunityFeature>()?.Community.Letters.Count ?? 0;

    /// <summary>What he is asked.</summary>
    public static string Question()
    {
        var texts = new List<Label>();
        World?.HudRoot?.Owner.Children.FirstOrDefault(static child => child is { Name: Box, IsActive: true })?.CollectBelow(texts);
        return string.Join('\n', texts.Select(static text => text.Text));
    }

    /// <summary>Whom he is to attack.</summary>
    public static IEnumerable<Aim> Asked() => Innocent().Match(Question()) is { Success: true } found ? [Aims.Person(found.Groups[1].Value)] : [];

    /// <summary>Something comes on a quick place. The game also saves them when it follows what moves: then they mean what they meant.</summary>
    public void Lay(ServerClient client, ReadOnlySpan<byte> request, bool byHand)
    {
        if (request is not [1, var place, var kind, var where, ..] || WeaponSetLayout.RoleOf(place) != WeaponSetLayout.Role.Potion)
            return;
        if (kind != WeaponSetsProtocol.KindItem)
            laid.Remove(place);
        else if ((byHand || !laid.TryGetValue(place, out var before) || !IsHis(client, before)) && client.Told?.TryGetValue(where, out var goods) == true)
            laid[place] = goods;
    }

    /// <summary>Whoever comes, or comes back, has them as they were saved: what moved while his line broke, nobody could follow.</summary>
    void LookAtQuickPlaces(ServerClient client, MyCharacter me)
    {
        if (me == known)
            return;
        known = me;
        laid.Clear();
        foreach (var (place, kind, saved) in me.Hotkeys)
            if (kind == WeaponSetsProtocol.KindItem && client.Told?.TryGetValue((byte)saved, out var goods) == true)
                laid[place] = goods;
    }

    Goods? Laid(int quick)
    {
        if (Client is not { } client || World?.Me is not { } me)
            return null;
        LookAtQuickPlaces(client, me);
        var shown = me.Hotkeys.FindLast(key => key.Slot == quick);
        return shown.Type == WeaponSetsProtocol.KindItem && laid.TryGetValue(quick, out var goods) && goods.Item == shown.Data >> WeaponSetsProtocol.RefItemShift && IsHis(client, goods) ? goods : null;
    }

    static bool IsHis(ServerClient client, Goods goods) => client.Told?.Values.Any(each => each.ToAim() == goods.ToAim()) == true;

    static IEnumerable<SceneObject> WayTo(Vector2 point)
    {
        // Bubbles let taps through to whatever lies below.
        if (UiInput.TopAt(point) is not { } top || UiInput.HandlerAbove<ITap>(top.Object)?.Get<BubbleTouch>() != null)
            yield break;
        for (var node = top.Object; node != null; node = node.Parent)
            yield return node;
    }

    // All rows but the first name their parts after themselves, too: "#701/#341".
    static SceneObject? Find(SceneObject from, string name) =>
        from.Name.Split('/')[^1] == name ? from : from.Children.Select(child => Find(child, name)).FirstOrDefault(static found => found != null);

    static string Plain(Label label) => Tags().Replace(label.Text, "");

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags();

    [GeneratedRegex(@"\[(.+)\] is an ordinary player")]
    private static partial Regex Innocent();
}
