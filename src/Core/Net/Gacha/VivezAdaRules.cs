namespace ZyrMobile.Net;

/// <summary>Some servers let the gacha machine play by itself. Vivez Ada is what players call the machine.</summary>
public static class VivezAdaRules
{
    /// <summary>The server's setting, and its values.</summary>
    public const string Setting = "VIVEZ_ADA_IZYR_EXTENSION";
    public const int FlagOff = 0, FlagPlayModes = 1, FlagPlaceAgain = 2;

    public const int ModeNormal = 0, ModePlace = 1, ModeStopWin = 2, ModeNonStop = 3, Modes = 4;

    /// <summary>Rolls in a row that nobody started by hand.</summary>
    public const int MaxAutoPlays = 1000;

    // The game's files have no texts for these.
    public const string TitleText = "Play Mode", SelectModeText = "Please select a play mode.", PlayText = "Play", StopText = "Stop";
    public const string WinText = "Auto play stopped, win detected.", NoCardsText = "Auto play stopped, no more cards to play.";

    public static readonly IReadOnlyList<string> ModeLabels = ["Normal", "Auto Place Cards", "Auto Play Stop-Win", "Auto Play Non-Stop"];

    /// <summary>What follows a roll.</summary>
    public enum After { None, PlaceCard, BackToPlay, StopWin, StopNoCards, PlayNext }

    public static int FlagOf(int setting) => setting is FlagPlayModes or FlagPlaceAgain ? setting : FlagOff;

    /// <param name="checks">Which of the modes are ticked.</param>
    /// <returns>−1 for none.</returns>
    public static int ChosenMode(IReadOnlyList<bool>? checks)
    {
        if (checks is not { Count: >= Modes })
            return -1;
        for (var mode = ModePlace; mode < Modes; mode++)
            if (checks[mode])
                return mode;
        return checks[ModeNormal] ? ModeNormal : -1;
    }

    /// <summary>The player presses the button that plays, or stops the machine that plays by itself.</summary>
    /// <param name="auto">Whether it does.</param>
    /// <returns>False when that was to stop.</returns>
    public static bool BeforePlay(ref bool auto, bool saysStop)
    {
        if (!auto || !saysStop)
            return true;
        auto = false;
        return false;
    }

    /// <param name="cardKnown">Which kind of card is played.</param>
    /// <param name="cardLeft">There is another one in the bag.</param>
    /// <param name="plays">Rolls so far that the machine began itself.</param>
    public static After AfterResult(int flag, int mode, bool auto, bool saysStop, bool won, bool cardKnown, bool cardLeft, int plays)
    {
        if (flag != FlagPlayModes)
            return flag == FlagPlaceAgain && cardKnown && cardLeft ? After.PlaceCard : After.None;
        if (!auto && saysStop)
            return After.BackToPlay;
        if (!cardKnown)
            return After.None;
        return mode switch
        {
            ModePlace when cardLeft => After.PlaceCard,
            ModeStopWin when won => After.StopWin,
            ModeStopWin or ModeNonStop => cardLeft && plays < MaxAutoPlays ? After.PlayNext : After.StopNoCards,
            _ => After.None,
        };
    }
}
