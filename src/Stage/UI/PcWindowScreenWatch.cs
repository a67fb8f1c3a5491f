namespace ZyrMobile.Stage.UI;

/// <summary>Has all windows placed anew once the screen has come to rest after a change.</summary>
public sealed class PcWindowScreenWatch : Component
{
    (Vector2 Layer, Vector2 Screen) seen;
    bool isDue;

    protected override void Made() => seen = Now;

    (Vector2 Layer, Vector2 Screen) Now => (((UiRect)Transform).Size, Canvas.ScreenSize);

    protected override void LateUpdate()
    {
        if (seen != Now)
            (seen, isDue) = (Now, true);
        else if (isDue)
        {
            isDue = false;
            Handlers.Run(PcWindowPlace.Relayout, "to be placed anew");
        }
    }
}
