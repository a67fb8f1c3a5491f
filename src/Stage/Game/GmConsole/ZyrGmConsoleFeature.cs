namespace ZyrMobile.Stage.Game;

/// <summary>The console of game masters.</summary>
public sealed class ZyrGmConsoleFeature : WorldFeature
{
    public Action<string>? SendNotice { get; set; }

    /// <summary>Type of chat and text.</summary>
    public Action<byte, string>? SendChat { get; set; }

    /// <summary>Runs a line as if it had been typed there.</summary>
    public void Enter(string line) { }

    /// <summary>Opens or closes it; false without the right to it.</summary>
    public bool ToggleConsole() => false;
}
