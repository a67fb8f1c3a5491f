using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Stage.Game;

// What the war for a fortress changes in the world: whom one may attack there, and what names tell of the sides.
public sealed partial class ZyrWorld
{
    bool FortressWarHere => pages?.FortressWarHere == true;
    bool IDefendFortress => models.Fortresses.IsDefender(models.Guild.Id);

    bool IsInMyUnion(uint guild) => models.Guild.FindUnionGuild(guild) != null;

    /// <summary>How a guild stands to the player's.</summary>
    int FortressRelation(uint guild) => FortressWarSides.Relation(models.Fortresses, FortressWarHere, models.Guild.Id, guild, IsInMyUnion);

    /// <summary>Ruins are nobody's prey any more.</summary>
    bool IsFortressPrey(ZyrEntity entity) => entity is { Dead: false, Hp: > 0 } && ZyrFortressTargetsFeature.Attackable(entity.UniqueId, FortressWarHere, IDefendFortress, pk.Relation);

    /// <summary>Attacks a guard or structure, unless it is on the player's own side.</summary>
    /// <returns>True when it had to be selected for it.</returns>
    bool AttackFortress(ZyrEntity prey)
    {
        if (!IsFortressPrey(prey))
            return false;
        if (agent != null)
            Select(prey, "an attack");
        if (!ActionBusy && !ActionRefused())
            SendAttack(prey);
        return agent != null;
    }

    void SpawnFortressTarget(ZyrEntity entity, SpawnedObject record)
    {
        Feature<ZyrFortressTargetsFeature>()?.Spawned(entity, record);
        if (record.Kind == SpawnKind.Guard)
            entity.SetNameColor(GuardNameColor(entity));
    }

    HoverPick HoverFortress(ZyrEntity entity)
    {
        if (ZyrFortressTargetsFeature.Find(entity.UniqueId) is not { } target)
            return new(HoverCursorRules.Keep, true);
        var relation = pk.Relation(target.GuildId);
        if (target.Kind == SpawnKind.Guard)
            return new(HoverCursorRules.Guard(FortressWarHere, models.Guild.Id, relation), true);
        var cursor = HoverCursorRules.Structure(new(FortressWarHere, (int)entity.Hp, models.Guild.Id, IDefendFortress, target.Headquarters, relation, target.State), out var unhovered);
        return new(cursor, !unhovered);
    }

    uint GuardNameColor(ZyrEntity guard)
    {
        var guild = ZyrFortressTargetsFeature.Find(guard.UniqueId)?.GuildId ?? 0;
        var color = FortressAttackRules.GuardNameColor(FortressWarHere, guild, models.Guild.Id, pk.Relation(guild), IDefendFortress);
        return color == FortressAttackRules.NoColor ? NameplateRules.UsualColor(SpawnKind.Guard) : color;
    }

    /// <summary>The marks of those who lead a side, their posts, and the sign of the fortress that a guild holds.</summary>
    void ShowFortressSigns(ZyrEntity entity, PkCharacter record)
    {
        var mark = record.GuildName != null && FortressWarHere && ZyrOptions.Get(GameIndex.FortressWarMark)
            ? FortressWarSides.Mark(pk.Relation(record.GuildId), IDefendFortress, record.SiegePost) : null;
        entity.SetFortressMark(mark, record.InMyParty && entity != player);
        if (GuildLineRules.PostKey(record.SiegePost) is not { } key)
            return;
        var fortress = models.Fortresses.FortressOfGuild(record.GuildName);
        var post = key.Length == 0 ? "" : GameText(key) is { Length: > 0 } text ? text : key;
        entity.SetGuildExtras(GuildLineRules.ShowsPost(FortressWarHere, fortress, post) ? post : null, fortress == 0 ? null : ZyrNameplates.FortressPictures.Of(fortress));
    }
}
