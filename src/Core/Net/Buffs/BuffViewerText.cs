using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

/// <summary>The end of a buff's tip in the windows of targets, party members and pets.</summary>
public static partial class BuffViewerText
{
    public static string TargetLine(string? target, Func<string, string?>? texts) =>
        string.IsNullOrEmpty(target) ? "" : $"{Resolve(texts, "UIIT_STT_TARGETTING", "Target")} : {target}";

    /// <param name="afterParameters">The tip ends with a line of what the skill does.</param>
    public static string Tail(bool isPseudoState, bool afterParameters, uint seconds, string? target, Func<string, string?>? texts)
    {
        var time = isPseudoState ? "" : TimeLine(seconds, texts);
        var targeted = TargetLine(target, texts);
        if (time.Length + targeted.Length == 0)
            return "";
        var between = time.Length > 0 && targeted.Length > 0 ? "\n" : "";
        return (afterParameters && !isPseudoState ? "\n" : "") + time + between + targeted;
    }
}

/// <summary>One buff as party, target and pet windows show it.</summary>
/// <param name="IconPath">Path of the picture in the game files.</param>
/// <param name="Admitted">It should hide its owner, yet he is seen.</param>
public readonly record struct BuffViewerSlotInfo(string? IconPath, string? Tip, bool Admitted);
