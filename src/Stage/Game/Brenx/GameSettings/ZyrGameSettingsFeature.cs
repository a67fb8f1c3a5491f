using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Choices that the server keeps for each character, and alerts that sound when a great monster comes or the player is attacked.</summary>
public sealed class ZyrGameSettingsFeature(Func<ZyrUniqueHistoryFeature?> history, Func<ZyrMacroFeature?> bot) : WorldFeature
{
    /// <summary>Where the system menu finds the window.</summary>
    public const string MenuId = "brenx.gamesettings";

    /// <summary>The choice to see answer time and frame rate.</summary>
    public const int FpsPing = GameSettingsValues.FpsPing;

    /// <summary>The choices to be told of blows that pass every defence, and of critical ones.</summary>
    public const int IgnoreNotices = GameSettingsValues.ShowIgnoreNotification, CriticalNotices = GameSettingsValues.ShowCriticalNotification;

    const double KeepUniqueSeconds = 1;

    static (string Path, UniqueAlertFilter Filter)? kept;

    /// <summary>The great monsters as this window of the game has last read or written them: what differs was changed here.</summary>
    static uint[] known = [];

    readonly List<ClientConfigProtocol.Row> rows = new(64), otherRows = [];
    GameSettingsWindow? window;
    UniqueFilterWindow? filterWindow;
    double keepUniqueAt;
    int historyVersion = -1;

    /// <summary>Told all rows of each list that the server sends.</summary>
    public event Action<IReadOnlyList<ClientConfigProtocol.Row>>? RowsArrived;

    public GameSettingsValues Values { get; } = new();

    /// <summary>What the server keeps beside these settings.</summary>
    public IReadOnlyList<ClientConfigProtocol.Row> OtherRows => otherRows;

    /// <summary>Whether the server lets players see from as far as they like.</summary>
    public bool ZoomAllowed => World.ClientSettings?.GetInt(BrenxWorldSwitches.ZoomHack, 0) == 1;
    public bool BlockFriendRequests => PageOn(GameSettingsValues.BlockFriendRequests);

    /// <summary>Of which great monsters the player wants to hear: one choice for all his characters.</summary>
    public static UniqueAlertFilter UniqueFilter
    {
        get
        {
            if (kept?.Path != FilterPath)
            {
                kept = (FilterPath, LoadFilter());
                known = [.. kept.Value.Filter.Filter];
            }
            return kept.Value.Filter;
        }
    }

    public static string FilterPath => Path.Combine(Device.DataFolder, UniqueAlertFilter.Folder, UniqueAlertFilter.FileName);

    /// <summary>One of the player's choices, by its number.</summary>
    public bool PageOn(int slot) => Values.Page(slot);

    /// <summary>Whether the player wants another's pet out of sight.</summary>
    public bool PetHidden(ZyrEntity entity)
    {
        bool pets = PageOn(GameSettingsValues.HidePickAttackPets), tradePets = PageOn(GameSettingsValues.HideTradePets);
        return (pets || tradePets) && entity.Kind == SpawnKind.Cos && World.Data?.GetObject(entity.RefObjId) is { } row && HideOthersRules.PetHidden(row.Type,
            HideOthersRules.CosIsMine(ZyrCombatFeature.PkRecord(entity.UniqueId)?.OwnerUid ?? 0, World.Me?.UniqueId ?? 0), entity.Rider != null, pets, tradePets);
    }

    public bool SetPage(int slot, bool on) => Values.SetPage(slot, on, ZoomAllowed);
    public bool SetAlert(int slot, bool on) => Values.SetAlert(slot, on);

    /// <summary>Lets the server keep the choices, and this computer the great monsters.</summary>
    public void Save()
    {
        foreach (var request in Values.SaveAll(ZoomAllowed))
            World.Send(request);
        SaveFilter();
    }

    public void Open()
    {
        window ??= World.Windows() is { } context ? new(context, this) : null;
        window?.Toggle();
    }

    public void ToggleFilter()
    {
        filterWindow ??= World.Windows() is { } context ? new(context, UniqueFilter, MonsterName) : null;
        filterWindow?.Toggle();
    }

    public void HideFilter() => filterWindow?.Close();

    /// <summary>A great monster of this kind has come.</summary>
    public void UniqueSpawned(uint refObjId)
    {
        if (UniqueFilter.Passes(refObjId))
            Play(GameSettingsValues.AlertSpawned);
        UniqueFilter.AddSeen(refObjId);
    }

    /// <summary>All work that the player gave to the alchemy window is done.</summary>
    public void AlchemyDone() => Play(GameSettingsValues.AlertAlchemy);

    /// <summary>Sounds an alert if the player wants it.</summary>
    public void Play(int alert)
    {
        if (Values.Alert(alert))
            AlchemyUi.PlaySound(World.Data, GameSettingsValues.AlertSounds[alert]);
    }

    public override void Tick(float deltaTime)
    {
        FeedSeen();
        if (Clock.Real < keepUniqueAt)
            return;
        keepUniqueAt = Clock.Real + KeepUniqueSeconds;
        KeepUniqueSelected();
    }

