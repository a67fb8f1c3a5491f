namespace ZyrMobile.Data;

/// <summary>What buttons, windows and refusals sound like, by the words under which the game's table has their files.</summary>
public static class InterfaceSounds
{
    public const string Click = "snd_button_click", WindowOpen = "snd_window_open", WindowClose = "snd_window_close", Error = "snd_error";
}
