namespace ZyrMobile.Stage.Game;

// The chat's first lines, which greet the player.
public sealed partial class ZyrWorld
{
    const uint GreetingColor = SystemMessageRules.ColorSystem;
    const byte GreetingKind = 255;

    void ShowGreeting()
    {
        foreach (var text in HudRules.TextLines(GameText("UIIT_STT_STARTING_MSG")))
            services.ChatLine(GreetingKind, text, GreetingColor);
    }
}
