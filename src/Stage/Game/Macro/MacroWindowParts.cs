namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Which pages the window of the bot's settings has, and what they work on.</summary>
public sealed class MacroWindowParts
{
    public required string Title { get; init; }
    public Inventory? Inventory { get; init; }
    public bool Potion { get; init; }
    public bool Skills { get; init; }
    public bool Hunt { get; init; }
    public IMacroSkillsSource? SkillsSource { get; init; }

    /// <summary>Null without a page of scrolls.</summary>
    public IMacroScrollHost? Scrolls { get; init; }

    /// <summary>Null without a page of the auto party.</summary>
    public IMacroAutoPartySource? AutoParty { get; init; }

    /// <summary>How long skills cool down.</summary>
    public SkillCoolTimes? CoolTimes { get; init; }

    /// <summary>The part of an item's cool-down that is still to run.</summary>
    public Func<ZyrItem, float>? ItemCooldown { get; init; }

    /// <summary>What an item's tooltip says, as rich text.</summary>
    public Func<ZyrItem, string?> ItemText { get; init; } = static _ => null;

    /// <summary>The server has all rows of potions.</summary>
    public bool AllPotions { get; init; }
}
