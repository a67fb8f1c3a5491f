namespace ZyrMobile.Engine;

/// <summary>How the program was started. What it runs on never decides any of this.</summary>
/// <param name="Headless">Draw off screen, without any display.</param>
/// <param name="Phone">Played with fingers: the mouse is one, and phones' budgets and controls apply.</param>
/// <param name="Local">A development run: the game's own files name the servers, nothing is looked up for it.</param>
/// <param name="DataFolder">Where the program keeps what it remembers; without it, the user's own folder.</param>
/// <param name="Icon">The window's, as the bytes of a PNG.</param>
public sealed record HostOptions(
    string Title, int Width = 1280, int Height = 720, bool Headless = false, bool Phone = false, bool Local = false, string? DataFolder = null,
    byte[]? Icon = null);
