/*
 * Follows the player's cape and fight mode from the server's packets and his own taps, and shows
 * them as marks over heads, change bars and the window of the teams. HandlePvp subscribes to the
 * packets and world events, and TickPvp moves the running switch on. The rules live in the shared
 * pvp state: it answers taps, cancels, refusals and endings with a FreePvpStep, which Run turns
 * into a request, a notice, an icon and a window change. After the state changes, the mark is put
 * again from pvp.Cape where it may differ, and the window is told through Changed.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Fights between teams, which players join by putting on a cape.
public sealed partial class ZyrPagesFeature
{
    /// <summary>
    /// The window is built on this same object, so it has no copy that would need to be kept in
    /// step.
    /// </summary>
    readonly FreePvpState pvp = new();
    /// <summary>
    /// Null until ShowTeams first needs it and again after DropPvp, hence the conditional calls.
    /// </summary>
    FreePvpWindow? pvpWindow;

    /// <summary>A switch between fighting and not fighting players runs.</summary>
    public bool ModeChanging => pvp.Lock != 0;

    /// <summary>
    /// Only the low 32 bits are kept, so the count starts again at 0 after 4,294,967,296 ms, about
    /// 49.7 days.
    /// </summary>
    static uint NowMs => (uint)(ulong)(Clock.Real * 1000);

    /// <summary>The dead player chose to rise in town.</summary>
    public static void RebirthBoxFirstButton() => Current?.ResetPvp();

    /// <summary>Opens or closes the window of the teams.</summary>
    /// <param name="fortressWarHere">Known from elsewhere: then it doesn't open.</param>
    public void ToggleFreePvp(bool fortressWarHere)
    {
        // The icon's state decides between closing and opening, not the window's own.
        if (icons.PvpWindowShown)
        {
            // With the icon on but the window not open, a tap changes nothing.
            if (pvpWindow is not { IsOpen: true })
                return;
            ShowPose(FreePvpStep.Closed);
            pvpWindow.Close();
        }
        else if (pvp.IsForced(pvp.Cape))
            World.Notice(context.Text("UIIT_MGS_ERR_FRPVP_CHANGE_TEAM", ""));
        else if (!fortressWarHere && !FortressWarHere && ShowTeams())
            pvp.OpenedByAction();
    }

    void HandlePvp()
    {
        Observe(FreePvpProtocol.ModeAnswer, OnPvpAnswer);
        Observe(FreePvpProtocol.StateBegin, OnPvpBegins);
        Observe(FreePvpProtocol.StateEnd, OnPvpEnds);
        Observe(FreePvpProtocol.FlagWorldBar, packet =>
        {
            if (FreePvpProtocol.ReadFlagWorldBar(packet, out var uid))
                CountDown(uid);
        });
        // This packet gives no id to look up here, so the bar is put over the player himself.
        Observe(FreePvpProtocol.Arena, packet =>
        {
            if (World.Me is { } me && FreePvpProtocol.IsArenaMyBar(packet))
                CountDown(me.UniqueId);
        });
        // The length is checked first because an empty answer has no result byte to read.
        Observe(LogoutProtocol.CancelResponse, packet =>
        {
            if (packet.RemainingRead() > 0 && packet.ReadUInt8() == FreePvpProtocol.AnswerOk)
                ResetPvp();
        });
        Listen(() => AudioHooks.Died += OnDied, () => AudioHooks.Died -= OnDied);
        Listen(() => World.TeleportStarted += OnReleased, () => World.TeleportStarted -= OnReleased);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.Teleported += PutOnCape, () => World.Teleported -= PutOnCape);
        // The state must know the cape before PutOnCape, which may open the window at once.
        pvp.Entered(World.Me?.FreePvp ?? FreePvpProtocol.NoCape);
        PutOnCape();
    }

    /// <summary>
    /// Clearing the field lets ShowTeams build a new window after the next attach.
    /// </summary>
    void DropPvp()
    {
        pvpWindow?.Dispose();
        pvpWindow = null;
    }

    void TickPvp()
    {
        if (pvp.Tick(NowMs))
            pvpWindow?.Changed();
    }

    /// <summary>Shows the window and the button that closes it; false when there is none.</summary>
    bool ShowTeams()
    {
        // Without a window context the field stays null, and the next call tries again.
        if (pvpWindow == null && World.Windows() is { } windows)
            pvpWindow = new(windows, pvp, World.MainPopup)
            {
                RadioTapped = (team, on) => Run(pvp.Tap(team, on, IsAlive)),
                CancelTapped = CancelTeam,
                ClosedByHand = () => ShowPose(FreePvpStep.Closed),
            };
        // Where the whole interface is hidden, it comes back with that.
        if (pvpWindow is { Stands: false })
            pvpWindow.Open();
        // Opening may leave it not standing. Then the icon stays as it was, and callers skip
        // OpenedByAction or ShownAtLogin.
        if (pvpWindow is not { Stands: true })
            return false;
        ShowPose(FreePvpStep.Open);
        pvpWindow.Changed();
        return true;
    }

    /// <summary>
    /// The second argument is true only for an object of type 1, 2, 3; a missing character or
    /// missing game data counts as false.
    /// </summary>
    void CancelTeam() => Run(pvp.Cancel(IsAlive, World.Me is { } me && World.Data?.GetObject(me.RefObjId)?.Type is { T1: 1, T2: 2, T3: 3 }));

    void HideTeams()
    {
        pvpWindow?.Close();
        ShowPose(FreePvpStep.Closed);
    }

    bool IsAlive => World.Player is { Gone: false, Dead: false };

    /// <summary>A cape that he chose comes along from place to place.</summary>
    void PutOnCape()
    {
        // The cape is read anew from the character first, since both the mark and the choice below
        // go by pvp.Cape. A team that is not forced shows the window; no team or a forced one
        // hides it.
        pvp.Cape = World.Me?.FreePvp ?? FreePvpProtocol.NoCape;
        PutMyCape();
        if (!FreePvpProtocol.IsTeam(pvp.Cape) || pvp.IsForced(pvp.Cape))
            HideTeams();
        else if (ShowTeams())
            pvp.ShownAtLogin();
    }

    void Run(FreePvpStep step)
    {
        // A negative Send means that there is nothing to ask of the server.
        if (step.Send >= 0 && ActionProtocol.PvpMode((byte)step.Send) is { } request)
            World.Send(request);
        if (step.MessageKey is { } key)
            World.Notice(context.Text(key, ""));
        // An icon of 0 leaves the shown one alone. This comes before the sync below, which goes by
        // icons.PvpWindowShown.
        if (step.Icon != 0)
            ShowPose(step.Icon);
        if (step.SyncWindow)
        {
            if (icons.PvpWindowShown)
                ShowTeams();
            else
                pvpWindow?.Close();
        }
        pvpWindow?.Changed();
    }

    void OnPvpAnswer(Packet packet)
    {
        if (!FreePvpProtocol.ReadAnswer(packet, out var result, out var uid, out var team, out var error))
            return;
        if (result == FreePvpProtocol.AnswerError)
        {
            Run(pvp.AnswerError(error));
            // A refused cancel or change of team takes away the running bar and puts the mark of
            // the present cape back over the head.
            if (error == FreePvpProtocol.ErrorCancelChangeTeam)
            {
                World.Player?.SetChangeBar(0);
                PutMyCape();
            }
        }
        else if (result == FreePvpProtocol.AnswerOk)
        {
            // The state changes only when the answer is about the player, but the cape is put on
            // whichever player in sight it names, himself included.
            if (World.Me is { } me && uid == me.UniqueId)
                Run(pvp.AnswerForMe(team, icons.PvpWindowShown));
            if (World.Find(uid) is { Kind: SpawnKind.Player } entity)
                PutCape(entity, team);
        }
    }

    /// <summary>Also in place of the mark of a team that he was about to join.</summary>
    void PutMyCape()
    {
        if (World.Player is { } player)
            PutCape(player, pvp.Cape);
    }

    /// <summary>
    /// The cape's mark is put first; PutAgain then concerns the other marks, which matter only
    /// without a cape.
    /// </summary>
    void PutCape(ZyrEntity entity, byte team)
    {
        PutMark(entity, FreePvpProtocol.CapeMark(team));
        // Who helped others before still does.
        if (!PkRules.HasCape(team))
            marks.PutAgain(entity.UniqueId);
    }

    void OnPvpBegins(Packet packet)
    {
        // Other kinds of state and steps other than 1 and 2 are left alone before any bar is
        // shown.
        if (!FreePvpProtocol.ReadStateBegin(packet, out var uid, out var kind, out var step, out var seconds) || kind != FreePvpProtocol.KindFreePvp || step is not (1 or 2))
            return;
        World.Find(uid)?.SetChangeBar(seconds);
        if (World.Me?.UniqueId != uid)
            return;
        // Began gives 0 when there is no mark to put; another value goes over the player's head
        // until PutMyCape replaces it.
        if (pvp.Began(step, seconds, NowMs) is not 0 and var mark)
            PutMark(World.Player, mark);
        pvpWindow?.Changed();
    }

    void OnPvpEnds(Packet packet)
    {
        if (!FreePvpProtocol.ReadStateEnd(packet, out var uid, out var kind))
            return;
        World.Find(uid)?.SetChangeBar(0);
        if (World.Me?.UniqueId != uid)
            return;
        // The state hears of the end of any kind, but only the end of a team fight's kind touches
        // the cape.
        Run(pvp.Ended(kind));
        if (kind == FreePvpProtocol.KindFreePvp)
            PutMyCape();
    }

    /// <summary>
    /// Anybody's bar is shown, but only the player's own also locks the state, for the same
    /// seconds, which makes ModeChanging true.
    /// </summary>
    void CountDown(uint uid)
    {
        World.Find(uid)?.SetChangeBar(FreePvpProtocol.FlagBarSeconds);
        if (World.Me?.UniqueId != uid)
            return;
        pvp.SetLock(FreePvpProtocol.FlagBarSeconds, NowMs);
        pvpWindow?.Changed();
    }

    void OnSpawned(ZyrEntity entity)
    {
        if (entity.Kind != SpawnKind.Player || entity == World.Player)
            return;
        // What was remembered under this id is dropped before the cape's mark is put. The player
        // himself is left out above, as PutOnCape serves him.
        marks.Forget(entity.UniqueId);
        if (InputsOf(entity) is { } inputs && FreePvpProtocol.IsTeam(inputs.Cape))
            PutMark(entity, FreePvpProtocol.CapeMark(inputs.Cape));
    }

    void OnDied(ZyrEntity entity)
    {
        if (entity != World.Player)
            return;
        ResetPvp();
        ShowPoses();
    }

    /// <summary>
    /// Runs when a teleport starts. The cape is not touched here: PutOnCape reads it again on
    /// arrival.
    /// </summary>
    void OnReleased()
    {
        pvp.PlayerReleased();
        World.Player?.SetChangeBar(0);
        pvpWindow?.Changed();
    }

    /// <summary>
    /// Serves death, rising in town and a cancelled logout. PutMyCape must follow the reset because
    /// it shows what pvp.Cape holds by then.
    /// </summary>
    void ResetPvp()
    {
        pvp.Reset();
        PutMyCape();
        pvpWindow?.Changed();
    }
}
