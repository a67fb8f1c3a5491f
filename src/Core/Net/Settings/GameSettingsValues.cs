using KestravaSecurityApi;
using static ZyrMobile.Net.ClientConfigProtocol;

namespace ZyrMobile.Net;

/// <summary>What the player has chosen on the two pages of the extra game settings, and how these pages look.</summary>
public sealed class GameSettingsValues
{
    public const int PageSlots = 12, AlertSlotCount = 6;

    /// <summary>Choices of the first page. Nothing stands at the empty one.</summary>
    public const int FpsPing = 0, InfiniteZoom = 1, BackgroundRender = 2, KeepUniqueSelected = 3, Empty = 4, BlockFriendRequests = 5,
        ShowIgnoreNotification = 6, ShowCriticalNotification = 7, DisableItemEffects = 8, DisableSkillEffects = 9,
        HidePickAttackPets = 10, HideTradePets = 11;

    /// <summary>What may sound an alert. The fourth of them is not in use.</summary>
    public const int AlertInRange = 0, AlertUnderAttack = 1, AlertSpawned = 2, AlertUnderAttackJob = 3, AlertAlchemy = 5;

    public static IReadOnlyList<bool> FirstPage { get; } = [true, false, false, false, false, false, true, true, false, false, false, false];

    public static IReadOnlyList<string> PageNames { get; } =
    [
        "Enable FPS/Ping statistics", "Enable infinite zoom", "Enable background render", "Keep Unique Selected", "", "Block Friend Requests",
        "Show ignore monster notification", "Show critical damage notification", "Disable item effects", "Disable skill effects",
        "Hide pick/attack pets", "Hide others trade pets",
    ];

    public static IReadOnlyList<int> AlertSlots { get; } = [AlertInRange, AlertUnderAttack, AlertSpawned, AlertUnderAttackJob, AlertAlchemy];

    public static IReadOnlyList<string> AlertNames { get; } =
    [
        "Unique is in range", "Character is under attack", "Unique has spawned", "Character is under attack (job mode)", "", "Alchemy tasklist completed",
    ];

    /// <summary>Keys of the game's table of sounds.</summary>
    public static IReadOnlyList<string> AlertSounds { get; } =
    [
        "snd_unique_in_range", "snd_character_under_attack", "snd_unique_spawned", "snd_character_under_attack_job", "", "snd_alchemy_completed",
    ];

    // Places on the pages, in desktop pixels.
    const int Left = 12, Right = 278, Top = 16, Step = 34, PageRows = PageSlots / 2;

    readonly bool[] page = new bool[PageSlots], alerts = new bool[AlertSlotCount];

    public GameSettingsValues() => Reset();

    public void Reset()
    {
        for (var slot = 0; slot < PageSlots; slot++)
            page[slot] = FirstPage[slot];
        Array.Clear(alerts);
    }

    public bool Page(int slot) => slot is >= 0 and < PageSlots && page[slot];
    public bool Alert(int slot) => slot is >= 0 and < AlertSlotCount && alerts[slot];

    /// <param name="zoomAllowed">Whether the server lets the player look from any distance.</param>
    /// <returns>Whether something changed.</returns>
    public bool SetPage(int slot, bool on, bool zoomAllowed)
    {
        if (slot is < 0 or >= PageSlots or Empty || slot == InfiniteZoom && !zoomAllowed || page[slot] == on)
            return false;
        page[slot] = on;
        return true;
    }

    /// <returns>Whether something changed.</returns>
    public bool SetAlert(int slot, bool on)
    {
        if (!AlertSlots.Contains(slot) || alerts[slot] == on)
            return false;
        alerts[slot] = on;
        return true;
    }

    /// <summary>Takes over what the server has kept.</summary>
    /// <param name="changedPage">Gets the choices of the first page that changed.</param>
    public void Apply(IReadOnlyList<Row> rows, bool zoomAllowed, List<int>? changedPage = null)
    {
        foreach (var row in rows)
            if (row is { Type: TypeGameSettings, Page: PageSettings } && SetPage(row.Slot, row.Value == 1, zoomAllowed))
                changedPage?.Add(row.Slot);
            else if (row is { Type: TypeGameSettings, Page: PageAlerts })
                SetAlert(row.Slot, row.Value == 1);
    }

    /// <summary>The requests that let the server keep everything.</summary>
    public List<Packet> SaveAll(bool zoomAllowed)
    {
        var all = new List<Packet>(PageSlots + AlertSlotCount);
        for (var slot = 0; slot < PageSlots; slot++)
            if (slot != Empty)
                Keep(slot, PageSettings, page[slot] && (slot != InfiniteZoom || zoomAllowed));
        foreach (var slot in AlertSlots)
            Keep(slot, PageAlerts, alerts[slot]);
        return all;

        void Keep(int slot, byte onPage, bool on) => all.Add(Save(TypeGameSettings, (byte)slot, onPage, on ? 1u : 0)!);
    }

    public static (int X, int Y) PagePlace(int slot) => (slot < PageRows ? Left : Right, slot % PageRows * Step + Top);
    public static (int X, int Y) AlertPlace(int slot) => (slot % 2 == 0 ? Left : Right, slot / 2 * Step + Top);
}
