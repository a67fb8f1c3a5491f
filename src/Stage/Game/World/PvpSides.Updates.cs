using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the server tells of crimes, capes, guilds, wars and jobs.
public sealed partial class PvpSides
{
    void HandleUpdates(WorldLine line)
    {
        line.Observe(PkRules.State, OnState);
        line.Observe(PkRules.PvpMode, packet =>
        {
            if (PkRules.TryReadPvpMode(packet, out var uid, out var cape))
                SetCape(uid, cape);
        });
        line.Observe(PkRules.GuildTag, OnGuildTag);
        line.Observe(GuildProtocol.GuildLineCleared, packet =>
        {
            if (GuildProtocol.TryReadGuildLineCleared(packet, out var uid))
                SetGuild(uid, null, 0, GuildProtocol.PositionNone);
        });
        line.Observe(GuildProtocol.PositionChanged, packet =>
        {
            if (GuildProtocol.TryReadPositionChanged(packet, out var name, out var post))
                foreach (var (_, record) in characters)
                    if (record.IsPlayer && record.Name == name)
                        record.SiegePost = post;
        });
        line.Observe(PkRules.GuildFlag, packet =>
        {
            if (PkRules.TryReadGuildFlag(packet, out var flag, out var guild))
                PkRules.ApplyGuildFlag(pk.WarGuildIds, guild, flag);
        });
        line.Observe(GuildWarProtocol.WarList, packet =>
        {
            if (packet.GetBytes() is [not 0, ..])
                pk.WarGuildIds.Add(models.Guild.Id);
            recolorPlayers = true;
        });
        line.Observe(GuildProtocol.Update, packet => recolorPlayers |= PlayerNameColors.RecolorsOnGuildUpdate(packet.GetBytes()));
        line.Observe(PartyProtocol.Update, _ => recolorPlayers = true);
        line.Observe(PartyProtocol.Info, _ => recolorPlayers = true);
        line.Observe(JobSuitRules.StateUpdate, OnJob);
    }

    /// <summary>Somebody put on a cape for free fights, or took it off. All who ask about it learn it from here.</summary>
    public void SetCape(uint uid, byte cape)
    {
        if (uid == my.UniqueId)
            my.Character.FreePvp = cape;
        else if (characters.TryGetValue(uid, out var record) && record.IsPlayer)
            record.Cape = cape;
        if (people.Find(uid) is { Kind: SpawnKind.Player } entity)
            entity.PvpCape = cape;
    }

    void OnState(Packet packet)
    {
        const byte pvp = 7;

        if (!PkRules.TryReadState(packet, out var uid, out var kind, out var value) || kind != pvp)
            return;
        var name = SetPvpState(uid, value);
        Recolor(people.Find(uid));
        if (value == 0 && name == pk.Engaged)
            pk.Engaged = "";
    }

    void OnGuildTag(Packet packet)
    {
        if (!PkRules.TryReadGuildTag(packet, out var uid, out var guild, out var name, out var post, out var flag))
            return;
        if (flag is { } war)
            PkRules.ApplyGuildTagFlag(pk.WarGuildIds, guild, war);
        SetGuild(uid, name.Length == 0 ? null : name, guild, post);
    }

    /// <param name="name">Null without a guild.</param>
    void SetGuild(uint uid, string? name, uint guild, byte post)
    {
        if (characters.TryGetValue(uid, out var record) && record.IsPlayer)
            (record.GuildName, record.GuildId, record.SiegePost) = (name, guild, post);
        people.Find(uid)?.GuildId = guild;
    }

    void OnJob(Packet packet)
    {
        if (!JobSuitRules.TryReadStateUpdate(packet, out var update))
            return;
        var entity = people.Find(update.UniqueId);
        if (update.Job is { } job)
        {
            if (update.UniqueId == my.UniqueId)
                my.SetJob(job);
            else if (characters.TryGetValue(update.UniqueId, out var record))
                record.JobState = job;
            if (entity is { Kind: SpawnKind.Player or SpawnKind.Cos })
                entity.JobState = job;
            if (entity is { Kind: SpawnKind.Player, IsMe: false })
                entity.SetJobIcon(NameplateRules.JobIcon(job));
            platesDueAt = 0;
        }
        if (update.Pvp is { } pvp)
        {
            SetPvpState(update.UniqueId, pvp);
            Recolor(entity);
        }
        if (update.Job != null && entity != null)
            JobChanged?.Invoke(entity);
    }

    /// <summary>Somebody wears another job suit, or none.</summary>
    public event Action<ZyrEntity>? JobChanged;

    /// <returns>Whose it is, as far as he is known.</returns>
    string? SetPvpState(uint uid, byte value)
    {
        if (people.Find(uid) is { } entity)
            entity.PvpState = value;
        if (uid == my.UniqueId)
        {
            my.Character.PvpState = value;
            return my.Character.Name;
        }
        if (!characters.TryGetValue(uid, out var record))
            return null;
        record.PvpState = value;
        return record.Name;
    }
}
