using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's quests: what the server says of them, their clocks, the marks above heads, and their windows.</summary>
public sealed partial class ZyrQuestFeature : WorldFeature
{
    // Looked at once a second, a countdown would skip numbers: each look comes a part of a frame late.
    const double ClockStep = 0.2;
    const int MostFailuresLogged = 20;

    readonly Dictionary<uint, QuestSlotTimer> timers = [];
    readonly List<uint> tracked = [];
    readonly HashSet<uint> marked = [];
    readonly List<uint> unmarked = [];
    readonly List<string> notices = [];

    QuestTalks? talks;
    QuestAbandon? abandon;
    Task<QuestData>? loading;
    ZyrQuestWindow? list;
    ZyrQuestDetailWindow? detail;
    ZyrQuestTracker? tracker;
    bool trackerFailed, isChanged, marksChanged;
    double nextStep;
    int failures;

    /// <summary>Shows where a quest leads; gets the quest's code name.</summary>
    public Action<QuestProgress, string?>? ShowOnMap { get; set; }

    /// <summary>Walks there: quest, its code name and its name.</summary>
    public Func<QuestProgress?, string?, string?, bool>? GoTo { get; set; }

    public QuestBook Book { get; private set; } = new();

    /// <summary>Empty until they have been read.</summary>
    public QuestData Quests { get; private set; } = QuestData.Empty;
    public bool IsTalking => talks?.IsTalking == true;

    internal uint WorldId => World.Me?.WorldId ?? MyCharacter.MainWorld;

    /// <summary>−1 while it isn't known.</summary>
    internal int MyLevel => World.Me?.Level ?? -1;

    /// <summary>A text of the quests; null before they have been read.</summary>
    public string? Text(string key) => Quests.Text(key);

    /// <summary>A quest that the player has.</summary>
    public QuestProgress? Find(uint questId) => Book.Find(questId);

