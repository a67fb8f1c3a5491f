using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Whoever opens a window and has touched no mouse yet may have none: he reads what keys do instead.</summary>
sealed class PointingHint(WorldServices services)
{
    const string Known = "zyr.hint.point";
    const int Times = 3;

    // Whether the player has used any key in this world, whether a window was open, and whether he has read it here.
    bool keyed, sawWindow, told;

    /// <summary>Whether he can point: that outlives a break of the line.</summary>
    static bool pointed;

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (pointed || !ZyrPlatform.IsDesktop || services.ScriptMode)
            return;
        foreach (ref readonly var done in Input.Events)
        {
            keyed |= done.Kind == InputKind.Key;
            pointed |= done is { Kind: InputKind.PointerDown or InputKind.PointerMove or InputKind.Wheel, ByKey: false };
            if (done is not { Kind: InputKind.Key, Key: { Modifiers: KeyModifiers.Shortcut, Key: Key.Left or Key.Right or Key.Up or Key.Down } })
                continue;
            // He knows how, and needs no more hints.
            pointed = true;
            Preferences.Current.Set(Known, Times);
            Preferences.Current.Save();
        }
        var opened = !sawWindow && !OpenWindows.All.IsEmpty;
        sawWindow = !OpenWindows.All.IsEmpty;
        if (!opened || !keyed || pointed || told)
            return;
        told = true;
        services.NoticeOnce(Known, "No mouse? Ctrl and arrows point, Ctrl and Enter click.", Times);
    }
}
