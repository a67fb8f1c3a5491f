namespace ZyrMobile.Stage.UI;

/// <summary>Has all windows placed anew once the screen has come to rest after a change.</summary>
public sealed class PcWindowScreenWatch : Component
{
    Vector2 size;
    ScreenCutouts.Stamp stamp;
    bool isDue;

    protected override void Made() => (size, stamp) = (((UiRect)Transform).Size, ScreenCutouts.Stamp.Now);

    protected override void LateUpdate()
    {
        var now = (((UiRect)Transform).Size, ScreenCutouts.Stamp.Now);
        if (now != (size, stamp))
            ((size, stamp), isDue) = (now, true);
        else if (isDue)
        {
            isDue = false;
            Handlers.Run(PcWindowPlace.Relayout, "to be placed anew");
        }
    }
}
