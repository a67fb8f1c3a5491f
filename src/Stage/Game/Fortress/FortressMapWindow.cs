using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The structures of a fortress on its map, where they are built, repaired and upgraded.</summary>
sealed partial class FortressMapWindow(WindowContext context, ZyrFortressFeature feature) : FortressWindowBase(context, feature, "Fortress map", 828, 450)
{
    const string Prefix = "GDR_FORTRESS_MAP_", UpgradeTexts = "UIIT_STT_FORT_BATTLEAIDE_UPGRADE";

    // Kinds of places.
    const string GuardTower = "GUARD_TOWER", DefensivePosition = "DEFENSIVE_POSITION";

    const double MinuteSeconds = 60;

    /// <summary>What a tower can do once it is upgraded, as the server numbers it.</summary>
    static readonly string[] upgradeTypes = [UpgradeTexts + "_LIGTHNING", UpgradeTexts + "_FREEZING", UpgradeTexts + "_BLAZE", UpgradeTexts + "_DARK"]; // as the game's files write them

    static readonly WorldMapFortress noStructures = new();

    /// <summary>When the upgrades are done, on <see cref="Clock.Real"/>.</summary>
    readonly Dictionary<uint, double> upgraded = [];

    readonly StructureBox box = new(context);
    readonly UpgradeTypeWindow types = new(context);
    FortressStructureData prices = new();
    bool pricesAsked, pricesRead;
    FortressRequest asked = new();
    FortressZone? selected;
    Button? build, repair, upgrade;

    protected override string LayoutFile => "iffortressmap.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "StructureInfo"];
    protected override string Title => Context.Say("SN_FORTRESS_BATTLEAIDE_STRUCTURE", "Structures");
    protected override long Revision => Structures.Revision;

    WorldMapFortress Structures => Feature.Maps?.Structures ?? noStructures;
    GameData? Data => Feature.Services.Data;

    /// <param name="talk">What was asked of the one who manages them: he and his fortress.</param>
    public void Open(FortressRequest talk)
    {
        asked = talk;
        if (IsOpen)
        {
            PcWindowPlace.Front(Window!.Root);
            return;
        }
        (selected, opened, map) = (null, Structures.StrengthNews, null);
        Open();
        if (!pricesAsked)
            _ = LoadPrices();
    }

    /// <summary>A structure was built, upgraded or repaired.</summary>
    public void OnStructureAnswer(FortressAnswer answer)
    {
        var structure = Structures.StateOf(answer.Zone).RefObjId;
        switch (answer.Kind)
        {
            case FortressNpc.KindRepair:
                Announce("REPAIR", "Repair", structure);
                break;
            case FortressNpc.KindUpgrade when structure != 0:
                Upgraded(answer, structure);
                break;
            case FortressNpc.KindBuild when structure != 0:
                Announce("CONSTRUCTION", "Construction", structure);
                break;
        }
    }

    /// <summary>How long the upgrades still take.</summary>
    public void SetUpgradeTimes(IReadOnlyList<(uint Zone, uint Minutes)> times)
    {
        foreach (var (zone, minutes) in times)
            Takes(zone, minutes);
    }

    public override void Dispose()
    {
        box.Dispose();
        types.Dispose();
        base.Dispose();
        tiles?.Dispose();
    }

    protected override void Built(PcWindow window)
    {
        build = window.Use(Prefix + "BUILD_BTN", () => Ask(selected, StructureBox.Build, "CONSTRUCTION"));
        repair = window.Use(Prefix + "REPAIR_BTN", () => Ask(selected, StructureBox.Repair, "REPAIR"));
        upgrade = window.Use(Prefix + "UPGRADE_BTN", AskUpgrade);
        if (window.Text(Prefix + "SPECIAL_STA_STR") is { } about)
            (about.Wrap, about.CutsHeight, about.Alignment) = (true, true, Alignment.UpperLeft);
        BuildView(window);
    }

    protected override void Closed()
    {
        box.Close();
        types.Close();
        tip?.Hide();
    }

    protected override void Redraw(PcWindow window)
    {
        RedrawMap();
        var state = selected == null ? null : Structures.StateOf(selected.Id);
        var row = state == null ? null : Data?.GetObject(state.RefObjId);
        var next = row == null ? 0 : prices.Next(row.Id);
        Set("AREA_STA", row == null ? "" : Name(row) + (next == 0 ? Context.Say(FortressStructureRules.MaxKey, "(MAX)") : ""));
        Set("STATE_STA_STR", row == null ? "" : FortressStructureRules.StatusKey(state!.Hp, state.MaxHp, row.Level, row.PhyDef) is { } status ? Context.Say(status, status) : "");
        Set("UPGRADE_STA_STR", row == null ? "" : FortressText.Format(Context.Say(FortressStructureRules.RankKey, "%d step"), row.Level));
        Set("DURA_STA_STR", row == null ? "" : $"{state!.Hp}/{state.MaxHp}");
        Set("DEFENCE_STA_STR", row == null ? "" : $"{row.PhyDef}");
        var feature = FeatureKey(row);
        window.Show(Prefix + "SPECIAL_STA", row == null || feature.Length > 0);
        window.Show(Prefix + "SPECIAL_STA_STR", feature.Length > 0);
        Set("SPECIAL_STA_STR", feature.Length == 0 ? "" : Context.Say(feature, ""));

        // The commander and whoever manages the battle may do it, once they can be told what it costs.
        var allowed = row != null && pricesRead && Feature.MyPost is FortressNpc.PostCommander or FortressNpc.PostBattleManager;
        var can = allowed ? FortressStructureRules.Buttons(selected!.Type == DefensivePosition, row!.Level, state!.Hp, state.MaxHp, next) : default;
        build?.Interactable = can.Build;
        repair?.Interactable = can.Repair;
        upgrade?.Interactable = can.Upgrade;

        void Set(string control, string text) => window.SetText(Prefix + control, text);
    }

