namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What the page of the bot's skills sees of the world.</summary>
public interface IMacroSkillsSource
{
    SkillInfo? Skill(uint id);
    SkillInfo? FindSkill(string? codeName);

    /// <summary>The list is used again by the next question.</summary>
    IReadOnlyList<uint>? Learned { get; }

    /// <summary>Those of worn items.</summary>
    IReadOnlyList<uint>? ItemSkills { get; }
    SkillTree? Tree { get; }
    IEnumerable<string> PlayersInView();
    Inventory? Inventory { get; }

    /// <summary>Tells the player why something can't be done.</summary>
    void Line(string text);
    string? Text(string? key);
    MyCharacter? Me { get; }
}
