namespace ZyrMobile.Data;

/// <summary>An entry of the guide's menu.</summary>
public sealed class GuideSlot(GameGuideRow row, bool isMain)
{
    public GameGuideRow Row => row;
    public uint Id => row.Id;
    public uint ParentId => row.Link;

    /// <summary>A heading, below which others open.</summary>
    public bool IsMain => isMain;

    /// <summary>0xAARRGGBB.</summary>
    public uint Color { get; init; } = uint.MaxValue;

    /// <summary>0 for what is no quest.</summary>
    public uint QuestId { get; init; }

    /// <summary>What stands below the heading shows.</summary>
    public bool Open { get; set; }

    /// <summary>Its page is being read.</summary>
    public bool Lit { get; set; }

    /// <summary>Drawn as a page that a moment of play unlocked.</summary>
    public bool IsEventLook => !IsMain && row.Link == GameGuideData.EventBase;
}

/// <summary>What the guide needs to know of the player.</summary>
public sealed record GuidePlayer
{
    public byte Level { get; init; }

    /// <summary>0 or 1; −1 when it isn't known.</summary>
    public int Country { get; init; } = -1;

    /// <summary>A bit for each page that is unlocked.</summary>
    public ulong EventMask { get; init; }
    public IReadOnlyCollection<uint> Completed { get; init; } = [];
    public IReadOnlyCollection<uint> Active { get; init; } = [];
}

/// <summary>The guide's menu: headings that open one at a time, and what stands below them.</summary>
public sealed class GuideMenu
{
    public const int TabHelp = 0, TabGuide = 1, TabQuest = 2, MaxSlots = 4096;

    // How the window lists them, in desktop pixels.
    public const int VisibleRows = 11, RowPitch = 30, RowX = 7, RowY = 8, SlotWidth = 164, SlotHeight = 28;

    public const uint QuestAtMyLevel = 0xFFFFD953, QuestBelow = 0xFFFFFFFF, QuestAbove = 0xFFFD3B3B, QuestDone = 0xFF999999, MainTitleColor = 0xFFEFDAA4;

    readonly List<GuideSlot> all = [], shown = [], opened = [];
    readonly Dictionary<uint, GuideSlot> byId = [];

    public int Tab { get; private set; }
    public IReadOnlyList<GuideSlot> All => all;

    /// <summary>Those in view, from the top down.</summary>
    public IReadOnlyList<GuideSlot> Shown => shown;

    /// <summary>How far a list of fixed rows can scroll.</summary>
    public static int ScrollMax(int count, int visible, int columns)
    {
        columns = Math.Max(columns, 1);
        return visible >= count ? 0 : (count - visible + columns - 1) / columns;
    }

    public void Build(int tab, GameGuideData? data, GuidePlayer? player)
    {
        all.Clear();
        shown.Clear();
        opened.Clear();
        byId.Clear();
        Tab = tab;
        if (data == null)
            return;
        player ??= new();
        switch (tab)
        {
            case TabHelp:
                AddHelp(data);
                break;
            case TabGuide:
                foreach (var row in data.Rows)
                    if (GuideRules.EventUnlocked(player.EventMask, row.Id))
                        Add(new(row, isMain: false), isShown: true);
                break;
            case TabQuest:
                AddQuests(data, player);
                break;
        }
    }

    public GuideSlot? Find(uint id) => byId.GetValueOrDefault(id);

    /// <summary>Opens a heading and closes the one that was open; an open one closes.</summary>
    public void ClickMain(GuideSlot? main)
    {
        if (main is not { IsMain: true })
            return;
        foreach (var below in opened)
            shown.Remove(below);
        opened.Clear();
        var opens = !main.Open;
        foreach (var slot in all)
            if (slot.IsMain)
                slot.Open = opens && slot == main;
        if (!opens)
            return;
        // Players know them in this order: the last of the table comes first.
        opened.AddRange(all.Where(slot => !slot.IsMain && slot.ParentId == main.Id).Reverse());
        var at = shown.IndexOf(main);
        shown.InsertRange(at < 0 ? shown.Count : at + 1, opened);
    }

    /// <summary>Lights the entry whose page is read, and all that stand for the same.</summary>
    public void ClickSub(GuideSlot? sub)
    {
        if (sub is { IsMain: false })
            LightOnly(sub.Id);
    }

    public void LightOnly(uint id)
    {
        foreach (var slot in all)
            if (!slot.IsMain)
                slot.Lit = slot.Id == id;
    }

    void AddHelp(GameGuideData data)
    {
        foreach (var row in data.Rows)
            if (row.Id < GameGuideData.EventBase && (row.IsMain || row.IsSub))
                AddListed(row);
    }

    void AddQuests(GameGuideData data, GuidePlayer player)
    {
        var byCondition = new Dictionary<string, QuestInfo>(StringComparer.Ordinal);
        foreach (var quest in GuideRules.QuestCandidates(data.Quests, player.Level, player.Completed, player.Active))
            if (quest.PayConditionKey != null)
                byCondition.TryAdd(quest.PayConditionKey, quest);
        foreach (var row in data.Rows)
            if (row.Id < GameGuideData.QuestBase)
                continue;
            else if (row.IsMain)
                AddListed(row);
            else if (row is { IsSub: true, TextKey: { } key } && byCondition.TryGetValue(key, out var quest))
                Add(new(row, isMain: false) { QuestId = quest.Id, Color = GuideRules.QuestColor(quest.Level, player.Level, player.Completed.Contains(quest.Id)) }, isShown: false);
    }

    void AddListed(GameGuideRow row) => Add(new(row, row.IsMain) { Color = row.IsMain ? MainTitleColor : uint.MaxValue }, isShown: row.IsMain);

    void Add(GuideSlot slot, bool isShown)
    {
        if (all.Count == MaxSlots)
            return;
        all.Add(slot);
        byId.TryAdd(slot.Id, slot);
        if (isShown)
            shown.Add(slot);
    }
}
