/*
 * Holds the player's side of guild wars: requests go out from here, packets change Book, and
 * Changed tells listeners to read it again. Attached registers the packet handlers and Detached
 * undoes the state. Book.RequestState follows a proposal: Waiting after something was sent, Asked
 * while an offer is open, Idle once a response or a timeout came. Tick runs the countdown to a
 * war's end and reports the chosen war's remaining time.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Wars between guilds: declaring them, their state and their end.</summary>
public sealed partial class ZyrGuildWarFeature : WorldFeature
{
    GuildWarRequestWindow? request;
    GuildNameFilter? filter;

    /// <summary>When the war ends that is about to, on <see cref="Clock.Real"/>, and the second that was told last.</summary>
    double? endsAt;
    /// <summary>
    /// toldSeconds belongs to the countdown, shownSecond to the chosen war's time in Tick.
    /// </summary>
    int toldSeconds, shownSecond;

    /// <summary>The warning that told it.</summary>
    string? countdown;
    /// <summary>
    /// Doubles as the sign that the end box is open, and is what World.CloseSimple gets to close
    /// it.
    /// </summary>
    Action<bool>? endQuestion;

    /// <summary>The war that the player is asked to end.</summary>
    uint endAsked;

    /// <summary>
    /// Set between Attached and Detached, otherwise null.
    /// </summary>
    public static ZyrGuildWarFeature? Current { get; private set; }

    /// <summary>The wars, or what is asked about them, changed.</summary>
    public event Action? Changed;

    public GuildWarBook Book => World.Models.GuildWars;
    public bool EndBoxOpen => endQuestion != null;
    public Net.Guild MyGuild => World.Models.Guild;
    public bool AmMaster => MyGuild.Exists && MyGuild.IsMaster(World.Me?.Name);

    internal WorldServices Services => World;
    /// <summary>
    /// Built at first use, and null as long as the guild feature has no windows; the next use tries
    /// again. Code that only wants to close an open window reads the field instead, so that it
    /// doesn't build one.
    /// </summary>
    internal GuildWarRequestWindow? Request => request ??= ZyrGuildFeature.Current?.Windows is { } context ? new(context, this) : null;

    uint MyGuildId => MyGuild.Id;
    string MyGuildName => MyGuild.Name;

    public override void Tick(float deltaTime)
    {
        CountDown();
        // The chosen war's time is on the screen.
        if (Book.Get(Book.WarChosen) is { SecondsLeft: not GuildWarRules.Unlimited and var left } && left != shownSecond)
        {
            // Noted before listeners run, so they hear once of each new value and not in every
            // frame.
            shownSecond = left;
            RaiseChanged();
        }
    }

    public void OpenDeclare() => Request?.OpenInput();

    public void OpenOffer(GuildWarOffer offer)
    {
        Request?.OpenAgree(offer);
        // Set even if no window could be opened, since the server has asked either way.
        SetState(GuildWarRules.Asked);
    }

    public void SendRequest(string enemyName, byte goal, uint period, uint gold)
    {
        World.Send(GuildWarProtocol.BuildRequest(enemyName, goal, period, gold));
        SetState(GuildWarRules.Waiting);
    }

    public void SendAnswer(bool accept)
    {
        World.Send(GuildWarProtocol.BuildAnswer(accept));
        if (!accept)
            SayBoth(Fill("UIIT_MSG_GUILDWAR_WARREFUSAL", "[%s]guild refused to participate in the war.", MyGuildName));
        // Waiting follows a yes and a no alike; the server's response sets it back to Idle.
        SetState(GuildWarRules.Waiting);
    }

    public void CloseEndBox()
    {
        // The field is emptied first, so EndBoxOpen is already false if closing the box leads back
        // here.
        var answer = endQuestion;
        endQuestion = null;
        if (answer != null)
            World.CloseSimple(answer);
    }

    /// <summary>
    /// The word list is read at the first check and kept for later ones.
    /// </summary>
    public bool NameAllowed(string name) => (filter ??= LoadFilter()).IsAllowed(name);

    public void SayBoth(string text)
    {
        World.SystemLine(text, SystemLineKind.Plain);
        World.Warn(text);
    }

    internal string Text(string key, string fallback) => LobbyText.Clean(World.Text(key, fallback));
    internal string Fill(string key, string fallback, params object?[] arguments) => LobbyText.Format(Text(key, fallback), arguments);

    protected override void Attached()
    {
        Current = this;
        On(GuildWarProtocol.Request, packet => Offered(GuildWarProtocol.TryReadOffer(packet, out var offer), offer));
        Observe(GuildWarProtocol.Answer, packet =>
        {
            // isWar picks the path, understood only tells whether the offer could be read. A
            // broken war offer is therefore logged, while a question about something else closes
            // an offer still open.
            var understood = GuildWarProtocol.TryReadQuestion(packet, out var isWar, out var offer);
            if (isWar)
                Offered(understood, offer);
            // The server waits for the answer to its latest question only.
            else if (request is { Mode: GuildWarRequestWindow.ModeAgree })
                request.Close();
        });
        // A response ends the waiting whether it is good or bad; TellRefusal speaks only of a bad
        // one.
        On(GuildWarProtocol.RequestResponse, packet =>
        {
            TellRefusal(packet);
            SetState(GuildWarRules.Idle);
        });
        On(GuildWarProtocol.EndResponse, TellRefusal);
        Observe(GuildWarProtocol.WarList, packet =>
        {
            if (!GuildWarProtocol.ReadWarList(packet, Book, MyGuildId))
                Log.Warning("[ZyrMobile] broken guild war list (0x3109)");
            // Also after a broken list, so that listeners show whatever the book holds by then.
            RaiseChanged();
        });
        Observe(GuildProtocol.Update, OnUpdate);
        Observe(GuildProtocol.InfoEnd, _ => ClearWars());
        // New character data also stops the countdown, which would otherwise go on for a war that
        // was just cleared.
        Observe(WorldProtocol.CharacterData, _ =>
        {
            ClearWars();
            StopCountdown();
        });
    }

    protected override void Detached()
    {
        request?.Dispose();
        (request, endsAt, countdown, endQuestion) = (null, null, null, null);
        // The book belongs to the world's models, not to this feature, so its wars have to be
        // cleared by hand.
        Book.Clear();
        Current = null;
    }

    static GuildNameFilter LoadFilter() => ForbiddenWords.Read(ClientFiles.Files, GuildNameFilter.Parse, static () => GuildNameFilter.Default);

    void Offered(bool understood, GuildWarOffer offer)
    {
        if (understood)
            OpenOffer(offer);
        else
            Log.Warning("[ZyrMobile] broken guild war request");
    }

    void TellRefusal(Packet packet)
    {
        // Silent on success and on a packet that can't be read.
        if (GuildWarProtocol.TryReadResult(packet, out var ok, out var error) && !ok)
            ZyrGuildFeature.Current?.SayError(error);
    }

    void SetState(byte state)
    {
        Book.RequestState = state;
        RaiseChanged();
    }

    void StopCountdown()
    {
        // The warning is taken back by its text, so this must come before countdown is set to
        // null.
        World.TakeBackWarning(countdown);
        (Book.Ending, endsAt, countdown) = (false, null, null);
    }

    void ClearWars()
    {
        Book.Clear();
        RaiseChanged();
    }

    void RaiseChanged() => Handlers.Run(Changed, "after a change of the guild's wars");
}
