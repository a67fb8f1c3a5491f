using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the buttons of actions show now: some offer the opposite of what the player does.</summary>
public sealed class ActionIconState
{
    const string Folder = @"icon\action\icon_cha_";

    // What a player does, as his entity tells it.
    const byte Standing = 0, Walking = 2, Running = 3, Sitting = 4;

    static readonly Look
        sit = new(Folder + "sit.ddj", "UIIT_CTL_SIT"), stand = new(Folder + "stand.ddj", "UIIT_CTL_STAND"),
        run = new(Folder + "run.ddj", "UIIT_CTL_RUN"), walk = new(Folder + "walk.ddj", "UIIT_CTL_WALK"),
        pvpOn = new(Folder + "frpvp_on.ddj", "UIIT_STT_FRPVP_ON"), pvpOff = new(Folder + "frpvp_off.ddj", "UIIT_STT_FRPVP_OFF");

    Look sitting = sit, walking = walk;

    /// <summary>The table's own until the window of the teams was opened or closed once.</summary>
    Look? pvp;
    bool tellsSitKey;

    public bool IsSitting { get; private set; }
    public bool PvpWindowShown { get; private set; }

    /// <param name="motion">What the player does now, or one of the window's states of <see cref="FreePvpStep"/>.</param>
    /// <returns>Whether a button looks or reads differently.</returns>
    public bool Apply(byte motion)
    {
        switch (motion)
        {
            case Standing or Sitting:
                IsSitting = motion == Sitting;
                var toldKey = tellsSitKey;
                tellsSitKey = false;
                return Set(ref sitting, IsSitting ? stand : sit) || toldKey;
            case Walking or Running:
                return Set(ref walking, motion == Walking ? run : walk);
            case FreePvpStep.Closed or FreePvpStep.Open:
                PvpWindowShown = motion == FreePvpStep.Open;
                if (BrenxLookOptions.PvpLookKept(motion))
                    return false;
                var before = pvp;
                pvp = PvpWindowShown ? pvpOff : pvpOn;
                return pvp != before;
            default:
                return false;
        }
    }

    /// <summary>The keys may be others now: the button for sitting tells its one until he sits down or stands up.</summary>
    public void KeyNamesApplied() => tellsSitKey = true;

    public string Icon(ActionInfo action) => LookOf(action)?.Icon ?? action.Icon;

    public string TooltipKey(ActionInfo action) => KeyNameFormat(action.Id) is { } format && (action.Id != ActionProtocol.SitStand || tellsSitKey)
        ? format
        : LookOf(action)?.Key ?? action.TooltipKey;

    /// <param name="text">The game's text of a key.</param>
    /// <param name="keyAt">The key at a place of <see cref="OptionSet.Keys"/>.</param>
    public string Tooltip(ActionInfo action, Func<string, string?> text, Func<int, uint>? keyAt)
    {
        var key = TooltipKey(action);
        var found = key == "" ? "" : text(key) ?? "";
        return key == KeyNameFormat(action.Id) ? FillKeyName(found, action.Id, keyAt) : found;
    }

    /// <summary>The text that also tells an action's key; null for actions without one.</summary>
    public static string? KeyNameFormat(uint action) => action switch
    {
        ActionProtocol.SitStand => "UIIT_STT_TOGGLE_CONTENTS_MENU_SITDOWN",
        ActionProtocol.AutoPickup => "UIIT_STT_TOGGLE_CONTENTS_MENU_PICKUP",
        ActionProtocol.Academy => "UIIT_STT_TOGGLE_CONTENTS_MENU_TRAININGCAMP",
        ActionProtocol.PartyMatching => "UIIT_STT_TOGGLE_CONTENTS_MENU_PARTYMATCH",
        _ => null,
    };

    public static string FillKeyName(string format, uint action, Func<int, uint>? keyAt)
    {
        const string place = "%s";
        var at = format.IndexOf(place, StringComparison.Ordinal);
        return at < 0 || KeyOf(action) is not { } key ? format
            : $"{format.AsSpan(0, at)}{OptionSet.KeyName(keyAt?.Invoke((int)key) ?? 0)}{format.AsSpan(at + place.Length)}";
    }

    static KeyAction? KeyOf(uint action) => action switch
    {
        ActionProtocol.SitStand => KeyAction.SitOrStand,
        ActionProtocol.AutoPickup => KeyAction.PickUp,
        ActionProtocol.Academy => KeyAction.Academy,
        ActionProtocol.PartyMatching => KeyAction.PartyMatching,
        _ => null,
    };

    Look? LookOf(ActionInfo action) => action.Id switch
    {
        ActionProtocol.SitStand => sitting,
        ActionProtocol.WalkRun => walking,
        ActionProtocol.FreePvp => pvp,
        _ => null,
    };

    static bool Set(ref Look shown, Look now)
    {
        var isOther = shown != now;
        shown = now;
        return isOther;
    }

    sealed record Look(string Icon, string Key);
}
