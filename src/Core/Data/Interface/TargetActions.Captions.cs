namespace ZyrMobile.Data;

/// <summary>Buttons below the target window for what one can do with another player. Places are layout units.</summary>
public static class TargetActions
{
    /// <summary>Their order, from the left.</summary>
    public const int Whisper = 0, Exchange = 1, Friend = 2, Party = 3, Trace = 4, Count = 5;
    public const int Height = 22, Gap = 1, WindowWidth = 236;

    public static float RowWidth => ButtonX(Count) - Gap;

    public static float Width(int button) => Of(button).Width;

    /// <summary>Key of the game's text, if it has one.</summary>
    public static string? Key(int button) => Of(button).Key;
    public static string Word(int button) => Of(button).Word;

    public static float RowLeft(float windowWidth) => (windowWidth - RowWidth) / 2;

    /// <summary>From the left end of the row.</summary>
    public static float ButtonX(int button)
    {
        var x = 0f;
        for (var before = 0; before < Math.Min(button, Count); before++)
            x += Width(before) + Gap;
        return x;
    }

    static (string Word, string? Key, float Width) Of(int button) => button switch
    {
        Whisper => ("PM", null, 43),
        Exchange => ("Exchange", "UIIT_CTL_EXCHANGE_TT", 63),
        Friend => ("Friend", "UIIT_CTL_FRIEND", 43),
        Party => ("Party", "UIIT_CTL_PARTY", 38),
        Trace => ("Trace", "UIIT_CTL_AUTOTRACE_TT", 41),
        _ => ("", null, 0),
    };
}
