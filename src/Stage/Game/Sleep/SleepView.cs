namespace ZyrMobile.Stage.Game;

/// <summary>What the sleep screen shows; filled anew once a second.</summary>
public sealed class SleepView
{
    public string Clock { get; set; } = "";

    /// <summary>Battery, and how long the screen has slept.</summary>
    public string Sub { get; set; } = "";
    public string Name { get; set; } = "";
    public string Level { get; set; } = "";

    /// <summary>What the bot does.</summary>
    public string Status { get; set; } = "";
    public bool Running { get; set; }
    public uint Hp { get; set; }
    public uint HpMax { get; set; }
    public uint Mp { get; set; }
    public uint MpMax { get; set; }

    /// <summary>The way to the next level, 0 to 1, and the text over it.</summary>
    public float ExpBar { get; set; }
    public string ExpText { get; set; } = "";

    /// <summary>In the order of <see cref="SleepScreen.StatNames"/>.</summary>
    public string[] Values { get; } = new string[SleepScreen.StatNames.Count];
    public IReadOnlyList<SleepPickup> Recent { get; set; } = [];
    public List<string> Alerts { get; } = [];
    public float ShiftX { get; set; }
    public float ShiftY { get; set; }
}