    protected override void Attached()
    {
        Values.Reset();
        On(ClientConfigProtocol.ListOpcode, OnList);
        Observe(CombatProtocol.SkillBegin, OnSkillBegin);
        // Only servers with extra features configure the game.
        if (World.ServerConfig != null)
            Listen(() => World.RegisterMenu(MenuId, Open), () => World.UnregisterMenu(MenuId, Open));
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
    }

    protected override void Detached()
    {
        window?.Dispose();
        filterWindow?.Dispose();
        (window, filterWindow, historyVersion, RowsArrived) = (null, null, -1, null);
        otherRows.Clear();
        Values.Reset();
    }

    void OnList(Packet packet)
    {
        if (!ClientConfigProtocol.Read(packet, rows))
        {
            Log.Warning($"[ZyrMobile] game settings: a 0x{ClientConfigProtocol.ListOpcode:X4} that does not read");
            return;
        }
        Values.Apply(rows, ZoomAllowed);
        foreach (var row in rows)
            if (row.Type != ClientConfigProtocol.TypeGameSettings)
                Remember(row);
        window?.Changed();
        Handlers.Tell(RowsArrived, rows, "after the server told what it keeps");
    }

    void Remember(ClientConfigProtocol.Row row)
    {
        var at = otherRows.FindIndex(other => other.Type == row.Type && other.Slot == row.Slot);
        if (at >= 0)
            otherRows[at] = row;
        else if (otherRows.Count < ClientConfigProtocol.MaxKeptRows)
            otherRows.Add(row);
    }

    void OnSpawned(ZyrEntity entity)
    {
        if (IsUnique(entity))
            Play(GameSettingsValues.AlertInRange);
    }

    // The one that sounds depends on whether the attacker is at work.
    void OnSkillBegin(Packet packet)
    {
        if (!Values.Alert(GameSettingsValues.AlertUnderAttack) && !Values.Alert(GameSettingsValues.AlertUnderAttackJob)
            || !CombatProtocol.TryReadAttack(packet, out var caster, out var aim)
            || World.Player?.UniqueId is not (> 0 and var me) || aim != me || caster == me
            || World.Find(caster) is not { Kind: SpawnKind.Player } attacker)
            return;
        Play(JobSuitRules.InJob(attacker.JobState) ? GameSettingsValues.AlertUnderAttackJob : GameSettingsValues.AlertUnderAttack);
    }

    /// <summary>Selects the nearest great monster, so that the player doesn't lose it among others.</summary>
    void KeepUniqueSelected()
    {
        // What hunts by itself chooses its own targets, and a new one would end a talk.
        if (!PageOn(GameSettingsValues.KeepUniqueSelected) || World.Player is not { Gone: false } me || bot() is { BotRunning: true }
            || World.IsHeld(Holds.Actions | Holds.Bot))
            return;
        // From farther away nobody stays selected.
        const float range = TargetRange.Keep;
        var (entities, nearest, least) = (World.Entities, default(ZyrEntity), range * range);
        for (var i = 0; i < entities.Count; i++)
            if (entities[i] is { Gone: false, Dead: false, LifeDead: false } entity && IsUnique(entity)
                && Vector3.DistanceSquared(entity.Position, me.Position) is var apart && apart < least)
                (nearest, least) = (entity, apart);
        if (nearest != null && World.Target?.UniqueId != nearest.UniqueId)
            World.Select(nearest.UniqueId);
    }

    static bool IsUnique(ZyrEntity entity) => entity is { Kind: SpawnKind.Monster, Rarity: MonsterRarity.Unique };

    void FeedSeen()
    {
        if (history()?.Book is not { } book || book.Version == historyVersion)
            return;
        historyVersion = book.Version;
        foreach (var entry in book.Entries)
            UniqueFilter.AddSeen(entry.RefObjId);
    }

    string MonsterName(uint refObjId) => World.Data is { } data ? data.DisplayName(data.GetObject(refObjId)) ?? "" : "";

    static UniqueAlertFilter LoadFilter()
    {
        var filter = new UniqueAlertFilter();
        try
        {
            var file = new FileInfo(FilterPath);
            if (file is { Exists: true, Length: > UniqueAlertFilter.MaxFileBytes })
                Log.Warning($"[ZyrMobile] {UniqueAlertFilter.FileName} is too big: not read");
            else if (file.Exists)
                filter.Load(File.ReadAllBytes(FilterPath));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] {UniqueAlertFilter.FileName} could not be read: {failure.Message}");
        }
        return filter;
    }

    /// <summary>Another window of the game may have saved since: only what the player has changed in this one replaces what the file has.</summary>
    static void SaveFilter()
    {
        var mine = UniqueFilter;
        var changed = known.Union(mine.Filter).Where(id => mine.In(id) != known.Contains(id)).ToList();
        if (changed.Count == 0)
            return;
        try
        {
            var all = new UniqueAlertFilter();
            if (mine.Filter.Count > 0 && File.Exists(FilterPath))
                all.Load(File.ReadAllBytes(FilterPath));
            foreach (var id in changed)
                all.Set(id, mine.In(id));
            Directory.CreateDirectory(Path.GetDirectoryName(FilterPath)!);
            // An empty file would mean all of them, which nobody chose.
            WholeFile.Write(FilterPath, (all.Filter.Count > 0 ? all : mine).Save());
            known = [.. mine.Filter];
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] {UniqueAlertFilter.FileName} could not be written: {failure.Message}");
        }
    }
}
