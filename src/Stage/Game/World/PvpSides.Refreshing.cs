using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Stage.Game;

// What names and plates tell of the sides. What changes is noted by id; all others are looked at now and then.
public sealed partial class PvpSides
{
    const double AllColorsEvery = 3, PlatesEvery = 1;

    double colorsDueAt, platesDueAt;
    bool recolorPlayers;

    /// <summary>Once a frame. Parties, guilds and wars change colours without telling whose.</summary>
    public void Tick()
    {
        var now = Clock.Real;
        if (!recolorPlayers && now < Math.Min(colorsDueAt, platesDueAt))
            return;
        var recolors = recolorPlayers || now >= colorsDueAt;
        recolorPlayers = false;
        platesDueAt = now + PlatesEvery;
        RefreshMe();
        if (recolors)
            colorsDueAt = now + AllColorsEvery;
        for (var i = 0; i < people.All.Count; i++)
        {
            var entity = people.All[i];
            if (entity.Kind == SpawnKind.Player && characters.TryGetValue(entity.UniqueId, out var record))
            {
                record.InMyParty = InMyParty(record.Name);
                ShowFortressSigns(entity, record);
                if (recolors)
                    entity.SetNameColor(ColorOf(entity, record));
            }
            else if (recolors && entity.Kind == SpawnKind.Guard)
                entity.SetNameColor(GuardColor(entity));
        }
        RefreshMyPlate(recolors);
    }

    void Recolor(ZyrEntity? entity)
    {
        if (entity is { Kind: SpawnKind.Player } && PkPlayer(entity.UniqueId) is { } record)
        {
            RefreshMe();
            entity.SetNameColor(ColorOf(entity, record));
        }
        else if (entity is { Kind: SpawnKind.Guard })
            entity.SetNameColor(GuardColor(entity));
    }

    void RefreshMyPlate(bool recolors)
    {
        if (my.Figure is not { Gone: false } figure)
            return;
        var me = my.Character;
        (figure.GuildId, figure.JobState, figure.JobLevel, figure.PvpState) = (models.Guild.Id, my.JobState, me.JobLevel, me.PvpState);
        figure.SetNameExtras(PlateKind.Me, people.RageTitle(me.VuveLevel, me.RefObjId, my.TitleJobState),
            WorldPeople.IsBeginner(me.AutoInvestExp) ? NameplateRules.BeginnerIcon : null, NameplateRules.JobIcon(my.JobState), iconsByOwnNameOption: true);
        ShowFortressSigns(figure, pk.Me);
        if (recolors)
            figure.SetNameColor(ColorOf(figure, pk.Me));
    }

    uint ColorOf(ZyrEntity entity, PkCharacter record)
    {
        var suit = my.InJob ? my.JobState : (byte)0;
        var color = PlayerNameColors.Of(pk, record, entity == my.Figure, suit, ZyrArenaFeature.Running, IDefendFortress, entity.NameColorArgb, out var reason);
        if (reason != PlayerNameColors.Case.Keep)
            entity.NameCase = reason;
        return color;
    }

    uint GuardColor(ZyrEntity guard)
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
        entity.SetFortressMark(mark, record.InMyParty && entity != my.Figure);
        if (GuildLineRules.PostKey(record.SiegePost) is not { } key)
            return;
        var fortress = models.Fortresses.FortressOfGuild(record.GuildName);
        var post = key.Length == 0 ? "" : data.Names?.Get(key) is { Length: > 0 } text ? text : key;
        entity.SetGuildExtras(GuildLineRules.ShowsPost(FortressWarHere, fortress, post) ? post : null, fortress == 0 ? null : ZyrNameplates.FortressPictures.Of(fortress));
    }
}
