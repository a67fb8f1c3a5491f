namespace ZyrMobile.Engine.Interface;

/// <summary>Gives the interface its turns in the program's frames.</summary>
static class InterfaceFrames
{
    static InterfaceDrawer? drawer;

    public static void Attach(EngineHost host)
    {
        UiInput.Forget();
        // Places are right from the start, not only from the first frame on.
        Canvas.ScreenSize = new(host.Window.Width, host.Window.Height);
        host.Interacting += Interact;
        host.LayingOut += Canvas.RenewAll;
        host.LayingOut += SceneText.Send;
        host.DrawingInterface += Draw;
    }

    public static void Detach()
    {
        drawer?.Dispose();
        drawer = null;
        GlyphTexture.Drop();
    }

    static void Interact()
    {
        var window = EngineHost.Current.Window;
        Canvas.ScreenSize = new(window.Width, window.Height);
        for (var i = 0; i < Input.Events.Length; i++)
        {
            Input.ActOn(Input.Events[i]);
            if (UiInput.Take(Input.Events[i]))
                Input.Use(i);
        }
        Input.ActOn(null);
        UiInput.Step();
        Control.StepFades(Clock.UnscaledDelta);
    }

    static void Draw() => (drawer ??= new()).Draw();
}
