using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game;

// What others ask about fortresses and the player's part in them.
public sealed partial class ZyrFortressFeature
{
    readonly FortressState itemState = new();

    /// <summary>Null until the world's other features are there.</summary>
    public FortressBook? Fortresses => pages()?.Fortresses;

    /// <summary>The fortress whose world the player is in, 0 for none.</summary>
    public uint FortressHere => pages()?.FortressHere ?? 0;

    /// <summary>Null without a guild.</summary>
    public Net.Guild? MyGuild => World.Models.Guild is { Exists: true } guild ? guild : null;
    public string MyGuildName => MyGuild?.Name ?? "";

    /// <summary>The player's post in his guild's fortress, such as <see cref="FortressNpc.PostCommander"/>; 0 for none.</summary>
    public byte MyPost => MemberPost ?? 0;

    /// <summary>What items of the war ask about the fortress here.</summary>
    public FortressFacts ItemFacts => new(MyGuild != null, FortressHere, pages()?.FortressWarHere == true, Fortresses?.IsDefender(MyGuild?.Id ?? 0) == true,
        OwnerOf(FortressHere), MyGuildName, MemberPost);

    /// <summary>The same post; null without a guild.</summary>
    byte? MemberPost => MyGuild?.Find(World.Me?.Name)?.SiegePosition;

    /// <summary>Whether anybody in the guild has a post.</summary>
    public bool GuildHasPost(byte post) => MyGuild?.Members.Exists(member => member.SiegePosition == post) == true;

    /// <summary>The guild that holds a fortress; empty for nobody.</summary>
    public string OwnerOf(uint fortress) => Fortresses?.OwnerOf(fortress) ?? "";

    public bool InMyUnion(string guild)
    {
        foreach (var member in MyGuild?.Union ?? [])
            if (member.Name == guild)
                return true;
        return false;
    }

    /// <summary>What is known of the fortress that a sign of the world's map stands for; null for another sign.</summary>
    /// <param name="link">The map that it leads to.</param>
    public string? About(int link, WorldMapData maps) => !WorldMapData.IsFortressMap(link) || pages() is not { } known ? null
        : string.Join('\n', FortressMapTooltip.Lines(link, maps.Map, known.FortressWorlds, Fortresses, Lookup).Select(static line => line.Text));

    /// <summary>What decides which lines somebody offers in the fortress here.</summary>
    internal FortressNpcContext Context()
    {
        var here = FortressHere;
        return new()
        {
            Fortress = here, Owner = OwnerOf(here), HasGuild = MyGuild != null, MyGuild = MyGuildName, MyPost = MyPost, Hired = hired, GateState = gate,
            UnionGuilds = MyGuild?.Union.ConvertAll(static guild => guild.Name) ?? [],
            HasForge = Data.HasForge(here), SmithItems = Data.SmithItems(here).Count, TrainerItems = Data.TrainerItems(here).Count,
        };
    }

    /// <summary>The game's text of a skill's name.</summary>
    string SkillName(uint id) => World.Data?.Skills?.Get(id) is { NameStrId: { } name } ? Text(name, name) : "";

    FortressState ItemState()
    {
        var isKnown = Fortresses != null;
        itemState.InFortressRegion = isKnown ? FortressHere != 0 : null;
        itemState.MyFortressWarRunning = isKnown ? pages()!.MyGuildFortressWarRunning : null;
        itemState.MyGuildDefends = isKnown ? Fortresses!.IsDefender(MyGuild?.Id ?? 0) : null;
        itemState.MemberAuthority = MemberPost;
        return itemState;
    }

    /// <summary>Why a fortress's gate doesn't let the player in, as the server numbers it; 0 when it does.</summary>
    ushort GateRefusal(uint fortress) => Fortresses is not { } book ? (ushort)0 : GateTeleportRules.FortressRefusal(book.MyGuildWarFortress,
        book.IsWarRunning(book.MyGuildWarFortress), fortress, book.FirstValueOf(fortress) != 0, book.IsDefender(MyGuild?.Id ?? 0));

    short TaxForMe(uint fortress, short rate) =>
        NpcTalk.TaxRateFor(rate, fortress, MyGuild != null, Fortresses?.FortressOfGuild(MyGuildName) ?? 0, OwnerOf(fortress), InMyUnion);
}
