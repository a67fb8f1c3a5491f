namespace ZyrMobile.Stage.UI;

/// <summary>Names in the log, once each, the controls that a window wants and its layout lacks or has in another kind.</summary>
public static class LayoutGaps
{
    /// <summary>Every such line ends with it.</summary>
    public const string Outcome = "what needs it does nothing";

    const int MaxComplaints = 1024;

    static readonly HashSet<string> complaints = [];

    /// <param name="place">The window or control that should have it.</param>
    internal static void Missing(string? place, string control) => Complain($"{place} has no control {control}");

    internal static void Missing(UiRect parent, string control) => Missing(Path(parent), control);

    /// <summary>What a control does, if it does what is expected of it.</summary>
    internal static T? As<T>(UiRect? control) where T : Component
    {
        if (control is not { Owner.Gone: false })
            return null;
        var part = control.Owner.Get<T>();
        if (part == null)
            OtherKind(control, typeof(T).Name);
        return part;
    }

    internal static void OtherKind(UiRect control, string expected) =>
        Complain($"{Path(control)} is {KindOf(control.Owner)}, not a {expected}");

    static string KindOf(SceneObject control) =>
        control.Components.FirstOrDefault(static part => part is PcEdit or PcTextList or PcCheck or PcSpin or PcCombo or PcScrollBar or Button) is { } works
            ? $"a {works.GetType().Name}"
            : "only drawn";

    /// <summary>The control's name after those of all that it lies in, up to its window.</summary>
    static string Path(UiRect control)
    {
        var path = control.Owner.Name;
        for (var at = control; at.Owner.Name.StartsWith('#') && at.ParentRect is { } above; at = above)
            path = $"{above.Owner.Name} {path}";
        return path;
    }

    static void Complain(string what)
    {
        var line = $"[ZyrMobile] {what}; {Outcome}";
        if (complaints.Count < MaxComplaints && complaints.Add(line))
            Log.Warning(line);
    }
}
