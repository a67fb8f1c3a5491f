using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The colours (0xAARRGGBB) that a server's settings give to names in place of the game's own.</summary>
public sealed class NameColorPalette
{
    /// <summary>Whose name it is; all others keep the game's colour.</summary>
    public enum Kind { Player, Guard, Pet }

    public enum Row { Default, Gm, Murder, Murderer, Party, Enemy, FriendEnemy, Guard, Cos }

    /// <summary>The settings, by row.</summary>
    public static readonly IReadOnlyList<string> Names =
    [
        "CHARACTER_NAME_COLOR_DEFAULT", "CHARACTER_NAME_COLOR_GM", "CHARACTER_NAME_COLOR_MURDER", "CHARACTER_NAME_COLOR_MURDERER",
        "CHARACTER_NAME_COLOR_PARTY", "CHARACTER_NAME_COLOR_ENEMY", "CHARACTER_NAME_COLOR_FRIEND_ENEMY", "GUARD_NAME_COLOR_DEFAULT", "COS_NAME_COLOR_DEFAULT",
    ];

    // Null where the settings leave the game's colour.
    readonly uint?[] colors;

    NameColorPalette(uint?[] colors) => this.colors = colors;

    public static NameColorPalette From(ClientSettings settings) => new([.. Names.Select(name => Color(settings, name))]);

    /// <param name="game">The colour that the game gives the name.</param>
    /// <param name="own">The colour that the server gives this player, 0 for none. It shows where the game has white.</param>
    public uint Remap(Kind kind, uint game, PlayerNameColors.Case nameCase, uint own)
    {
        return kind switch
        {
            Kind.Pet => Of(Row.Cos),
            Kind.Guard => Of(game == PlayerNameColors.Red ? Row.Enemy : Row.Guard),
            _ => nameCase switch
            {
                PlayerNameColors.Case.Gm => Of(Row.Gm),
                PlayerNameColors.Case.Arena or PlayerNameColors.Case.Hostile or PlayerNameColors.Case.EnemyGuild => Of(Row.Enemy),
                PlayerNameColors.Case.FortressParty or PlayerNameColors.Case.Party => Of(Row.Party),
                PlayerNameColors.Case.Murder => Of(Row.Murder),
                PlayerNameColors.Case.Murderer => Of(Row.Murderer),
                PlayerNameColors.Case.White => Own(),
                _ => game switch
                {
                    PlayerNameColors.White => Own(),
                    PlayerNameColors.Gm => Of(Row.Gm),
                    PlayerNameColors.Purple => Of(Row.Murder),
                    PlayerNameColors.Red or PlayerNameColors.EnemyGuild => Of(Row.Enemy),
                    PlayerNameColors.FortressBlue => Of(Row.FriendEnemy),
                    PlayerNameColors.Party => Of(Row.Party),
                    _ => game,
                },
            },
        };

        uint Of(Row row) => colors[(int)row] ?? game;
        uint Own() => own != 0 ? BrenxTitleText.Opaque(own) : Of(Row.Default);
    }

    // Names are never transparent. Settings that hold the opacity, too, may exceed 31 bits.
    static uint? Color(ClientSettings settings, string name) => settings.GetString(name, null) is { } text
        ? 0xFF000000 | (uint)(long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : settings.GetInt(name, 0))
        : null;
}
