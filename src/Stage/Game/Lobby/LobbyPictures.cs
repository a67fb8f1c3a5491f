using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The pictures of the title and the choice of a character: workers decode them while the game data loads.</summary>
static class LobbyPictures
{
    static readonly (string File, string Section)[] screens = [(TitleScreen.LayoutFile, "Title"), (CharacterSelectScreen.LayoutFile, "Select")];

    public static string[] Names(InterfaceRegistry registry) =>
        [.. screens.SelectMany(screen => registry.Layout(screen.File)?.Section(screen.Section)?.Controls ?? []).Select(static control => control.Ddj).OfType<string>()];
}
