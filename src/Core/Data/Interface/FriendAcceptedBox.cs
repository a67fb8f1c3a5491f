namespace ZyrMobile.Data;

/// <summary>The box that says that someone accepted the player as a friend.</summary>
public static class FriendAcceptedBox
{
    // Wider than other boxes, but set as far left of the centre as they are.
    public const int Box = 34, Width = 360, Height = 151, FromCentreX = -154, FromCentreY = -74;
    public const int NamesX = 8, NamesY = 49, NamesWidth = 343, NamesHeight = 12;
    public const int TextX = 25, TextY = 78, TextWidth = 308, TextHeight = 12;
    public const uint NamesArgb = 0xFFEFDAA4;
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX", TitleFallback = "Confirmation window";
    public const string NamesKey = "UIIT_MSG_YOUNME", NamesFallback = "[%s]and [%s]'s";
    public const string TextKey = "UIIT_MSG_FRIEND_CONCLUSION", TextFallback = "The proposal to make friends was accepted.";

    public static readonly BoxButton[] Buttons = [new(200, 141, 114, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1)];
}
