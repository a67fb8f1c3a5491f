namespace ZyrMobile.Stage.Game;

/// <summary>Spends the player's points by itself, as the boxes on the pages say.</summary>
public sealed class AutoUpBoxes(PagesContext context)
{
    public Func<bool>? StallWindowOpen { get; set; }

    public void SetPages(CharacterPage? character, SkillPage? skills) => _ = context;

    /// <summary>Once a frame.</summary>
    public void Tick(float deltaTime)
    {
    }

    // Every answer to a request comes here, whoever sent that.

    public void StatReply(bool ok)
    {
    }

    public void MasteryReply(bool ok)
    {
    }

    public void SkillReply(bool ok)
    {
    }

    public void Reset()
    {
    }
}
