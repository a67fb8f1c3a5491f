using KestravaSecurityApi;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>What all windows of a screen share: where they stand, what they are built from, and the way to the server.</summary>
public sealed class WindowContext
{
    /// <summary>Every window stands below it.</summary>
    public required UiRect Root { get; init; }
    public required InterfaceRegistry Layouts { get; init; }

    /// <summary>The game's text of a key.</summary>
    public Func<string, string?> Text { get; init; } = static _ => null;

    /// <summary>The game's text of a key, or the program's own where the game has none.</summary>
    public string Say(string? key, string fallback) => key != null && Text(key) is { Length: > 0 } found && found != key ? found : fallback;

    /// <summary>Units of a desktop pixel.</summary>
    public float Scale { get; init; } = 1;
    public GameData? Data { get; init; }

    /// <summary>Builds a window where its layout puts it.</summary>
    public PcWindow Build(UiRect parent, string file, string section = "Create") => PcLayoutBuilder.Build(parent, Layouts, file, section, Text, Scale);

    /// <summary>Builds a part of a window from its parent's corner on.</summary>
    public PcWindow BuildPart(UiRect parent, string file, string section = "Create")
    {
        var part = Build(parent, file, section);
        part.MoveTo(0, 0);
        return part;
    }

    /// <summary>Tells the player something.</summary>
    public Action<string> Tell { get; init; } = static _ => { };

    /// <summary>Keeps letters out of a field that the server can't be told, and says so.</summary>
    public void KeepSendable(PcEdit? field) => field?.Unsendable = TellUnsendable;

    public void TellUnsendable() => Tell(Say(GlobalChat.RestrictedKey, "Special or invalid letters are included"));

    /// <summary>Sends a request; false when it may not or can't go out now.</summary>
    public Func<Packet, bool> Send { get; init; } = static _ => false;
}
