namespace ZyrMobile.Net;

/// <summary>Remembers until when an event lasts, so that its clock can come back after it was hidden. Times are milliseconds.</summary>
public sealed class EventTimerKeep
{
    const double TooShort = 1000;

    bool isOn;
    double end;
    string name = "";

    /// <param name="seconds">0 or less forgets it.</param>
    /// <param name="name">The character whose event it is.</param>
    public void Set(int seconds, double nowMs, string? name)
    {
        isOn = seconds > 0 && name != null;
        this.name = name ?? "";
        end = Math.Max(0, seconds) * 1000.0 + nowMs;
    }

    /// <summary>The time that a clock has to be set to again; 0 while there is nothing to do.</summary>
    public uint Due(double nowMs, string? name, bool running, bool shown)
    {
        if (!isOn || string.IsNullOrEmpty(name))
            return 0;
        var left = end - nowMs;
        isOn = left > 0 && name == this.name;
        return !isOn || running && shown || left < TooShort ? 0 : (uint)left;
    }
}
