using System.Globalization;

namespace ZyrMobile.Net;

// The order in which the characters of an account stand.
public static partial class LobbyPages
{
    /// <summary>Sorts as text in the order of level, then experience.</summary>
    public static string OrderKey(byte level, ulong exp)
    {
        var signed = (long)exp;
        return $"{level:D3} {signed.ToString(signed < 0 ? "D19" : "D20", CultureInfo.InvariantCulture)}";
    }

    /// <summary>Highest level and experience first; of equals the later one of the server's list.</summary>
    public static List<LobbyCharacter> Order(IReadOnlyList<LobbyCharacter?>? characters) =>
        (characters ?? []).OfType<LobbyCharacter>().Reverse()
            .OrderByDescending(character => OrderKey(character.Level, character.Exp), StringComparer.Ordinal)
            .ToList();
}