    public override void Tick(float deltaTime)
    {
        if (talks == null)
            return;
        if (loading is { IsCompleted: true })
            TakeQuests();
        if (Clock.Real >= nextStep)
        {
            nextStep = Clock.Real + ClockStep;
            StepClocks();
        }
        if (marksChanged)
            ShowMarks();
        if (isChanged)
            Refresh();
        talks.Tick();
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.QuestReward, EscClose));
        Keep(World.OnEscape(EscapeOrder.QuestTalk, EscEndTalk));
        talks = new(this, World);
        abandon = new(this, World);
        loading = ZyrGameTables.Quests(World.Data);
        TakeBook();
        On(QuestProtocol.Update, OnUpdate);
        GoTo = World.QuestGo;
        Listen(() => World.QuestTextSource = Text, () => World.QuestTextSource = null);
        AttachKeys();
        On(QuestProtocol.MarkAdded, packet =>
        {
            if (QuestProtocol.TryReadMark(packet) is { } mark)
                marksChanged |= Book.SetMark(mark);
            else
                Failed(packet);
        });
        On(QuestProtocol.MarkRemoved, packet =>
        {
            if (packet.RemainingRead() >= sizeof(uint))
                marksChanged |= Book.RemoveMark(packet.ReadUInt32());
            else
                Failed(packet);
        });
        On(QuestProtocol.Talk, talks.OnPage);
        On(QuestProtocol.RewardOffer, talks.OnRewardOffer);
        On(QuestProtocol.RewardChoiceResponse, talks.OnRewardTaken);
        On(QuestProtocol.AbandonResponse, abandon.OnAnswer);
        On(QuestProtocol.RewardResponse, talks.OnRewardAsked);
        Observe(CombatProtocol.SelectAnswer, packet => talks.Partner.Answered(packet));
        Observe(NpcProtocol.OpenResponse, talks.OnNpcOpened);
        Observe(NpcProtocol.CloseResponse, _ => talks.OnNpcClosed());
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        Listen(() => World.Despawned += OnDespawned, () => World.Despawned -= OnDespawned);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Action leave = talks.Leave;
        Listen(() => World.TalkLeft += leave, () => World.TalkLeft -= leave);
        World.NpcWindow?.TalkHandler = talks.Begin;
    }

    protected override void Detached()
    {
        World.NpcWindow?.TalkHandler = null;
        Book = new();
        ShowMarks();
        talks?.Destroy();
        list?.Dispose();
        detail?.Dispose();
        tracker?.Destroy();
        (talks, abandon, list, detail, tracker, loading) = (null, null, null, null, null, null);
        tracked.Clear();
        timers.Clear();
    }

    /// <summary>Counts and logs a packet that makes no sense; the rest goes on.</summary>
    internal void Failed(Packet packet)
    {
        if (failures++ < MostFailuresLogged)
            Log.Warning($"[ZyrMobile] could not read 0x{packet.Opcode:X4} ({packet.GetBytes().Length} bytes): {ZyrErrorLog.Bytes(packet)}");
    }

    internal string? TextOf(string key) => Quests.Text(key) ?? World.Data?.Names?.Get(key);

    /// <summary>The quest's name, else its code name, else its number.</summary>
    internal string NameOf(uint questId) => Quests.Get(questId) is not { } info ? string.Create(CultureInfo.InvariantCulture, $"#{questId}")
        : info.NameKey is { } key && TextOf(key) is { Length: > 0 } name ? name : info.CodeName;

    internal WindowContext? Windows() => World.Windows(key => World.Data?.Names?.Get(key));

    void TakeQuests()
    {
        var done = loading!;
        loading = null;
        if (done.IsCompletedSuccessfully)
            Quests = done.Result;
        else
            Log.Warning($"[ZyrMobile] quest data: {done.Exception?.GetBaseException().Message ?? "not loaded"}");
        // Some clocks show 0 in place of no limit, which only the tables tell.
        foreach (var quest in Book.Active)
            if (!quest.HasTimeLimit)
                StartClock(quest);
        isChanged = true;
    }

    void TakeBook()
    {
        Book = QuestBook.Of(World.Me);
        timers.Clear();
        // On entering, the server told their times before the world was built.
        var since = World.Me?.SecondsSince ?? 0;
        foreach (var quest in Book.Active)
            StartClock(quest, since);
        isChanged = marksChanged = true;
    }

    void OnUpdate(Packet packet)
    {
        if (QuestProtocol.TryReadUpdate(packet) is not { } update)
        {
            Failed(packet);
            return;
        }
        var before = Book.Find(update.QuestId);
        if (!Book.Apply(update))
            return;
        isChanged = true;
        if (Book.Find(update.QuestId) is not { } quest)
        {
            timers.Remove(update.QuestId);
            return;
        }
        if (before == null || update.Kind == QuestUpdate.Added || (quest.Flags & QuestProgress.FlagTime) != 0)
            StartClock(quest);
        if (update.Kind != QuestUpdate.Changed)
            return;
        notices.Clear();
        QuestProtocol.TaskChangeNotices(before, quest, TextOf, notices);
        foreach (var notice in notices)
            World.Notify(NotifyKind.Quest, notice);
    }

    /// <param name="since">Seconds since the server told what is left.</param>
    void StartClock(QuestProgress quest, double since = 0)
    {
        QuestTime.ApplyNoLimitRule(quest, Quests.Get(quest.RefQuestId));
        if (!timers.TryGetValue(quest.RefQuestId, out var timer))
            timers[quest.RefQuestId] = timer = new();
        timer.Start(quest.RemainingTime, Clock.Real - since);
    }

    void StepClocks()
    {
        foreach (var quest in Book.Active)
        {
            if (!quest.HasTimeLimit || !timers.TryGetValue(quest.RefQuestId, out var timer))
                continue;
            quest.RemainingTime = timer.Time(Clock.Real);
            // Behind the loading picture he is on his way already.
            if (timer.Announce(Clock.Real, WorldId) is >= 0 and var seconds && ZyrLoadingScreen.Current == null)
                World.Notify(NotifyKind.Quest, GameTextFormat.Fill(
                    World.Text(QuestTime.TimeoutKey, "After %d seconds, the quest will complete and you will be returned to the original location from the current location."), [seconds]));
        }
        list?.ShowClocks();
    }

    void OnTeleported()
    {
        talks!.OnTeleported();
        abandon!.OnTeleported();
        TakeBook();
    }

    void OnDespawned(uint uid)
    {
        talks!.Partner.Gone(uid);
        marked.Remove(uid);
    }

    void OnSpawned(ZyrEntity entity) => marksChanged |= Book.NpcMarks.TryGetKind(entity.UniqueId, out _);

    /// <summary>Brings the marks above heads up to date; only those who have one are looked at.</summary>
    void ShowMarks()
    {
        marksChanged = false;
        unmarked.Clear();
        foreach (var uid in marked)
            if (!Book.NpcMarks.TryGetKind(uid, out _))
                unmarked.Add(uid);
        foreach (var uid in unmarked)
        {
            marked.Remove(uid);
            ZyrQuestLetter.Apply(World.Find(uid), show: false, 0, World.Data);
        }
        foreach (var uid in Book.NpcMarks.Characters)
            if (World.Find(uid) is { } entity && ZyrEntity.IsCharacterKind(entity.Kind) && Book.NpcMarks.TryGetKind(uid, out var kind))
            {
                marked.Add(uid);
                ZyrQuestLetter.Apply(entity, show: true, kind, World.Data);
            }
    }
}
