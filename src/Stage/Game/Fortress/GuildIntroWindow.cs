using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the guild that holds a fortress says of itself. Its commander can write it anew.</summary>
sealed class GuildIntroWindow(WindowContext context, ZyrFortressFeature feature) : GameWindow(context)
{
    public ZyrFortressFeature Feature => feature;

    /// <param name="npc">Who is asked to change it.</param>
    public void Show(uint npc, uint fortress, string text)
    {
    }

    protected override void Built(PcWindow window)
    {
    }
}
