/*
 * Keeps what the server says about names in a book and copies it onto the plates of people in
 * sight. Packets for one person update the book and then his plate, and a spawn applies what the
 * book already holds. Guild packets change only the book; Tick notices its new version and goes
 * over all players, and repeats that at intervals. The palette works apart from the book's
 * entries: it is a rule that BrenxPlate calls with the game's own colour, and it exists only where
 * the server has settings.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Colours and tags that the server gives to single players, colours of guilds, and the server's own palette for all names.</summary>
public sealed class ZyrNameColorsFeature : WorldFeature
{
    /// <summary>
    /// Cells count from 0: the number is in the second and the key in the fourth, so a row needs at
    /// least four cells to be used.
    /// </summary>
    const int MaxTitles = 2000, TitleCells = 8, TitleIdCell = 1, TitleKeyCell = 3;

    // People join guilds, and guilds begin wars, without a word to this feature.
    const double GuildSeconds = 3, SweepSeconds = 10;

    readonly NameColorBook book = new();
    readonly List<(uint Guild, uint Color)> listed = [];
    NameColorPalette? palette;
    /// <summary>
    /// Null until a title is first looked up, then kept as long as this feature.
    /// </summary>
    Dictionary<uint, string>? titleKeys;
    uint myId;
    int guildsShown;
    double guildsDueAt, sweepDueAt;

    public override void Tick(float deltaTime)
    {
        var now = Clock.Real;
        // A new version is handled at once, even if no guild is left in the book, so that erased
        // colours leave the plates. The repeat every 3 s is needed only while some guild has a
        // colour.
        if (book.GuildsVersion != guildsShown || now >= guildsDueAt && book.GuildCount > 0)
        {
            (guildsShown, guildsDueAt) = (book.GuildsVersion, now + GuildSeconds);
            foreach (var entity in World.Entities)
                if (entity.Kind == SpawnKind.Player)
                    ApplyGuild(entity);
            if (World.Player is { } me)
                ApplyGuild(me);
        }
        if (now >= sweepDueAt)
        {
            sweepDueAt = now + SweepSeconds;
            // Hands the book the time and a test for who is still in sight, so it can judge which
            // people's entries to keep.
            book.Sweep(now, id => World.Find(id) != null);
        }
    }

    protected override void Attached()
    {
        On(NameColorProtocol.NameColor, packet => OnColor(packet, stall: false));
        On(NameColorProtocol.StallColor, packet => OnColor(packet, stall: true));
        On(NameColorProtocol.NameTag, OnTag);
        On(NameColorProtocol.GuildList, packet =>
        {
            if (NameColorProtocol.TryReadGuildList(packet, listed))
                book.SetGuilds(listed);
        });
        On(NameColorProtocol.GuildSet, packet =>
        {
            if (NameColorProtocol.TryReadColor(packet, out var guild, out var color))
                book.SetGuild(guild, color);
        });
        On(NameColorProtocol.GuildErase, packet =>
        {
            // Colour 0 stands for none: ApplyGuild turns it into null on its next round.
            if (NameColorProtocol.TryReadGuildErase(packet, out var guild))
                book.SetGuild(guild, 0);
        });
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        // Lets OnTeleported tell a mere change of place from a new number.
        myId = World.Me?.UniqueId ?? 0;
        if (World.ClientSettings is not { } settings)
            return;
        palette = NameColorPalette.From(settings);
        // Set only once the palette exists, because Recolor uses it without a check. Without
        // settings the hook stays unset.
        Listen(() => BrenxPlate.NameColorRule = Recolor, static () => BrenxPlate.NameColorRule = null);
        // The player's plate may have been drawn before the rule was there.
        World.Player?.BrenxChanged();
    }

    void OnColor(Packet packet, bool stall)
    {
        if (!NameColorProtocol.TryReadColor(packet, out var id, out var color))
            return;
        // Recorded even if nobody with this number is in sight; OnSpawned applies it when he
        // appears.
        book.SetColor(id, color, stall, Clock.Real);
        Apply(World.Find(id), id);
    }

    void OnTag(Packet packet)
    {
        if (!NameColorProtocol.TryReadTag(packet, out var id, out var title, out var written))
            return;
        book.SetTag(id, title, written, Clock.Real);
        Apply(World.Find(id), id);
    }

    void OnSpawned(ZyrEntity entity)
    {
        if (entity.Kind != SpawnKind.Player)
            return;
        // Both are needed: one brings what was given to the person, the other what was given to
        // his guild.
        Apply(entity, entity.UniqueId);
        ApplyGuild(entity);
    }

    // Whoever comes back under another number finds others who have the old ones.
    void OnTeleported()
    {
        if (World.Me?.UniqueId is not { } id || id == myId)
            return;
        myId = id;
        // Old numbers may now belong to others, so the entries go before the player's plate is
        // written anew from the emptied book.
        book.ClearUsers();
        Apply(World.Player, id);
    }

    void Apply(ZyrEntity? entity, uint id)
    {
        var user = book.Get(id);
        // Someone without an entry is skipped only if his plate carries nothing of this kind. If
        // it still has an old colour or tag, the lines below run with no user and clear it.
        if (entity == null || user == null && entity.BrenxOrNull is not ({ OwnColor: not 0 } or { StallColor: not null } or { Tag: not null }))
            return;
        var plate = entity.Brenx;
        plate.OwnColor = user?.NameColor ?? 0;
        // A stall colour of 0 becomes null on the plate, whereas the name colour keeps 0 as its
        // sign for none.
        plate.StallColor = user is { StallColor: not 0 } ? HudKit.Argb(BrenxTitleText.Opaque(user.StallColor)) : null;
        plate.Tag = user == null ? null : NameColorProtocol.TagText(user.TitleId, user.WrittenTag, TitleText);
        entity.BrenxChanged();
    }

    // A war shows whatever colour a guild was given.
    void ApplyGuild(ZyrEntity entity)
    {
        // When a guild with a given colour goes to war, the next round, within about 3 s, finds
        // AtWar and takes the colour off; after the war a later round puts it back.
        Vector4? color = book.GuildColor(entity.GuildId) is not 0 and var given && ZyrGuildFeature.TagColor(entity, mine: false) != GuildNameColors.AtWar
            ? HudKit.Argb(BrenxTitleText.Opaque(given))
            : null;
        // This runs for every player in each round, so an unchanged plate isn't redrawn. A missing
        // plate and no colour also count as equal.
        if (entity.BrenxOrNull?.GuildColor == color)
            return;
        entity.Brenx.GuildColor = color;
        entity.BrenxChanged();
    }

    Vector4 Recolor(ZyrEntity entity, Vector4 game)
    {
        // The player is tested first and so counts as Player whatever his kind says. Kinds not
        // listed, such as monsters, get null and keep the game's colour.
        NameColorPalette.Kind? kind = entity == World.Player ? NameColorPalette.Kind.Player : entity.Kind switch
        {
            SpawnKind.Player => NameColorPalette.Kind.Player,
            SpawnKind.Guard => NameColorPalette.Kind.Guard,
            SpawnKind.Cos => NameColorPalette.Kind.Pet,
            _ => null,
        };
        return kind is { } known ? HudKit.Argb(palette!.Remap(known, BrenxPlate.ToArgb(game), entity.NameCase, entity.BrenxOrNull?.OwnColor ?? 0)) : game;
    }

    /// <summary>
    /// Gives null for an unknown title, an empty text, or a text equal to its key, which means that
    /// no real name was found.
    /// </summary>
    string? TitleText(uint title) =>
        (titleKeys ??= ReadTitles()).TryGetValue(title, out var key) && World.Data?.Names?.Get(key) is { Length: > 0 } text && text != key ? text : null;

    static Dictionary<uint, string> ReadTitles() => ClientFiles.Table("refachievementtitles.txt", static () =>
    {
        var keys = new Dictionary<uint, string>();
        // Rows that are too short or have a blank key are passed over. If a number occurs twice,
        // the later row wins.
        foreach (var row in BrenxTitleText.Rows(ClientFiles.ReadMedia(AchievementRefs.TitlesFile), MaxTitles, TitleCells))
            if (row.Length > TitleKeyCell && row[TitleKeyCell].Trim() is { Length: > 0 } key)
                keys[BrenxTitleText.Id(row[TitleIdCell])] = key;
        return keys;
    }, static () => []);
}