    async Task LoadPrices()
    {
        pricesAsked = true;
        try
        {
            prices = await ZyrLoads.Run("fortress map", static () => FortressStructureData.Load(ClientFiles.Files, static problem => Log.Warning($"[ZyrMobile] {problem}")));
            pricesRead = true;
            Changed();
        }
        catch (Exception failure)
        {
            pricesAsked = false;
            Log.Warning($"[ZyrMobile] fortress structures: {failure.Message}");
        }
    }

    void Upgraded(FortressAnswer answer, uint structure)
    {
        var row = Data?.GetObject(structure);
        var type = row?.Type ?? default;
        var next = FortressStructureRules.IsTower(type) && row!.Level == 1 ? prices.Next(structure, answer.UpgradeType) : prices.Next(structure);
        if (next != 0)
            Takes(answer.Zone, prices.Cost(next).UpgradeMinutes);
        if (FortressStructureRules.IsHeadquarters(type))
        {
            Announce("CONSTRUCTION", "Construction", structure);
            return;
        }
        // The next list of all structures says what truly stands there.
        if (next != 0)
            Structures.Became(answer.Zone, next);
        if (FortressStructureRules.IsDefensivePosition(type) && row!.Level == 0)
            Announce("CONSTRUCTION", "Construction", next);
        else
            Announce("UPGRADE", "Upgrade", structure);
    }

    void Takes(uint zone, uint minutes)
    {
        if (upgraded.Count < WorldMapFortress.MaxStructures || upgraded.ContainsKey(zone))
            upgraded[zone] = Clock.Real + minutes * MinuteSeconds;
    }

    uint MinutesLeft(uint zone) => (uint)Math.Ceiling(Math.Max(0, upgraded.GetValueOrDefault(zone) - Clock.Real) / MinuteSeconds);

    void AskUpgrade()
    {
        var zone = selected;
        if (zone?.Type != GuardTower || Data?.GetObject(Structures.StateOf(zone.Id).RefObjId) is not { Level: 1 })
            Ask(zone, StructureBox.Upgrade, "UPGRADE");
        else
            types.Ask(Context.Say("UIIT_PAG_FORT_BATTLEAIDE_UPGRADETYPE", "Upgrade type"), [.. upgradeTypes.Select(key => Context.Say(key, key))],
                type => Ask(zone, StructureBox.Upgrade, "UPGRADE", (byte)type));
    }

    /// <param name="what">As its text names it.</param>
    void Ask(FortressZone? zone, int question, string what, byte type = 0)
    {
        if (zone == null)
            return;
        var state = Structures.StateOf(zone.Id);
        var (cost, name) = (prices.Cost(state.RefObjId), Name(Data?.GetObject(state.RefObjId)));
        var repairs = question == StructureBox.Repair;
        var request = new FortressRequest
        {
            Npc = asked.Npc, Kind = repairs ? FortressNpc.KindRepair : FortressNpc.KindUpgrade, Fortress = asked.Fortress, Zone = zone.Id, Value152 = type,
        };
        object?[] values = repairs ? [name, FortressStructureRules.RepairCost(state.MaxHp, state.Hp, cost.Repair, cost.Revive)] : [name, cost.Gold, cost.Gp];
        var key = $"UIIT_MSG_FORT_BATTLEAIDE_{what}_WINDOW";
        var structure = state.RefObjId;
        box.Ask(question, FortressText.Format(Feature.Marked(key), values), () =>
        {
            // Another of the guild may have raised it meanwhile: the next level has another price.
            if (Structures.StateOf(zone.Id).RefObjId == structure)
                Feature.Send(request);
        });
    }

    string Name(RefObject? row) => row == null ? "" : Context.Say(row.NameStrId, row.NameStrId);

    /// <summary>The text of what is special about a structure: its first skill.</summary>
    string FeatureKey(RefObject? row) => FeatureOf(row)?.DescStrId ?? "";

    SkillInfo? FeatureOf(RefObject? row) => row?.DefaultSkills is [not 0 and var skill, ..] ? Data?.Skills?.Get(skill) : null;

    void Announce(string what, string fallback, uint structure)
    {
        var text = FortressText.Format(Feature.Text($"UIIT_MSG_FORT_BATTLEAIDE_{what}_COMPLETE", $"{fallback} of [%s] is completed."), Name(Data?.GetObject(structure)));
        Feature.Services.SystemLine(text, SystemLineKind.Plain);
        Feature.Services.Warn(text);
    }
}
