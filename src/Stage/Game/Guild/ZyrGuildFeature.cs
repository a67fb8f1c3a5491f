using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's guild and its union.</summary>
public sealed class ZyrGuildFeature : WorldFeature
{
    public static ZyrGuildFeature? Current { get; private set; }

    /// <summary>Whether a guild is at war with the player's; set by the world while it runs.</summary>
    public static Func<string, bool>? AtWarWith { get; set; }

    public Net.Guild Guild { get; } = new();

    /// <summary>Asks in a box of its own width: title, text, width, shifts of text and buttons, answer.</summary>
    public Action<string?, string, int, int, int, Action<bool>>? AskBox { get; set; }

    /// <summary>Colour of the line with somebody's guild.</summary>
    /// <param name="mine">It is the player's own.</param>
    public static uint TagColor(ZyrEntity entity, bool mine) => 0xFFFFFFFF;

    protected override void Attached() => Current = this;

    protected override void Detached()
    {
        if (Current == this)
            Current = null;
    }

    /// <summary>Closes the uppermost of the guild's windows; false when none was open.</summary>
    public bool EscClose() => false;
}
