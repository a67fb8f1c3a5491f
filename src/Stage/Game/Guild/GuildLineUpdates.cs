using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The lines with guilds above people: what they say and their colours. All of them are looked through at most once a
/// frame, after something has changed; plates draw anew only where their line differs.
/// </summary>
sealed class GuildLineUpdates
{
    readonly ZyrGuildFeature feature;
    readonly List<(uint Fortress, string Guild)> occupiers = [];
    bool changed;

    public GuildLineUpdates(ZyrGuildFeature feature)
    {
        this.feature = feature;
        Colors.IsUnion = IsUnion;
        Colors.IsAtWar = static guild => ZyrGuildFeature.AtWarWith?.Invoke(guild) == true;
    }

    public GuildNameColors Colors { get; } = new();

    Net.Guild Guild => feature.Guild;
    WorldServices World => feature.Services;

    public void Changed() => changed = true;

    public void Clear()
    {
        Colors.Clear();
        changed = false;
    }

    /// <summary>Null for those who have no guild of their own, such as animals.</summary>
    public uint? ColorFor(ZyrEntity entity) =>
        entity.IsMe || entity.Kind is SpawnKind.Player or SpawnKind.Guard or SpawnKind.Structure
            ? Colors.Set(entity.UniqueId, entity.GuildName, entity.IsMe)
            : null;

    public void Tick()
    {
        if (!changed)
            return;
        changed = false;
        // Who has left a guild is no fellow of its members any more.
        if (World.Player is { } me && !(Guild is { Exists: true, Name: "" }))
            me.SetGuild(Guild.Exists ? Guild.Name : null, feature.Me?.GrantName, mine: true);
        Colors.Recolor(World.Player?.UniqueId ?? 0);
        var entities = World.Entities;
        for (var i = 0; i < entities.Count; i++)
            if (entities[i] is { GuildName: not null, GuildLineCleared: false } entity)
                Set(entity, entity.GuildName, TitleOf(entity));
    }

    public void Set(ZyrEntity? entity, string guild, string? title) => entity?.SetGuild(guild, title, IsMine(guild) || entity.IsMe);

    public void SetTitle(string name, string title)
    {
        if (name.Length == 0)
            return;
        var entities = World.Entities;
        if (name == feature.MyName && World.Player is { GuildName: { } mine } me)
            Set(me, mine, title);
        else
            for (var i = 0; i < entities.Count; i++)
                if (entities[i] is { Kind: SpawnKind.Player, GuildName: { } guild } entity && entity.Name == name)
                {
                    Set(entity, guild, title);
                    return;
                }
    }

    public void ClearLine(uint uid)
    {
        World.Find(uid)?.ClearGuildLine();
        Colors.Remove(uid);
    }

    public void OnSpawned(ZyrEntity entity)
    {
        if (entity is { Kind: SpawnKind.Player, GuildName: { } guild } && IsMine(guild))
            Set(entity, guild, TitleOf(entity));
    }

    public void OnDespawned(uint uid) => Colors.Remove(uid);

    public void OnFortressNotice(Packet packet)
    {
        const byte all = 0;

        occupiers.Clear();
        if (!GuildNameColors.ReadOccupiers(packet, occupiers, out var kind))
            return;
        if (kind == all)
            Colors.ReleaseFortresses();
        foreach (var (fortress, guild) in occupiers)
        {
            Colors.ReleaseFortress(fortress);
            Colors.HoldForFortress(fortress, guild);
        }
    }

    bool IsMine(string guild) => Guild.Exists && Guild.Name == guild;

    // In my guild, the list of members knows it better.
    string? TitleOf(ZyrEntity entity) =>
        IsMine(entity.GuildName!) && Guild.Find(entity.Name) is { GrantName: { Length: > 0 } title } ? title : entity.GuildGrantName;

    bool IsUnion(string guild)
    {
        foreach (var member in Guild.Union)
            if (member.Name == guild)
                return true;
        return false;
    }
}
