/*
 * Holds the labels, objectives and small input rules of the auto party, with no state that
 * changes. ClampLevelText turns typed text into a level within bounds and relies on ReadNumber for
 * the parsing, while MaxLevel supplies the upper bound when the server gives none.
 * MacroAutoPartyRunner does the acting and paces itself by the time constants of this class.
 */
using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>How the bot finds a party, and what the player can choose.</summary>
public static partial class MacroAutoParty
{
    /// <summary>
    /// Taken from the board entry's own purposes, because the runner casts the chosen objective
    /// straight into the entry's Purpose, with no mapping between.
    /// </summary>
    public const int ObjectiveHunting = PartyMatchEntry.PurposeHunting, ObjectiveQuest = PartyMatchEntry.PurposeQuest;
    public const int ObjectiveTrade = PartyMatchEntry.PurposeTrader, ObjectiveThief = PartyMatchEntry.PurposeThief;

    public const string TabLabel = "Auto-Party", MatchingBox = "Configure Auto-Party Matching", SettingsBox = "Configure Auto-Party Settings";
    public const string ObjectiveLabel = "Party Objective", TitleLabel = "Party Title", LevelLabel = "Level Restrict", AutoReformText = "Automatic reform";
    public const string LeaveText = "Leave party if leader is not", InviteListText = "Invite list to party", InviteAnyoneText = "Invite anyone to party";
    public const string ForceText = "Force settings on accept", AcceptText = "Accept party invite", AcceptListText = "Accept party invite from list";
    public const string AcceptFormText = "Accept party form requests", AcceptFormListText = "Accept party form requests from list";
    public const string ExpShareText = "Exp Auto Share", ItemShareText = "Item Auto Share", ExpFreeText = "Exp Free-For-All", ItemFreeText = "Item Free-For-All";
    public const string AnyoneText = "Can invite without master status.", ListFullLine = "The party list is full";

    /// <summary>Longer numbers are beyond every level.</summary>
    const int MostDigits = 18;

    public static IReadOnlyList<string> Objectives { get; } = ["Hunting", "Quest", "Trade Union", "Thief Union"];

    /// <summary>
    /// Zero and negative values count as no limit given: 0 becomes 255, while 110 stays 110.
    /// </summary>
    public static int MaxLevel(int serverMaxLevel) => serverMaxLevel < 1 ? NoServerMaxLevel : serverMaxLevel;

    /// <summary>Where a name stands, in any letter case; -1 for nowhere.</summary>
    public static int FindName(IReadOnlyList<string>? names, string? name)
    {
        // A null list makes the comparison with Count false, so a null list or name ends the loop
        // at once and gives -1.
        for (var i = 0; name != null && i < names?.Count; i++)
            if (string.Equals(names[i], name, StringComparison.OrdinalIgnoreCase))
                return i;
        return -1;
    }

    /// <summary>A typed level as it stays in its field.</summary>
    public static string ClampLevelText(string? text, int maxLevel) =>
        text is not { Length: > 0 } || !char.IsAsciiDigit(text[0]) ? ""
            : (text.Length > MostDigits ? maxLevel : Math.Min(Math.Max(ReadNumber(text), 1), maxLevel)).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// ClampLevelText calls this only for text of at most 18 characters that starts with an ASCII
    /// digit. With a highest level of 110, "0" becomes "1" and "250" becomes "110"; text that
    /// starts with a letter is emptied before it gets here.
    /// </summary>
    public static int ReadNumber(string? text) => PartyMatchRules.Wtol(text);

    /// <summary>An empty title that nobody is typing follows the objective.</summary>
    public static bool TitleTakesDefault(bool titleFocused, string? titleText) => !titleFocused && string.IsNullOrEmpty(titleText);
}
