namespace ZyrMobile.Data;

public static partial class SystemMessageRules
{
    /// <summary>ARGB.</summary>
    public const uint ColorSystem = 0xFFDBC99B, ColorNotice = 0xFFBACFF2;

    public static uint ColorOf(byte type) => type == SystemLineKind.Notice ? ColorNotice : ColorSystem;
}

// The tags at the messages.
public static partial class SystemPanelRules
{
    /// <summary>ARGB.</summary>
    public static uint TagColor(SystemMessageRules.Filter category) => category switch
    {
        SystemMessageRules.Filter.Acquisition => 0xFF9FD86B,
        SystemMessageRules.Filter.Combat => 0xFFE0806E,
        SystemMessageRules.Filter.Status => 0xFFB9A0EC,
        SystemMessageRules.Filter.Party => 0xFF72D3E4,
        SystemMessageRules.Filter.Game => 0xFFE8AC62,
        _ => SystemMessageRules.ColorSystem,
    };
}
