using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What the player chose in one row of the bot's potions.</summary>
public sealed class MacroPotionRow
{
    /// <summary>0 for no item.</summary>
    public uint RefObjId { get; set; }
    public int Percent { get; set; } = MacroPotion.MinPercent;
    public bool Enabled { get; set; }

    public MacroPotionRow Clone() => (MacroPotionRow)MemberwiseClone();
}

/// <summary>The potions that the bot drinks.</summary>
public sealed class MacroPotionSettings
{
    const string AutoDetectKey = "autoDetect", ItemKey = "0", PercentKey = "23", EnabledKey = "22";

    public bool AutoDetect { get; set; }

    /// <summary>In the order of <see cref="MacroPotion.Rows"/>.</summary>
    public MacroPotionRow[] Rows { get; private init; } = [.. MacroPotion.Rows.Select(static _ => new MacroPotionRow())];

    /// <summary>The player has saved some settings, so the bot may drink.</summary>
    public bool Active { get; set; }

    public MacroPotionSettings Clone() => new() { AutoDetect = AutoDetect, Active = Active, Rows = [.. Rows.Select(static row => row.Clone())] };

    public MacroPotionRow? Row(int id) => MacroPotion.IndexOf(id) is >= 0 and var index ? Rows[index] : null;

    /// <summary>Takes what a saved text has; the rest stays.</summary>
    /// <param name="inBag">Items that it refuses are not taken.</param>
    public void Load(string? json, Func<uint, bool>? inBag)
    {
        if (string.IsNullOrEmpty(json))
            return;
        Active = true;
        if (JsonValue.Parse(json) is not { IsObject: true } saved)
            return;
        if (Number(saved, AutoDetectKey) is { } detect)
            AutoDetect = detect != 0;
        foreach (var info in MacroPotion.Rows)
        {
            if (saved[Key(info)] is not { IsObject: true } entry)
                continue;
            var row = Row(info.Id)!;
            if (Number(entry, EnabledKey) is { } enabled)
                row.Enabled = enabled != 0;
            if (info.HasSlider && Number(entry, PercentKey) is { } percent)
                row.Percent = MacroPotion.ClampPercent(percent);
            if (Number(entry, ItemKey) is > 0 and var item && inBag?.Invoke((uint)item) != false)
                row.RefObjId = (uint)item;
        }
    }

    public string ToJson()
    {
        var json = JsonValue.NewObject().Add(AutoDetectKey, AutoDetect ? 1 : 0);
        foreach (var info in MacroPotion.Rows)
        {
            var row = Row(info.Id)!;
            var entry = JsonValue.NewObject().Add(ItemKey, (int)Math.Min(row.RefObjId, int.MaxValue));
            if (info.HasSlider)
                entry.Add(PercentKey, MacroPotion.ClampPercent(row.Percent));
            json.Add(Key(info), entry.Add(EnabledKey, row.Enabled ? 1 : 0));
        }
        return json.ToString();
    }

    static int? Number(JsonValue from, string key) => from[key] is { Type: JsonValue.Kind.Number } number ? number.AsInt(0) : null;
    static string Key(MacroPotionRowInfo info) => info.Id.ToString(CultureInfo.InvariantCulture);
}
