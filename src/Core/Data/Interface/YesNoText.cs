namespace ZyrMobile.Data;

/// <summary>What stands on the buttons Yes and No: keys among the game's texts, and the words where it has none.</summary>
public static class YesNoText
{
    public const string YesKey = "UIIT_CTL_YES", Yes = "Yes", NoKey = "UIIT_CTL_NO", No = "No";
}
