/*
 * Turns packets about trade, academies, fortresses, missions and deaths in a fortress war into
 * lines for the player. Attached binds each opcode to a reader, mostly by way of the inherited
 * Tell. Conquests and the revival countdown need time as well: packets and deaths only start them,
 * and Tick brings out their lines later. The tables of events and world codes are loaded when
 * first asked for, while the queue, the countdown and the known rewards are emptied on detaching.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.SystemMenu;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells what happens to the player and around him beside the great news: trades, academies, fortresses that fall, missions of all.</summary>
/// <param name="structureOn">The object that stands on a place of a fortress; 0 for nothing known.</param>
public sealed class ZyrSystemLinesFeature(Func<uint, uint> structureOn) : NoticeFeature
{
    const string SafeTradeIcon = @"icon\etc\icon_safetrade_progress.ddj";

    readonly ConquestQueue conquests = new();
    readonly ReviveCountdown revival = new();
    /// <summary>
    /// Rewards already known, filled from the packets, so that OnMission can tell a new one from a
    /// repeated one.
    /// </summary>
    readonly HashSet<uint> rewards = [];
    HashSet<uint>? events;
    Dictionary<ushort, string>? worldCodes;
    /// <summary>
    /// Whether the player was dead in the last frame; the change from false to true marks the
    /// moment of death.
    /// </summary>
    bool wasDead;

    /// <summary>Whether the game files list an event.</summary>
    public bool EventKnown(uint id) => (events ??= Load(SystemLines.EventFile, SystemLines.ParseEvents)).Contains(id);

    public override void Tick(float deltaTime)
    {
        TickRevival(deltaTime);
        // The frame's time counts once, however many lines are due. With a frame of 0.02 seconds
        // the first call passes 0.02 and the following ones 0, or the queue would run too fast.
        for (var passed = deltaTime; conquests.TryTake(passed, out var text); passed = 0)
            TellBoth(text);
    }

    protected override void Attached()
    {
        On(SystemLines.SafeTrade, OnSafeTrade);
        OnAcademy(SystemLines.AcademyBuffTime, SystemLines.ReadAcademyBuffTime);
        OnAcademy(SystemLines.AcademyBuff, (packet, texts, lines) => SystemLines.ReadAcademyBuff(packet, texts, lines, World.Models.Academy));
        On(LobbyUnity.BillingNotice, packet => Tell(packet, SystemLines.ReadBillingNotice));
        Observe(NoticeProtocol.FortressWar, OnFortress);
        Observe(NoticeProtocol.UniqueNotify, packet => Tell(packet, (packet, texts, lines) => SystemLines.ReadTombRefusal(packet, texts, lines, WorldCode)));
        Observe(StateProtocol.Points, packet => Tell(packet, SystemLines.ReadApPoints));
        Observe(ServerEventProtocol.Update, OnMission);
        Observe(InventoryProtocol.UseResponse, packet =>
        {
            if (InventoryProtocol.ReadUse(packet) is { Success: true } use && ItemUseRules.IsResurrectScroll(new(use.TypeId)))
                StopReviveCountdown();
        });
        Listen(() => World.Teleported += TellRunningEvents, () => World.Teleported -= TellRunningEvents);
        // The event only fires at the next teleport, so what runs now is told at once.
        TellRunningEvents();
    }

    protected override void Detached()
    {
        conquests.Clear();
        revival.Stop();
        rewards.Clear();
        wasDead = false;
    }

    /// <summary>
    /// NoAcademy is asked at each packet, not when the handler is bound, so its answer may change
    /// while this is attached.
    /// </summary>
    void OnAcademy(ushort opcode, Reader read) => On(opcode, packet =>
    {
        if (!NoAcademy.Drops(opcode))
            Tell(packet, read);
    });

    void OnSafeTrade(Packet packet)
    {
        // There are three answers: true sets the timer, false removes it, and null leaves the
        // board as it is.
        var runs = SystemLines.SafeTradeRuns(packet);
        if (runs == true)
            World.Buffs?.Board?.SetTimer(BoardTimers.SafeTrade, SafeTradeIcon, ends: 0, total: 0,
                _ => World.Text("UIIT_STT_SAFETRADE_PROGRESS", "Safe trade is in progress."));
        else if (runs == false)
            World.Buffs?.Board?.RemoveTimer(BoardTimers.SafeTrade);
        // SafeTradeRuns has moved the read position, and the reader of the lines needs the whole
        // packet.
        packet.SeekRead(0, SeekOrigin.Begin);
        Tell(packet, (packet, texts, lines) => SystemLines.ReadSafeTrade(packet, texts, lines, World.NpcWindow?.SafeTradeState is > 0));
    }

    // What stood there is asked before the map takes the same notice: whoever came last hears it first.
    void OnFortress(Packet packet)
    {
        Tell(packet, (packet, texts, lines) => SystemLines.ReadStructureState(packet, texts, lines, zone => World.Data?.GetObject(structureOn(zone))));
        packet.SeekRead(0, SeekOrigin.Begin);
        // Nothing is shown here; the line waits in the queue until Tick takes it out.
        conquests.Push(SystemLines.ReadConquest(packet, Texts));
    }

    void OnMission(Packet packet)
    {
        // One opcode carries both the known rewards and a single new one. If this reader doesn't
        // take the packet, it is rewound for the other.
        if (SystemLines.ReadKnownRewards(packet, rewards))
            return;
        packet.SeekRead(0, SeekOrigin.Begin);
        if (!SystemLines.ReadMissionReward(packet, out var reward))
            return;
        // Add stands last because it changes the set: other kinds of reward never get in, nor does
        // anything once MostRewards is reached. The same id sent twice gives true, then false;
        // with a full set even an unseen id counts as not new.
        var isNew = reward.Kind == SystemLines.RewardExpUp && rewards.Count < SystemLines.MostRewards && rewards.Add(reward.RewardId);
        var line = SystemLines.MissionRewardLine(reward, Texts, id => World.Data?.Skills?.Get(id)?.Params, isNew, out var sound);
        if (sound != null)
            ZyrAudio.Existing?.PlayPath(sound, World.Player is { Gone: false } me ? me.Position : null);
        TellBoth(line);
    }

    void TellRunningEvents()
    {
        if (World.Me is { Events.Count: > 0 } me)
            World.SystemLine(SystemLines.RunningEvents(me.Events, EventKnown, Texts), SystemLineKind.Plain);
    }

    /// <summary>Whoever was given a new life doesn't wait for the next one.</summary>
    public void StopReviveCountdown() => revival.Stop();

    /// <summary>
    /// Only the frame of death can start the countdown. Dying elsewhere and then finding a fortress
    /// war around doesn't, and neither does staying dead after StopReviveCountdown, since wasDead
    /// remains true until he lives again. A missing player counts as not dead and stops it. In the
    /// last branch the countdown is ticked before LogoutSeconds is looked at, so it runs on even
    /// when its line is withheld.
    /// </summary>
    void TickRevival(float deltaTime)
    {
        var isDead = World.Player is { Gone: false, Dead: true };
        if (isDead && !wasDead && World.FortressWarHere)
        {
            revival.Start();
            TellRevival();
        }
        else if (!isDead)
            revival.Stop();
        else if (revival.Tick(deltaTime) && ZyrSystemFeature.LogoutSeconds > 0)
            TellRevival();
        wasDead = isDead;
    }

    void TellRevival() => World.Warn(Texts.Fill(ReviveCountdown.LineKey, revival.Seconds));

    void TellBoth(string? text)
    {
        World.SystemLine(text, SystemLineKind.Plain);
        World.Warn(text);
    }

    /// <summary>
    /// Null for a world that isn't listed, and for all of them if the file couldn't be loaded.
    /// </summary>
    string? WorldCode(ushort world) => (worldCodes ??= Load(SystemLines.WorldFile, SystemLines.ParseWorldCodes)).GetValueOrDefault(world);

    /// <summary>
    /// On failure it logs and returns an empty collection, which the callers keep, so a missing
    /// file isn't read again at each question.
    /// </summary>
    static T Load<T>(string file, Func<IEnumerable<string>, T> parse) where T : new()
    {
        try
        {
            return parse(RefObjectTable.TextLines(ClientFiles.Files.Read("Media", RefObjectTable.TextDataDir + file)));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {file}: {failure.Message}");
            return new();
        }
    }
}
