using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells how the war for the fortress of the player's guild stands: how long it has to wait, and what he has done.</summary>
public sealed class ZyrFortressCountdownFeature : WorldFeature
{
    PlayerMiniInfo? panel;
    FortressBattleRanks? ranks;
    uint kills, deaths;

    /// <summary>When the next second of the waits is over, on <see cref="Clock.Real"/>; null while nobody waits.</summary>
    double? nextSecond;

    /// <summary>What notices have changed: others take them over after this feature has seen them.</summary>
    bool warChanged, gradeChanged;

    FortressBook Book => World.Models.Fortresses;

    PlayerMiniInfo? Panel => panel is { Root.Owner.Gone: false } ? panel : panel = World.HudRoot?.Owner.GetBelow<PlayerMiniInfoRef>(inactiveToo: true)?.Info;

    public override void Tick(float deltaTime)
    {
        for (; nextSecond <= Clock.Real; warChanged = true)
            nextSecond = Book.CountDown() ? nextSecond + 1 : null;
        if (warChanged)
            ShowWar();
        if (gradeChanged)
            ShowGrade();
        warChanged = gradeChanged = false;
    }

    protected override void Attached()
    {
        Observe(FortressBook.Opcode, OnNotice);
        Listen(() => World.TeleportStarted += ForgetGrade, () => World.TeleportStarted -= ForgetGrade);
        warChanged = gradeChanged = true;
    }

    protected override void Detached()
    {
        ForgetGrade();
        panel?.SetFortress(null);
        panel?.SetGrade(null, null);
        (panel, nextSecond) = (null, null);
    }

    void OnNotice(Packet packet)
    {
        if (packet.RemainingRead() == 0)
            return;
        var kind = packet.GetBytes()[0];
        if (kind == FortressBook.MyGrade && FortressCountdown.ReadGrade(packet, out var told, out var fallen))
            (kills, deaths) = (told, fallen);
        if (kind is FortressBook.List or FortressBook.SealsReleased)
            nextSecond = Clock.Real + 1;
        // A banner tells that the seals are gone: how long to wait now would only cover it.
        warChanged |= kind is FortressBook.List or FortressBook.WarBegins or FortressBook.WarEnds or FortressBook.Conquered;
        // Whoever fell and is sent back keeps his rank in sight until the server tells of it again.
        gradeChanged |= kind is FortressBook.MyGrade or FortressBook.WarEnds;
    }

    void ForgetGrade() => (kills, deaths) = (0, 0);

    void ShowWar()
    {
        var mine = Book.MyGuildWarFortress;
        if (!Book.IsWarRunning(mine))
        {
            Panel?.SetFortress(null);
            return;
        }
        var (enter, heart) = (Book.FirstValueOf(mine), Book.SecondValueOf(mine));
        Warn(heart: false, enter);
        Warn(heart: true, heart);
        Panel?.SetFortress(FortressCountdown.FortressTooltip(Lookup, World.Text(ZyrFortressFeature.Current?.Data.Fortress(mine)?.NameKey, ""), Book.OwnerOf(mine), enter, heart));
    }

    void Warn(bool heart, uint seconds)
    {
        if (FortressCountdown.NoticeDue(seconds))
            World.Warn(FortressCountdown.Notice(Lookup, heart, seconds));
    }

    void ShowGrade()
    {
        ranks ??= ClientFiles.Table(FortressBattleRanks.FileName, static () => FortressBattleRanks.Load(ClientFiles.Files), static () => new());
        var rank = World.FortressWarHere ? ranks.RankOf(kills) : (byte)0;
        if (rank == 0)
            ForgetGrade();
        Panel?.SetGrade(ranks.PictureOf(rank), rank == 0 ? null : FortressCountdown.GradeTooltip(Lookup, rank, kills, deaths));
    }

    string? Lookup(string key) => LobbyText.Clean(World.Text(key, ""));
}
