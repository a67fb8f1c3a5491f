/*
 * Holds one player's hunting choices and turns them into values the hunt can use, such as metres,
 * units and seconds. Index and Check have a slot per row, while sleep and priority are kept apart
 * and saved under rows of their own. The derived getters check a choice first, so a number outside
 * its list falls back to a default. Load and ToJson share their keys and must change together.
 */
using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How the player wants to hunt.</summary>
public sealed class MacroHuntSettings
{
    const string ChoiceKey = "5", NoCheckKey = "8";
    /// <summary>
    /// Place in Check of the box that mirrors the priority. The Priority setter overwrites it, so a
    /// change to the box alone is lost once the settings are saved and loaded.
    /// </summary>
    const int PreferStronger = 5;

    static readonly string sleepKey = Key(MacroHunt.SleepRow), priorityKey = Key(MacroHunt.PriorityRow);

    int priority;

    /// <summary>The choice in each row.</summary>
    public int[] Index { get; private init; } = new int[MacroHunt.RowCount];
    public bool[] Check { get; private init; } = new bool[MacroHunt.RowCount];
    public int SleepIndex { get; set; } = MacroHunt.SleepDefault;

    public int Priority
    {
        get => priority;
        set
        {
            // The cast turns a negative number into a huge one, so one comparison rejects both
            // ends: -1 and 4 become PriorityNearest.
            priority = (uint)value < (uint)MacroHunt.PriorityItems.Count ? value : MacroHunt.PriorityNearest;
            Check[PreferStronger] = PreferStrong;
        }
    }

    public int SleepSeconds => MacroHunt.SleepSeconds[KnownSleep(SleepIndex)];
    public int RangeMetres => MacroHunt.RangeMeters[Clamp(MacroHunt.RowRange)];
    public float RangeUnits => RangeMetres * MacroHunt.UnitsPerMetre;
    public int Berserk => Clamp(MacroHunt.RowBerserk);
    public int Resurrect => Clamp(MacroHunt.RowResurrect);
    /// <summary>
    /// Clamp checks against the row's labels, so each label needs a time in ReturnSeconds; choice
    /// 2, "In 5 hours", gives 18000.
    /// </summary>
    public int ReturnSeconds => MacroHunt.ReturnSeconds[Clamp(MacroHunt.RowReturn)];
    public int Repair => Clamp(MacroHunt.RowRepair);
    public int Reverse => Clamp(MacroHunt.RowReverse);

    public bool EnergyOfLife => Check[0];
    public bool ReturnOnLowPotions => Check[1];
    public bool WalkBack => Check[2];
    public bool PetToBag => Check[3];
    public bool PickUp => Check[4];

    public bool PreferStrong => priority == MacroHunt.PriorityStronger;
    public bool PreferWeak => priority == MacroHunt.PriorityWeaker;
    public bool AttackersFirst => priority == MacroHunt.PriorityAttackers;

    public static bool ValidSleep(int i) => (uint)i < (uint)MacroHunt.SleepItems.Count;

    /// <summary>A row's choice, or its first one when there is no such choice.</summary>
    public int Clamp(int row) => (uint)Index[row] < (uint)MacroHunt.Items[row].Count ? Index[row] : 0;

    /// <summary>
    /// Both arrays are copied, so changing the clone leaves this object alone.
    /// </summary>
    public MacroHuntSettings Clone() => new() { Index = [.. Index], Check = [.. Check], SleepIndex = SleepIndex, priority = priority };

    /// <summary>Takes what a saved text has; the rest stays.</summary>
    public void Load(string? json)
    {
        if (JsonValue.Parse(json) is not { IsObject: true } saved)
            return;
        for (var row = 0; row < MacroHunt.RowCount; row++)
            if (saved[Key(MacroHunt.FirstRow + row)] is { IsObject: true } entry)
            {
                Index[row] = entry.Int(ChoiceKey, 0);
                // Clamp reads Index, so the raw number has to be stored first; a saved 9 in a row
                // of three choices becomes 0.
                Index[row] = Clamp(row);
                Check[row] = entry.Int(MacroHunt.CheckKey(row), 0) != 0;
            }
        // Unlike the rows, a missing or unreadable sleep choice goes back to the default.
        SleepIndex = KnownSleep(Choice(saved[sleepKey]) ?? MacroHunt.SleepDefault);
        // Older settings know no priority but the check box.
        Priority = saved[priorityKey] is { IsObject: true } ? Choice(saved[priorityKey]) ?? 0 : Check[PreferStronger] ? MacroHunt.PriorityStronger : 0;
    }

    public string ToJson()
    {
        var json = JsonValue.NewObject();
        for (var row = 0; row < MacroHunt.RowCount; row++)
            json.Add(Key(MacroHunt.FirstRow + row), Row(Clamp(row), MacroHunt.CheckKey(row), Check[row]));
        return json.Add(sleepKey, Row(KnownSleep(SleepIndex), NoCheckKey, false)).Add(priorityKey, Row(priority, NoCheckKey, false)).ToString();

        static JsonValue Row(int choice, string checkKey, bool check) => JsonValue.NewObject().Add(ChoiceKey, choice).Add(checkKey, check ? 1 : 0);
    }

    static int KnownSleep(int index) => ValidSleep(index) ? index : MacroHunt.SleepDefault;
    /// <summary>
    /// Null means no usable choice, which lets Load tell that apart from a saved 0.
    /// </summary>
    static int? Choice(JsonValue? row) => row is { IsObject: true } && row[ChoiceKey] is { Type: JsonValue.Kind.Number or JsonValue.Kind.Bool } choice ? choice.AsInt(0) : null;
    static string Key(int row) => row.ToString(CultureInfo.InvariantCulture);
}
