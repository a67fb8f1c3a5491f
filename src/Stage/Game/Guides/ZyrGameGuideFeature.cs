using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Game.SystemMenu;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Explains the game while it is played: it notices moments that are new to the player, asks the server to unlock the
/// page for them, and shows it.
/// </summary>
/// <param name="quests">Gives the feature that knows the player's quests.</param>
public sealed partial class ZyrGameGuideFeature(Func<ZyrQuestFeature?> quests) : WorldFeature
{
    /// <summary>Most moments that wait for the table.</summary>
    public const int MaxPending = 320;

    static ZyrGameGuideFeature? current;

    /// <summary>The player died and let himself be brought to town.</summary>
    static bool diedMode;

    Task<GameGuideData>? loading;
    GameGuideData data = GameGuideData.Empty;
    ZyrGameGuideWindow? window;

    /// <summary>A bit for each page that the player has.</summary>
    ulong unlocked;

    /// <summary>Walks to where a quest begins or goes on.</summary>
    public Func<uint, bool>? GoTo { get; set; }

    /// <summary>The player did something that the guide may explain; false without a guide.</summary>
    /// <param name="kind">See <see cref="EventGuideTable"/>.</param>
    /// <param name="condition">What exactly, by the kind.</param>
    public static bool Trigger(uint kind, uint condition)
    {
        current?.Notice(new(kind, condition, null));
        return current != null;
    }

    public static void AcademyWindowShown()
    {
        if (NoAcademy.AcademyPageOpens)
            Trigger(EventGuideTable.KindWindow, MainPopupPages.Academy);
    }

    public static void SetDiedMode(bool on) => diedMode = on;

    public void Toggle()
    {
        if (!EscClose())
            MakeWindow()?.Open();
    }

    /// <summary>Closes the guide; false when it wasn't open.</summary>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    /// <param name="page">Of a moment of play, from 1 on; 0 opens the guide at its beginning.</param>
    public void OpenEventGuide(int page) => MakeWindow()?.ShowEventGuide(page);

    public override void Tick(float deltaTime)
    {
        if (loading is { IsCompleted: true } done)
        {
            loading = null;
            if (done.IsCompletedSuccessfully)
                data = done.Result;
            else
                Log.Warning($"[ZyrMobile] game guide data: {done.Exception?.GetBaseException().Message ?? "not loaded"}");
            window?.SetData(data);
        }
        TakeEvents();
        if (levels.Observed(World.Me))
            Trigger(EventGuideTable.KindLevel, World.Me!.Level);
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Guide, EscClose));
        current = this;
        Action toggle = Toggle;
        Listen(() => World.RegisterMenu(ZyrSystemFeature.HelpMenuId, toggle), () => World.UnregisterMenu(ZyrSystemFeature.HelpMenuId, toggle));
        unlocked = World.Me?.GuideFlags ?? 0;
        loading = ZyrGameTables.Guide(World.Data);
        On(GuideRules.EventGuideResponse, OnUnlocked);
        WatchPlay();
    }

    protected override void Detached()
    {
        current = null;
        World.AlarmGuides?.Remove(AlarmGuideIds.EventGuide);
        window?.Dispose();
        (window, loading, eventsLoading, events) = (null, null, null, null);
        pending.Clear();
        levels.Observed(null);
    }

    void OnUnlocked(Packet packet)
    {
        if (!GuideRules.ReadEventGuideResponse(packet, out var bits, out _) || bits == 0)
            return;
        unlocked |= bits;
        var page = EventGuideAlarm.PageOf(bits);
        if (ZyrOptions.Get(OptionSet.GameIndex.OpenGuide))
            OpenEventGuide(page);
        else if (World.AlarmGuides is { } alarms)
        {
            var wasHidden = alarms.Has(AlarmGuideIds.EventGuide) && !alarms.IsShown(AlarmGuideIds.EventGuide);
            var (picture, glow) = AlarmGuidePictures.EventGuide;
            if (alarms.Add(AlarmGuideIds.EventGuide, picture, glow, () => OpenAlarm(page)) && wasHidden)
            {
                ZyrAudio.PlayUi(InterfaceSounds.Quest);
                alarms.SetShown(AlarmGuideIds.EventGuide, true);
            }
        }
    }

    void OpenAlarm(int page)
    {
        OpenEventGuide(page);
        World.AlarmGuides?.Remove(AlarmGuideIds.EventGuide);
    }

    ZyrGameGuideWindow? MakeWindow()
    {
        if (window == null && World.Windows(Text) is { } context)
        {
            window = new(context, Player);
            window.SetData(data);
            window.GoRequested += Go;
        }
        return window;
    }

    string? Text(string key) => data.Text(key) is { Length: > 0 } own ? own : World.Data?.Names?.Get(key);

    GuidePlayer Player() => new()
    {
        Level = World.Me?.Level ?? 0,
        Country = World.Data?.GetObject(World.Me?.RefObjId ?? 0)?.Country ?? -1,
        EventMask = unlocked,
        Completed = quests()?.Book.Completed ?? [],
        Active = [.. quests()?.Book.Active.Select(static quest => quest.RefQuestId) ?? []],
    };

    void Go(uint quest)
    {
        if (GoTo == null)
            World.Notice(World.Text("UIIT_MSG_MAP_ERR", "Does not have any information about that quest."));
        else if (GoTo(quest))
            window?.Close();
    }
}
